/*
 * Builds a mail from translated lines and opens it in the phone's mail program. The texts are
 * fetched in one request, joined with the owner's number and the two roles, and encoded into a
 * mailto address. Nothing opens until the returned Observable is subscribed to.
 */
import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Observable, map, take, tap } from 'rxjs';
import { Environment } from '../../core/common/environment';
import { phoneWithCountryCode } from '../../core/common/phone-number';
import { SessionService } from '../../core/session/session.service';
import { WINDOW } from '../../device/plugins/window';

const SUBJECT = 'personal-account.email-subject';
/**
 * The order here is the order of the lines in the mail. A line gets a value only if the same key
 * stands in the values of createRoleRequest.
 */
const LINES = [
  'personal-account.email-body-warning',
  'personal-account.email-body-phone',
  'personal-account.email-body-current-role',
  'personal-account.email-body-required-role',
  'personal-account.email-body-fill',
  'personal-account.email-body-owner',
  'personal-account.email-body-fn',
  'personal-account.email-body-passport-id',
  'personal-account.email-massage-done',
];

/** What the app lets the subscriber write to the operator. */
@Service()
export class EmailService {
  private readonly session = inject(SessionService);
  private readonly translate = inject(TranslateService);
  private readonly window = inject(WINDOW);

  /** Opens an e-mail that asks for another role. The subscriber completes and sends it. */
  createRoleRequest(currentRole = '', requiredRole = ''): Observable<void> {
    const values: Readonly<Record<string, string>> = {
      'personal-account.email-body-phone': `+${phoneWithCountryCode(this.session.getParentSession())}`,
      'personal-account.email-body-current-role': currentRole,
      'personal-account.email-body-required-role': requiredRole,
    };
    return this.translate.get([SUBJECT, ...LINES]).pipe(
      take(1),
      tap((texts: Record<string, string>) => {
        // A line with the text "Role:" and the value "user" becomes "Role: user". Without a value,
        // or with an empty one, filter leaves the text alone and no trailing space.
        const body = LINES.map((key) => [texts[key], values[key]].filter(Boolean).join(' ')).join('\n');
        // Encoding keeps line breaks, and stops an "&" in a text from ending the body early.
        const query = `subject=${encodeURIComponent(texts[SUBJECT])}&body=${encodeURIComponent(body)}`;
        this.window.open(`mailto:${Environment.supportEmail}?${query}`, '_system');
      }),
      map(() => undefined),
    );
  }
}
