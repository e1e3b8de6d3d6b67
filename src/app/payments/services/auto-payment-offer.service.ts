import { Injector, Service, inject } from '@angular/core';
import { Observable, ReplaySubject, catchError, defer, map, of, switchMap, tap, timeout } from 'rxjs';
import { phoneWithCountryCode } from '../../core/common/phone-number';
import { ConfirmationCost } from '../../core/tables/confirmation-step';
import { AutoPaymentDrawerStep, AutoPaymentModalType, AutoPaymentParam } from '../tables/auto-payment';
import { AutoPaymentDataService } from './auto-payment-data.service';
import { AutoPaymentPresentationService } from './auto-payment-presentation.service';

/** Milliseconds for which the news of a payment waits for this offer. */
const PATIENCE = 3000;

/** After a top-up, offers an automatic one for the number that was paid, where that has none. */
@Service()
export class AutoPaymentOfferService {
  private readonly data = inject(AutoPaymentDataService);
  private readonly injector = inject(Injector);
  private readonly presentation = inject(AutoPaymentPresentationService);

  private readonly facade$ = defer(
    () => import('../../auto-payments/services/auto-payment-facade.service'),
  ).pipe(map(({ AutoPaymentFacadeService }) => this.injector.get(AutoPaymentFacadeService)));
  /** The automatic top-ups of the number in use; null if none can be set up. */
  private known$: Observable<readonly AutoPaymentParam[] | null> = of(null);
  private methods: readonly (string | undefined)[] = [];

  /** Looks for automatic top-ups while the payer chooses the amount. */
  prepare(): void {
    const found = new ReplaySubject<readonly AutoPaymentParam[] | null>(1);
    this.known$ = found;
    defer(() => {
      const { isAutoPaymentAvailable, isAutoPaymentTechScreen } = this.presentation;
      return isAutoPaymentAvailable && !isAutoPaymentTechScreen ? this.look() : of(null);
    }).subscribe(found);
  }

  /** Whether an automatic top-up uses this card, and would end without it. */
  isPaidWith(token: string): boolean {
    return this.methods.includes(token);
  }

  /** Whether to offer an automatic top-up for this number. Never fails. */
  isWanted(number: string): Observable<boolean> {
    return defer(() => this.known$).pipe(
      switchMap((params) => (params ? this.isMissingFor(number, params) : of(false))),
      timeout({ first: PATIENCE }),
      catchError(() => of(false)),
    );
  }

  /**
   * Tells that the money has arrived, and offers an automatic top-up. Fails if one is being set up already.
   */
  async open(amount: number, number: string, receiver: readonly ConfirmationCost[]): Promise<void> {
    const { AutoPaymentDrawerService } =
      await import('../../auto-payments/services/auto-payment-drawer.service');
    const drawer = this.injector.get(AutoPaymentDrawerService);
    if (drawer.visit) throw new Error('An automatic top-up is being set up already');
    this.data.resetData();
    this.data.topUpAmount = amount;
    this.data.topUpReceiver = receiver;
    // the number that has got the money is chosen at the start
    this.data.selectedPhone = { id: phoneWithCountryCode(number) };
    await drawer.open(AutoPaymentDrawerStep.CONFIRMATION, AutoPaymentModalType.ACTIVATE);
  }

  private look(): Observable<readonly AutoPaymentParam[]> {
    return this.facade$.pipe(
      switchMap((facade) => facade.getAutoPayment(false)),
      tap((params) => {
        this.methods = params.map(({ paymentMethod }) => paymentMethod?.id);
        const isOwnMissing = !params.some(({ receiverMsisdn }) => this.data.isSessionPhone(receiverMsisdn));
        // loaded early, as most payments are for the number in use
        if (isOwnMissing) this.fetchDrawer().subscribe({ error: () => undefined });
      }),
    );
  }

  private isMissingFor(number: string, params: readonly AutoPaymentParam[]): Observable<boolean> {
    return this.facade$.pipe(
      switchMap((facade) => facade.isMissingFor(number, params)),
      switchMap((isMissing) => (isMissing ? this.fetchDrawer().pipe(map(() => true)) : of(false))),
    );
  }

  private fetchDrawer(): Observable<unknown> {
    return defer(
      () => import('../../auto-payments/components/auto-payment-drawer/auto-payment-drawer.component'),
    );
  }
}
