import { Provider } from '@angular/core';
import { Observable, defer, isObservable, of } from 'rxjs';
import { HttpMethod } from '../../tables/http';
import { markExplained } from '../explained-failures';
import { MwCacheOptions, MwFailure, MwRequest } from '../mw-request';
import { TransporterService } from '../transporter.service';

interface SentCall {
  readonly method: HttpMethod;
  readonly request: MwRequest;
  readonly cache?: MwCacheOptions;
}

/** Remembers what a service asks the middleware and answers at once. */
export class FakeTransporter {
  readonly calls: SentCall[] = [];
  /** May throw what the call fails with, or answer later. */
  answer: (call: SentCall) => unknown = () => null;

  readonly provider: Provider = { provide: TransporterService, useValue: this };

  get last(): SentCall {
    return this.calls[this.calls.length - 1];
  }

  of(method: HttpMethod, request: MwRequest, cache?: MwCacheOptions): Observable<unknown> {
    return defer(() => {
      const call = { method, request, cache };
      this.calls.push(call);
      const answer = this.answer(call);
      return isObservable(answer) ? answer : of(answer);
    });
  }
}

/** Throws what a refused call fails with. */
export function refuse(status: number, body?: Readonly<Record<string, unknown>>): never {
  const failure: MwFailure = { status, error: body && JSON.stringify(body) };
  // a 401 ends the session, whose page tells the reason
  if (status === 401) markExplained(failure);
  throw failure;
}
