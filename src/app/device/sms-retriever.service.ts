import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, finalize, map, of, switchMap, take, throwError } from 'rxjs';
import { BRIDGE } from './plugins/bridge';
import { pluginEvents } from './plugins/plugin-events';
import { SMS_RETRIEVER } from './plugins/sms-retriever';

/** Reads the code out of the operator's SMS, so that nobody has to type it. */
@Service()
export class SmsRetrieverService {
  private readonly retriever = inject(SMS_RETRIEVER);
  private readonly bridge = inject(BRIDGE);

  /** The digits of the next SMS meant for the app; none on iOS, whose keyboard offers the code itself. */
  init(): Observable<string[]> {
    if (this.bridge.platform === 'ios') return of([]);
    return defer(() => this.retriever.getAppSignature()).pipe(
      switchMap(({ signature }) => (signature ? this.nextSms() : of(''))),
      map((text) => text.replace(/\D/g, '').split('')),
      catchError((error: unknown) => {
        console.warn('SMS codes are typed by hand', error);
        return throwError(() => error);
      }),
    );
  }

  private nextSms(): Observable<string> {
    return defer(() => this.retriever.startSmsReceiver()).pipe(
      switchMap(() =>
        pluginEvents<{ message?: string }>((listener) =>
          this.retriever.addListener('onSmsReceive', listener),
        ),
      ),
      take(1),
      map(({ message }) => message ?? ''),
      finalize(() => void this.retriever.removeSmsReceiver().catch(() => {})),
    );
  }
}
