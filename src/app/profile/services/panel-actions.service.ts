/*
 * Carries out what a tap on the panel asks for beyond the panel itself: opening the products or
 * the details of a number, reporting to analytics, and showing messages. Data for the next page is
 * handed over through shared services before the navigation starts, and the session decides
 * whether a number must first be taken into use.
 */
import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { RelatedPartyEntry } from '../../core/account/related-party';
import { SharedService } from '../../core/bus/shared.service';
import { NavigationDataService } from '../../core/common/navigation-data.service';
import { sameNumber } from '../../core/common/phone-number';
import { QuestionDrawerService } from '../../core/common/question-drawer.service';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { SessionAccount } from '../../core/session/session-account';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { Routes } from '../../core/tables/routes';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { AddNumberEvent, MyNumbersEvent } from '../../device/analytics/tables/auth-event';
import { homePageTransition } from '../../kit/transitions/home-page.transition';

/**
 * The `url` of a page is the target of the navigation; that of `profile` is also the key under
 * which its data is left.
 */
const { products, profile } = Routes.main.pages;

/** What the taps on the bottom panel lead to outside of it. */
@Service()
export class PanelActionsService {
  private readonly analytics = inject(AnalyticsService);
  private readonly errors = inject(ErrorToasterService);
  private readonly navigation = inject(NavController);
  private readonly pageData = inject(NavigationDataService);
  private readonly questions = inject(QuestionDrawerService);
  private readonly session = inject(SessionService);
  private readonly shared = inject(SharedService);
  private readonly wording = inject(WordingService);

  openProducts(tab: string): void {
    // The tab is set before navigating, so that it is already there when the page opens.
    this.shared.setProductsTabData({ tab });
    void this.navigation.navigateForward(products.url, { animation: homePageTransition });
  }

  /** Takes the number into use and opens its details. The home page leads back to the one before. */
  openDetails(entry: RelatedPartyEntry, phones: readonly RelatedPartyEntry[]): void {
    // A number already in use needs no switch, so neither the flag nor the session is touched.
    if (!sameNumber(entry.id, this.session.getSession())) {
      // Raised before the session changes, so that whoever reacts to the change can already see
      // the flag.
      this.shared.isSilentSwitchingAccounts$.next(true);
      // The account being left is worked out as an argument, thus before `visitAccount` runs;
      // afterwards the session could name the new one.
      this.session.visitAccount({ ...entry }, this.currentAccount(phones));
    }
    this.pageData.set(profile.url, entry);
    // The session is read again here, after the switch, so `phone` is the number in use by then
    // and not the one from before the tap.
    void this.navigation.navigateForward(profile.url, {
      queryParams: { phone: this.session.getSession() },
      animation: homePageTransition,
    });
    this.analytics.logEvent(MyNumbersEvent.OPEN_ACCOUNT_DETAILS);
  }

  /**
   * Compares with the parent session, not with the number in use: going back to the parent's
   * number is one event, going to another number is the other.
   */
  logSwitch({ id }: RelatedPartyEntry): void {
    this.analytics.logEvent(
      sameNumber(id, this.session.getParentSession())
        ? AddNumberEvent.SWITCHED_TO_PARENT_ACCOUNT
        : AddNumberEvent.SWITCHED_TO_CHILD_ACCOUNT,
    );
  }

  /** Explains that the account has as many numbers as it can have. */
  explainLimit(): void {
    // In this wording `link` holds the text of the explanation, not an address.
    const { name, link } = this.wording.getWording(LinkKey.ERROR_ADD_MAX_NUMBER);
    const step = { icon: 'warning_hi_light', title: name, description: link, secondaryBtn: 'buttons.ok' };
    this.questions.ask({ confirmationProperties: [step], isDismissible: true }).subscribe();
  }

  /** Says that the code of something within the panel could not be loaded. */
  explainFailure(): void {
    this.errors.show(this.wording.getWording(LinkKey.MW_SERVER_ERROR).link);
  }

  /**
   * Prefers the account that the session has selected; the list only serves when there is none.
   * The entry is spread after `id`, so its own spelling wins: for 671111111 listed as 380671111111
   * the result has the latter. Without an entry only the number of the session remains, or an
   * empty string.
   */
  private currentAccount(phones: readonly RelatedPartyEntry[]): SessionAccount {
    const number = this.session.getSession() ?? '';
    const entry = phones.find(({ id }) => sameNumber(id, number));
    return this.session.selectedAccount$.value ?? { id: number, ...entry };
  }
}
