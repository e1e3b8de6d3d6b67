/*
 * Replaces the navigation, the store and the feature targets with recorders, and listens to the
 * real bus, refill and navigator services for everything else. Tests put `providers` into the test
 * module, call `watch` before the first link, and then ask `tell` for the result. Pages go to
 * `page` and other events to `happened`; `tell` joins both into one line and empties them.
 */
import { Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Event, Router } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { Subject } from 'rxjs';
import { RefillService } from '../../../core/account/refill.service';
import { SharedService } from '../../../core/bus/shared.service';
import { MarketService } from '../../market.service';
import { FEATURE_TARGETS } from '../feature-targets';
import { NavigatorService } from '../navigator.service';

/** Watches what the navigator opens, and tells it in one line. */
export class Opening {
  /**
   * Starts on a main page, where links are followed at once. Recorded navigation does not change
   * `url`; tests set it themselves.
   */
  readonly router = { url: '/primary/main/z-ez', events: new Subject<Event>() };
  /**
   * Holds the last page only, so a home page opened underneath is overwritten by the page on top
   * of it.
   */
  private page = '';
  private happened: string[] = [];

  /**
   * Shortens the address: `/primary/main/addons` with `data` set to `ROAMING` becomes
   * `addons?data=ROAMING`.
   */
  private readonly open = async (url: string, options?: { queryParams?: Record<string, string> }) => {
    const query = new URLSearchParams(options?.queryParams).toString();
    this.page = url.replace('/primary/main/', '') + (query && `?${query}`);
    return true;
  };

  private readonly note = (fact: string) => void this.happened.push(fact);

  /**
   * Must stay below `router` and `open`, whose values are read while this field is initialised.
   */
  readonly providers: Provider[] = [
    { provide: NavController, useValue: { navigateRoot: this.open, navigateForward: this.open } },
    { provide: Router, useValue: this.router },
    { provide: MarketService, useValue: { handleMarketOpening: () => this.note('!store') } },
    {
      provide: FEATURE_TARGETS,
      useValue: Object.fromEntries(
        ['auto-payment', 'buy-number', 'diia-return', 'migration-top-up'].map((name) => [
          name,
          async (value: string) => this.note(`!${name} ${value}`),
        ]),
      ),
    },
  ];

  watch(): void {
    const shared = TestBed.inject(SharedService);
    // Empty values are skipped, so a stream that starts with one records nothing.
    shared.getProductsTabData().subscribe((data) => {
      if (data)
        this.note(`#${[data.tab.split('.').at(-1), data.zone, data.categoryType].filter(Boolean).join('/')}`);
    });
    shared.getRedirectUrlData().subscribe((data) => data && this.note(`+${data.name}=${data.value}`));
    shared.getStoryFromPush().subscribe((id) => id && this.note(`!story ${id}`));
    shared.getChangePlanStatus().subscribe((status) => status && this.note(`!plan ${status}`));
    shared.nuboRedirection$.subscribe(() => this.note('!assistant'));
    // Has no such check: a request without amount and contact is recorded as `!top-up null
    // undefined`.
    TestBed.inject(RefillService)
      .getTopUpState()
      .subscribe(({ cost, contact }) => this.note(`!top-up ${cost} ${contact?.phoneNumber}`));
    TestBed.inject(NavigatorService).homeAction$.subscribe(
      (action) => action && this.note(`!${[action.type, action.number].filter(Boolean).join(' ')}`),
    );
  }

  /** What was opened since the last time: the page, "#" its tab, "+" what it opens, "!" what else happened. */
  async tell(): Promise<string> {
    // Needs fake timers. Runs out the delay before the steps on the home screen, along with
    // pending promises.
    await vi.runAllTimersAsync();
    const order = ['#', '+', '!'];
    // Groups the facts by sign, so the order between kinds is not visible to tests; facts with the
    // same sign keep theirs.
    this.happened.sort((one, other) => order.indexOf(one[0]) - order.indexOf(other[0]));
    const told = [this.page, ...this.happened].filter(Boolean).join(' ');
    this.page = '';
    this.happened = [];
    return told;
  }
}
