import { Signal, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { EMPTY, Observable, Subject, catchError, filter, map, startWith, switchMap, tap } from 'rxjs';
import { OtpRecord } from '../../core/session/mw-token';
import { SmsRetrieverService } from '../../device/sms-retriever.service';
import { ToasterType } from '../../kit/toaster/toaster-options';
import { ToasterService } from '../../kit/toaster/toaster.service';

/** The code that a page waits for, as the phone reads it out of the SMS. */
export interface SmsCode {
  /** For `retrievedSms` of `app-password-field`. */
  readonly digits: Signal<readonly string[] | undefined>;
  /** Waits for the next SMS, when another code was asked for. */
  listen(): void;
  /** Asks for another code. Shows the message only if one was sent, and answers whether it was. */
  send(request: Observable<OtpRecord | null>, message: string): Observable<boolean>;
}

/** Waits for an SMS code from now on, for as long as the page lives. */
export function injectSmsCode(): SmsCode {
  const retriever = inject(SmsRetrieverService);
  const toaster = inject(ToasterService);
  const digits = signal<readonly string[] | undefined>(undefined);
  const requests = new Subject<void>();
  requests
    .pipe(
      startWith(undefined),
      // the code of the last SMS must not be filled in for the next number
      tap(() => digits.set(undefined)),
      switchMap(() => retriever.init().pipe(catchError(() => EMPTY))),
      // a phone that reads no SMS must not empty the boxes
      filter((code) => code.length > 0),
      takeUntilDestroyed(),
    )
    .subscribe((code) => digits.set(code));
  return {
    digits: digits.asReadonly(),
    listen: () => requests.next(),
    send: (request, message) =>
      request.pipe(
        map((record) => !!record?.id),
        tap((isSent) => {
          if (!isSent) return;
          requests.next();
          toaster.init({ type: ToasterType.INFO, content: message, isAnimated: true });
        }),
      ),
  };
}
