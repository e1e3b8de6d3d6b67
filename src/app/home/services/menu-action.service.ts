import { Service, inject } from '@angular/core';
import { Params, Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { PersonalAccountService } from '../../core/account/personal-account.service';
import { SessionService } from '../../core/session/session.service';
import { Routes } from '../../core/tables/routes';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { MenuEventTitle, TabBarEvent } from '../../device/analytics/tables/home-event';
import { homePageTransition } from '../../kit/transitions/home-page.transition';
import { NumberPurchaseService } from '../../sales/services/begin/number-purchase.service';
import { AppMenuCode } from '../tables/app-menu';

const { main } = Routes;

const EVENTS: Readonly<Record<AppMenuCode, readonly [TabBarEvent, MenuEventTitle?]>> = {
  [AppMenuCode.PROFILE_DETAILS]: [TabBarEvent.TAB_BAR_MORE, MenuEventTitle.PROFILE],
  [AppMenuCode.APP_SETTINGS]: [TabBarEvent.TAB_BAR_MORE, MenuEventTitle.SETTINGS],
  [AppMenuCode.MESSAGES]: [TabBarEvent.TAB_BAR_MORE, MenuEventTitle.FOR_YOU],
  [AppMenuCode.END_SESSION]: [TabBarEvent.TAB_BAR_MORE, MenuEventTitle.END_SESSION],
  [AppMenuCode.LOG_OUT]: [TabBarEvent.TAB_BAR_MORE, MenuEventTitle.LOGOUT],
  [AppMenuCode.PERSONAL_ACCOUNT]: [TabBarEvent.MORE_PERSONAL_ACCOUNT],
  [AppMenuCode.NEW_SALE]: [TabBarEvent.MORE_NEW_SALE],
  [AppMenuCode.MULTI_ACCOUNT]: [TabBarEvent.MORE_MULTI_ACCOUNT],
};

/** Opens the page that belongs to an entry of the panel's menus, if it has one. */
@Service()
export class MenuActionService {
  private readonly analytics = inject(AnalyticsService);
  private readonly navigation = inject(NavController);
  private readonly personalAccounts = inject(PersonalAccountService);
  private readonly purchase = inject(NumberPurchaseService);
  private readonly router = inject(Router);
  private readonly session = inject(SessionService);

  handleAction(code: AppMenuCode): void {
    const [event, title] = EVENTS[code];
    this.analytics.logEvent(event, title && { title });
    switch (code) {
      case AppMenuCode.PROFILE_DETAILS:
        return void this.open(main.pages.profile.url, {
          phone: this.session.getSession(),
          accountNumber: this.session.accountNumber ?? '',
        });
      case AppMenuCode.APP_SETTINGS:
        return void this.open(main.pages.settings.url);
      case AppMenuCode.MESSAGES:
        return void this.open(main.pages.offers.url);
      case AppMenuCode.PERSONAL_ACCOUNT:
        return void this.openPersonalAccounts();
      case AppMenuCode.NEW_SALE:
        return this.purchase.open(homePageTransition);
    }
  }

  /** The only account opens at once, unless its owner has gone elsewhere meanwhile. */
  private async openPersonalAccounts(): Promise<void> {
    const { url } = main.pages.personalAccount;
    if (!(await this.open(url))) return;
    this.personalAccounts.getKnownAccounts().subscribe({
      next: ([account, ...others]) => {
        if (account && !others.length && this.router.url === url) void this.open(`${url}/${account.id}`);
      },
      // the list itself tells why it is empty
      error: () => undefined,
    });
  }

  private open(url: string, queryParams?: Params): Promise<boolean> {
    return this.navigation.navigateForward(url, { queryParams, animation: homePageTransition });
  }
}
