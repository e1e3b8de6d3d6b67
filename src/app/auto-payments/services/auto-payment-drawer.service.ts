import { Service, Type, inject } from '@angular/core';
import { BehaviorSubject, Observable } from 'rxjs';
import { DrawerDismissEvent, DrawerDismissResult } from '../../kit/drawer/drawer-options';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { AutoPaymentDrawerStep, AutoPaymentModalType } from '../../payments/tables/auto-payment';
import { AutoPaymentDrawerPage, AutoPaymentDrawerPages } from '../tables/auto-payment-pages';
import { AutoPaymentAnalyticsService } from './auto-payment-analytics.service';

/** The one drawer in which automatic top-ups are set up, changed and deleted, and the pages on the way back. */
@Service()
export class AutoPaymentDrawerService {
  private readonly analytics = inject(AutoPaymentAnalyticsService);
  private readonly drawers = inject(DrawerService);

  private readonly pages$ = new BehaviorSubject<readonly AutoPaymentDrawerPage[]>([]);
  private readonly isSpinnerVisible$ = new BehaviorSubject(true);
  private isOpen = false;
  private isOpening = false;
  private visits = 0;

  /**
   * A number that stands for the open drawer, so that late answers can tell it from the next one. 0 if none
   * is open.
   */
  get visit(): number {
    return this.isOpen ? this.visits : 0;
  }

  /** The pages of the drawer, one on top of the other. The last one is shown. */
  observeOnPages(): Observable<readonly AutoPaymentDrawerPage[]> {
    return this.pages$.asObservable();
  }

  /** With `replace` there is no way back from the page. */
  navigateForward(
    entry: AutoPaymentDrawerPage | undefined,
    confirmationPage?: AutoPaymentModalType,
    replace = false,
  ): void {
    if (!entry?.page) return;
    const page = { ...entry, confirmationPage };
    this.pages$.next(replace ? [page] : [...this.pages$.value, page]);
  }

  /** Asks or tells something that the subscriber has to know before it goes on. */
  showConfirmation(kind: AutoPaymentModalType, replace = false): void {
    this.analytics.logErrorEvent(AutoPaymentDrawerStep.CONFIRMATION, kind);
    this.setSpinnerVisibility(false);
    this.navigateForward(AutoPaymentDrawerPages[AutoPaymentDrawerStep.CONFIRMATION], kind, replace);
  }

  /** Goes back to the last page on which something can be chosen. */
  navigateBack(): void {
    const left = this.pages$.value.slice(0, -1);
    const target = left.findLastIndex(({ includeInQueue }) => includeInQueue);
    this.pages$.next(left.slice(0, target + 1));
  }

  /** Ends once the drawer is open. A second tap while it is being fetched opens no second one. */
  async open(step: AutoPaymentDrawerStep, confirmationPage?: AutoPaymentModalType): Promise<void> {
    if (this.isOpen || this.isOpening) return;
    this.isOpening = true;
    try {
      const { AutoPaymentDrawerComponent } =
        await import('../components/auto-payment-drawer/auto-payment-drawer.component');
      this.initDrawer(AutoPaymentDrawerComponent, AutoPaymentDrawerPages[step], confirmationPage);
    } finally {
      this.isOpening = false;
    }
  }

  /** Opens at once. The stream tells when the drawer was closed. */
  initDrawer(
    component: Type<unknown>,
    entry: AutoPaymentDrawerPage = AutoPaymentDrawerPages[AutoPaymentDrawerStep.EMPTY],
    confirmationPage?: AutoPaymentModalType,
  ): Observable<DrawerDismissResult | undefined> {
    this.navigateForward(entry, confirmationPage, true);
    this.setSpinnerVisibility(entry.page === AutoPaymentDrawerStep.EMPTY);
    const closed$ = this.drawers.init(component, {
      isAdaptiveHeightAvailable: true,
      isDismissible: false,
      isBackdropDismissible: true,
    });
    this.isOpen = true;
    this.visits++;
    closed$.subscribe(() => (this.isOpen = false));
    return closed$;
  }

  /** Closes the drawer. A late answer closes no other drawer that has opened since. */
  dismissDrawer(event: DrawerDismissEvent = DrawerDismissEvent.CLOSE_DISMISS): void {
    if (this.isOpen) this.drawers.dismiss({ event });
  }

  observeOnSpinnerVisibility(): Observable<boolean> {
    return this.isSpinnerVisible$.asObservable();
  }

  setSpinnerVisibility(isVisible: boolean): void {
    this.isSpinnerVisible$.next(isVisible);
  }
}
