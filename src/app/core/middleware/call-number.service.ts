import { Service, inject } from '@angular/core';
import { getFormatPhone } from '../common/phone-number';
import { SessionService } from '../session/session.service';
import { TokenService } from '../session/token.service';
import { MwRequest } from './mw-request';

/** Knows for which number a call acts: its token, its cached rows and its failures belong to that number. */
@Service()
export class CallNumberService {
  private readonly session = inject(SessionService);
  private readonly tokens = inject(TokenService);

  of(request?: Pick<MwRequest, 'isParentRequest' | 'phone'>): string | null {
    if (request?.isParentRequest && this.tokens.isParentTokenExist) return this.session.getParentSession();
    const account = this.session.getHandPickedAccount();
    return getFormatPhone(request?.phone || account?.id || account?.msisdn) || this.session.getSession();
  }
}
