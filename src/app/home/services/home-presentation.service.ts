/*
 * Builds short texts about the account, opens pages with the home transition and reports account
 * properties to analytics. The texts are translations with a date or a name filled in. The one
 * thing remembered between calls is the owner described last, which keeps repeated loads of the
 * dashboard from sending the same properties again.
 */
import { Service, inject } from '@angular/core';
import { Params } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslateService } from '@ngx-translate/core';
import { EMPTY, Observable, concat, switchMap } from 'rxjs';
import { RelatedPartyRecord } from '../../core/account/related-party';
import { MessengerService } from '../../core/bus/messenger.service';
import { getNextMonthFirstDay } from '../../core/common/kyiv-time';
import { fillHtml, fillText } from '../../core/common/placeholders';
import { OWN_NUMBER, SessionAccount, segment } from '../../core/session/session-account';
import { SessionService } from '../../core/session/session.service';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { AnalyticsUserProperty } from '../../device/analytics/tables/analytics-property';
import { UserIcon } from '../../kit/icons/first-icons';
import { FormatPhonePipe } from '../../kit/pipes/format-phone.pipe';
import { homePageTransition } from '../../kit/transitions/home-page.transition';

/** Small tasks of the home page: navigation, a message and what the analytics know of the account. */
@Service()
export class HomePresentationService {
  private readonly analytics = inject(AnalyticsService);
  private readonly formatPhone = inject(FormatPhonePipe);
  private readonly messenger = inject(MessengerService);
  private readonly navigation = inject(NavController);
  private readonly session = inject(SessionService);
  private readonly translate = inject(TranslateService);

  /** The number whose account was last described to the analytics service. */
  private describedOwner: string | null = null;

  /** When a postpaid number pays next, as markup. */
  getPopEndDateInfo(): string {
    // For a number that is not postpaid the result is an empty string, without a look at the
    // translations.
    if (!this.session.isPOP) return '';
    return fillHtml(this.translate.instant('end-date'), { date: getNextMonthFirstDay() });
  }

  /** Tells at the top of the page whose figures are on their way. */
  sessionChangingNotification({ id, msisdn, text }: SessionAccount): void {
    const key = text ? 'session-changing-notification.profile' : 'session-changing-notification.number';
    // OWN_NUMBER is a translation key, so it is translated, while another text, such as "Mum", is
    // shown as it is. Without a text the formatted number stands in: the id, or msisdn if the id
    // is empty.
    const name: string =
      text === OWN_NUMBER ? this.translate.instant(text) : text || this.formatPhone.transform(id || msisdn);
    this.messenger.setMessageView(fillText(this.translate.instant(key), { number: name }), UserIcon.name);
  }

  handleNavigateForward(url: string, queryParams?: Params): Promise<boolean> {
    return this.navigation.navigateForward(url, { queryParams, animation: homePageTransition });
  }

  /** Describes the account to the analytics service, once for each owner. */
  setFirebaseUserProperties({ relatedParty }: RelatedPartyRecord): Observable<unknown> {
    // The parent session is compared, not the active number, so a switch between numbers under the
    // same parent session sends nothing again.
    const owner = this.session.getParentSession();
    if (owner === this.describedOwner) return EMPTY;
    // Remembered before anything is sent, so a second call for the same owner in the meantime gets
    // EMPTY.
    this.describedOwner = owner;
    const { analytics } = this;
    // Each stream is subscribed when the one before it completes, so an error stops those behind
    // it. SUB_NUMBERS becomes "true" from two related parties on; a list of one, or no list, gives
    // "false".
    return concat(
      analytics
        .getUuid()
        .pipe(switchMap((uuid) => analytics.setUserProperty(AnalyticsUserProperty.UUID, uuid))),
      analytics.setUserProperty(
        AnalyticsUserProperty.ACCOUNT_TYPE,
        this.session.isPOP ? segment.POP : segment.PRP,
      ),
      analytics.setUserProperty(AnalyticsUserProperty.SUB_NUMBERS, String((relatedParty?.length ?? 0) > 1)),
    );
  }
}
