import { Service } from '@angular/core';
import { MwToken, OtpRecord } from './mw-token';

/** The tokens of the account's numbers, of the widgets and of the time before sign-in. */
@Service()
export class TokenService {
  /** The token of the number that signed in, or an empty record. */
  get parentToken(): MwToken {
    return {};
  }

  get isParentTokenExist(): boolean {
    return !!this.parentToken.access_token;
  }

  get isParentTokenExpired(): boolean {
    return (this.parentToken.expires_in ?? 0) <= Date.now();
  }

  get isWidgetTokenExpired(): boolean {
    return (this.getWidgetToken()?.expires_in ?? 0) <= Date.now();
  }

  get otp(): OtpRecord | null {
    return null;
  }

  set otp(_record: OtpRecord | null) {}

  getToken(_number?: string | null, _isAnonymousAllowed = true): MwToken {
    return {};
  }

  setToken(_token: MwToken, _number?: string | null): MwToken | null {
    return null;
  }

  removeToken(_number?: string | null): void {}

  isTokenExpired(_number?: string | null): boolean {
    return true;
  }

  getWidgetToken(): MwToken | null {
    return null;
  }

  setWidgetToken(_token?: MwToken | null): MwToken | null {
    return null;
  }

  removeWidgetToken(): void {}
}
