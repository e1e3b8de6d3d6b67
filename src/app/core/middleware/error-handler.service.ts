import { Service } from '@angular/core';
import { Subject } from 'rxjs';
import { MwRequest } from './mw-request';

/** What a failed call means for the subscriber: a toaster, the owner's own number again, or the end of the session. */
@Service()
export class ErrorHandlerService {
  /** True: end the session. */
  readonly logout$ = new Subject<boolean>();
  /** True: go back to the number that signed in. */
  readonly setParentSession$ = new Subject<boolean>();
  /** A number whose access was withdrawn. */
  readonly changeSessionModal$ = new Subject<string>();
  /** An error key whose wording is shown in a warning drawer. */
  readonly error$ = new Subject<string>();

  handleError(_status: number, _body?: string | null, _method?: string, _request?: MwRequest): void {}
}
