import { Service, inject, signal } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { BehaviorSubject, delay, filter, firstValueFrom, startWith } from 'rxjs';
import { RefillService } from '../../core/account/refill.service';
import { SharedService } from '../../core/bus/shared.service';
import { substrPhoneNumber } from '../../core/common/phone-number';
import { TokenService } from '../../core/session/token.service';
import { ProcessStatus } from '../../core/tables/process';
import { Routes } from '../../core/tables/routes';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { MarketService } from '../market.service';
import { FEATURE_TARGETS } from './feature-targets';
import { FeatureTarget, PushAction, Step, Target } from './target';

const home = Routes.main.pages.home.url;

/** Nobody gets to these areas without having signed in and passed the PIN. */
const OPEN_AREAS = [Routes.main.url, Routes.connections.url];

/** A phone number as it is shown: a zero and nine digits. */
const NUMBER_LENGTH = 10;

/** Milliseconds that a page needs after it has opened, before another one can take its place. */
const ARRIVAL = 500;

/** Opens what links, pushes and notifications lead to. */
@Service()
export class NavigatorService {
  private readonly drawers = inject(DrawerService);
  private readonly navigation = inject(NavController);
  private readonly router = inject(Router);
  private readonly shared = inject(SharedService);
  private readonly refill = inject(RefillService);
  private readonly market = inject(MarketService);
  private readonly features = inject(FEATURE_TARGETS);
  private readonly tokens = inject(TokenService);

  /** What the home screen is asked to do. Keeps the last request for a home screen that opens later. */
  readonly homeAction$ = new BehaviorSubject<PushAction | null>(null);
  /** The personal offer that a push is about, for the offers page. A second push about it counts too. */
  readonly offerId = signal<string | null>(null, { equal: () => false });

  /** Fires for every page on which something can be opened, and at once if such a page is shown already. */
  readonly ready$ = this.router.events.pipe(
    filter((event) => event instanceof NavigationEnd),
    startWith(null),
    filter(() => this.isReady),
  );

  /** Whether something can be opened now, or the subscriber first has to sign in or type the PIN. */
  get isReady(): boolean {
    return this.tokens.isParentTokenExist && OPEN_AREAS.some((area) => this.router.url.startsWith(area));
  }

  /** Waits for the sign-in and the PIN; whoever is past them does not wait. */
  async whenReady(): Promise<void> {
    if (!this.isReady) await firstValueFrom(this.ready$.pipe(delay(ARRIVAL)));
  }

  /** Opens the page on top of the current one. */
  async open(target: Target): Promise<void> {
    const { url, queryParams } = target;
    // an open drawer would hide the new page
    if (url) this.drawers.dismissAll();
    this.prepare(target);
    if (url === home) await this.showHome();
    else if (url) await this.navigation.navigateForward(url, { queryParams });
    this.follow(target);
  }

  /** Opens the page with the home page under it, unless it is shown already. */
  async openFromHome(target: Target): Promise<void> {
    const { url = home, queryParams } = target;
    this.drawers.dismissAll();
    this.prepare(target);
    if (this.router.url.split('?')[0] !== url) {
      await this.navigation.navigateRoot(home);
      if (url !== home) {
        await this.navigation.navigateForward(url, { queryParams, queryParamsHandling: 'merge' });
      }
    }
    this.follow(target);
  }

  private async showHome(): Promise<void> {
    if (this.router.url.split('?')[0] !== home) await this.navigation.navigateRoot(home);
  }

  private prepare({ redirect, tab, steps = [], delay }: Target): void {
    if (redirect) this.shared.setRedirectUrlData(redirect);
    if (tab) this.shared.setProductsTabData(tab);
    if (delay === undefined) this.take(steps);
  }

  private follow({ steps = [], delay }: Target): void {
    if (delay !== undefined) setTimeout(() => this.take(steps), delay);
  }

  private take(steps: readonly Step[]): void {
    for (const step of steps) this.takeStep(step);
  }

  private takeStep(step: Step): void {
    switch (step.do) {
      case 'home-action':
        return this.homeAction$.next(step.action);
      case 'assistant':
        if (step.redirect) this.shared.setRedirectUrlData(step.redirect);
        return this.shared.nuboRedirection$.next();
      case 'story':
        return this.shared.setStoryFromPush(step.id);
      case 'offer':
        this.offerId.set(step.id);
        return;
      case 'plan-changed':
        return this.shared.handleChangePlanStatus(ProcessStatus.FINISHED);
      case 'store':
        return this.market.handleMarketOpening();
      case 'top-up':
        return this.topUp(step.amount, step.number);
      case 'feature':
        this.openFeature(step.name, step.value).catch((error: unknown) =>
          console.warn('The link failed', error),
        );
    }
  }

  /** A link to a feature that this build lacks opens the home page. */
  private openFeature(name: FeatureTarget, value: string): Promise<unknown> {
    return this.features[name]?.(value) ?? this.navigation.navigateRoot(home);
  }

  private topUp(amount?: string, number?: string): void {
    const phoneNumber = substrPhoneNumber(number, true);
    const isNumber = phoneNumber?.length === NUMBER_LENGTH;
    // the amount of a number that cannot be read was not meant for the subscriber's own number
    const isMeant = !number || isNumber;
    this.refill.setTopUpState({
      // the amount comes from the link, which may hold any text
      cost: isMeant && amount && /^\d+(\.\d+)?$/.test(amount) ? Number(amount) || null : null,
      contact: isNumber ? { phoneNumber, isFromLink: true } : undefined,
    });
  }
}
