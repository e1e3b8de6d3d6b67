import { Service, inject } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular';
import { BehaviorSubject } from 'rxjs';
import { RefillService } from '../../core/account/refill.service';
import { SharedService } from '../../core/bus/shared.service';
import { substrPhoneNumber } from '../../core/common/phone-number';
import { ProcessStatus } from '../../core/tables/process';
import { Routes } from '../../core/tables/routes';
import { MarketService } from '../market.service';
import { FEATURE_TARGETS } from './feature-targets';
import { FeatureTarget, PushAction, Step, Target } from './target';

const home = Routes.main.pages.home.url;

/** Opens what links, pushes and notifications lead to. */
@Service()
export class NavigatorService {
  private readonly navigation = inject(NavController);
  private readonly router = inject(Router);
  private readonly shared = inject(SharedService);
  private readonly refill = inject(RefillService);
  private readonly market = inject(MarketService);
  private readonly features = inject(FEATURE_TARGETS);

  /** What the home screen shall do; it keeps the last wish for a home screen that comes later. */
  readonly homeAction$ = new BehaviorSubject<PushAction | null>(null);
  /** The personal offer that a push is about, for the offers page. */
  offerId: string | null = null;

  /** Opens the page on top of the current one. */
  async open(target: Target): Promise<void> {
    const { url, queryParams } = target;
    this.prepare(target);
    if (url) await this.navigation.navigateForward(url, { queryParams });
    this.follow(target);
  }

  /** Opens the page with the home page under it, unless it is shown already. */
  async openFromHome(target: Target): Promise<void> {
    const { url = home, queryParams } = target;
    this.prepare(target);
    if (this.router.url.split('?')[0] !== url) {
      await this.navigation.navigateRoot(home);
      if (url !== home) {
        await this.navigation.navigateForward(url, { queryParams, queryParamsHandling: 'merge' });
      }
    }
    this.follow(target);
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
        this.offerId = step.id;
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

  /** A feature that is not there yet leaves the subscriber at home. */
  private openFeature(name: FeatureTarget, value: string): Promise<unknown> {
    return this.features[name]?.(value) ?? this.navigation.navigateRoot(home);
  }

  private topUp(amount?: string, number?: string): void {
    const phoneNumber = substrPhoneNumber(number, true);
    this.refill.setTopUpState({
      cost: Number(amount) || null,
      contact: phoneNumber ? { phoneNumber } : undefined,
    });
  }
}
