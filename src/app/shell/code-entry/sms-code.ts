import { Signal, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { EMPTY, Subject, catchError, filter, startWith, switchMap } from 'rxjs';
import { SmsRetrieverService } from '../../device/sms-retriever.service';

/** The code that a page waits for, as the phone reads it out of the SMS. */
export interface SmsCode {
  /** For `retrievedSms` of `app-password-field`. */
  readonly digits: Signal<readonly string[] | undefined>;
  /** Waits for the next SMS, when another code was asked for. */
  listen(): void;
}

/** Waits for an SMS code from now on, for as long as the page lives. */
export function injectSmsCode(): SmsCode {
  const retriever = inject(SmsRetrieverService);
  const digits = signal<readonly string[] | undefined>(undefined);
  const requests = new Subject<void>();
  requests
    .pipe(
      startWith(undefined),
      switchMap(() => retriever.init().pipe(catchError(() => EMPTY))),
      // a phone that reads no SMS must not empty the boxes
      filter((code) => code.length > 0),
      takeUntilDestroyed(),
    )
    .subscribe((code) => digits.set(code));
  return { digits: digits.asReadonly(), listen: () => requests.next() };
}
