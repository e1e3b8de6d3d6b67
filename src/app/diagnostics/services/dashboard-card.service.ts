import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Observable, defer, filter, finalize, interval, map, skip, takeUntil, takeWhile, tap } from 'rxjs';
import { EOkService } from '../../core/account/e-ok.service';
import { writeAmount } from '../../core/common/numbers';
import { fillHtml } from '../../core/common/placeholders';
import { readPrice } from '../../core/common/readers';
import { SECOND_MS } from '../../core/common/times';
import { BOOKING_TIME } from '../../core/orders/open-orders.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { StorageService } from '../../core/storage/storage.service';
import { EMPTY_DASHBOARD_CARD, EOkDashboardCard, EOkIssue } from '../../core/tables/e-ok';
import { LinkKey } from '../../core/tables/link-key';
import { SettingKey } from '../../core/tables/setting-key';
import { StorageKey } from '../../core/tables/storage-key';
import { clockOf } from '../../shell/code-entry/countdown';
import { PpmIssueId } from '../tables/ppm';
import { missingForPackage } from './package-state';

/** What the card of the home page says about the monthly package, and how much is missing for it. */
@Service()
export class DashboardCardService {
  private readonly catalog = inject(CatalogService);
  private readonly diagnostics = inject(EOkService);
  private readonly storage = inject(StorageService);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);

  private isCountingDown = false;

  /** Whole hryvnias that are missing for the package; 0 when there are enough. */
  get ppmAmount(): number {
    const amount = missingForPackage(
      readPrice(this.storage.get(StorageKey.CURRENT_PLAN_COST)) ?? 0,
      readPrice(this.storage.get(StorageKey.BALANCE)) ?? 0,
      readPrice(this.catalog.settings()[SettingKey.PPM_TOP_UP_COEFFICIENT]) ?? 0,
    );
    this.storage.set(StorageKey.PPM_COF_PAYMENT_COST, amount);
    return amount;
  }

  get activationText(): string {
    return activationText(this.translate, this.price);
  }

  /** Shows on the home page what is wrong with the package, and the card that solves it. */
  showPackage({ issueID, title, action }: EOkIssue): void {
    switch (issueID) {
      case PpmIssueId.NEED_TOP_UP_BEFORE_AUTO_ACTIVATION_1_DAY:
      case PpmIssueId.NEED_TOP_UP_BEFORE_AUTO_ACTIVATION_2_DAYS:
        if (action) this.diagnostics.setEOkPPMTitle(title);
        return;
      case PpmIssueId.PPM_ACTIVATION_AVAILABLE:
      case PpmIssueId.NEED_TOP_UP_BEFORE_MANUAL_ACTIVATION:
        this.diagnostics.setEOkPPMTitle(this.wording.getWording(LinkKey.PPM_EOK_MAIN_SCREEN).link);
        // the card waits for a payment, and must not ask for the same money again
        if (this.isCountingDown) return;
        this.diagnostics.setEokDashboard({
          ...EMPTY_DASHBOARD_CARD,
          ...(issueID === PpmIssueId.PPM_ACTIVATION_AVAILABLE || !this.ppmAmount
            ? this.activation()
            : this.topUp(this.ppmAmount)),
          issueID,
          isPPM: true,
        });
    }
  }

  /** Removes what the card says of the package, because it is out of date. */
  hidePackage(): void {
    if (this.diagnostics.dashboardCard?.isPPM && !this.isCountingDown) {
      this.diagnostics.setEokDashboard(EMPTY_DASHBOARD_CARD);
    }
  }

  /** Changes the amount on a card that asks for money. */
  setEokDashboardAmount(card: EOkDashboardCard, amount: number): void {
    const content = card.content?.replace(writeAmount(card.cost ?? 0), writeAmount(amount));
    this.diagnostics.setEokDashboard({ ...card, cost: amount, content });
  }

  isPPMTopUpIssue(card = this.diagnostics.dashboardCard): boolean {
    return card?.issueID === PpmIssueId.NEED_TOP_UP_BEFORE_MANUAL_ACTIVATION && !card.isRefresh;
  }

  /** Updates the card after a change of the balance, and so of what is missing for the package. */
  updatePPMDashboard(): void {
    const card = this.diagnostics.dashboardCard;
    if (!card || !this.isPPMTopUpIssue(card)) return;
    const amount = this.ppmAmount;
    // a button that says "Top up" must not order the package
    this.diagnostics.setEokDashboard({ ...card, ...(amount ? this.topUp(amount) : this.activation()) });
  }

  /** Lets the card count down until a payment should be booked, and a refresh is worth it. */
  updatePPMCacheTime(key: LinkKey, duration = BOOKING_TIME): Observable<unknown> {
    return defer(() => {
      const end = Date.now() + duration;
      const { issueID = '' } = this.diagnostics.dashboardCard ?? {};
      const content = this.wording.getWording(key).link;
      this.isCountingDown = true;
      return interval(SECOND_MS).pipe(
        map(() => Math.max(0, Math.round((end - Date.now()) / SECOND_MS))),
        takeWhile((seconds) => seconds > 0, true),
        tap((seconds) => {
          this.isCountingDown = seconds > 0;
          this.diagnostics.setEokDashboard({
            issueID,
            buttonText: refreshText(this.translate, seconds),
            content,
            cost: null,
            isButtonDisabled: seconds > 0,
            isPPM: true,
            isRefresh: true,
          });
        }),
        // stops when the checks begin again, maybe for another number
        takeUntil(this.reset$),
        finalize(() => (this.isCountingDown = false)),
      );
    });
  }

  /** Whether the card counts down. */
  getTimerStatus(): boolean {
    return this.isCountingDown;
  }

  private get price(): number | undefined {
    return readPrice(this.storage.get(StorageKey.CURRENT_PLAN_COST));
  }

  private get reset$(): Observable<unknown> {
    return this.diagnostics.getEokDashboard().pipe(
      skip(1),
      filter((card) => card === EMPTY_DASHBOARD_CARD),
    );
  }

  private activation(): EOkDashboardCard {
    return {
      cost: null,
      price: this.price,
      buttonText: this.activationText,
      content: this.wording.getWording(LinkKey.PPM_EOK_BLOCK_SCREEN).link,
    };
  }

  private topUp(cost: number): EOkDashboardCard {
    return {
      cost,
      buttonText: this.translate.instant('buttons.top-up'),
      content: fillHtml(this.wording.getWording(LinkKey.PPM_EOK_BLOCK_SCREEN_TOP_UP_2).link, {
        cost: writeAmount(cost),
      }),
    };
  }
}

/** The text of the button. It names the price, as a tap on it orders at once. */
export function activationText(translate: TranslateService, cost: number | undefined): string {
  return cost
    ? translate.instant('buttons.activate-for', { cost: writeAmount(cost) })
    : translate.instant('buttons.activatePPM');
}

/** "Refresh in 01:59", and "Refresh" at the end. */
export function refreshText(translate: TranslateService, seconds: number): string {
  if (seconds <= 0) return translate.instant('buttons.refresh');
  return translate.instant('buttons.refresh-in', { time: clockOf(seconds * SECOND_MS) });
}
