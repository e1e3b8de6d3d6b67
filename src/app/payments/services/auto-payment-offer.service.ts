import { Injector, Service, inject } from '@angular/core';
import { Observable, ReplaySubject, catchError, defer, from, map, of, switchMap, tap, timeout } from 'rxjs';
import { AutoPaymentDataService } from './auto-payment-data.service';
import { AutoPaymentPresentationService } from './auto-payment-presentation.service';
import { phoneWithCountryCode } from '../../core/common/phone-number';
import { ConfirmationCost } from '../../core/tables/confirmation-step';
import { AutoPaymentDrawerStep, AutoPaymentModalType } from '../tables/auto-payment';

/** Who has just paid does not wait longer to hear that the money has arrived. */
const PATIENCE = 3000;

/** After a top-up, offers an automatic one to who has none. */
@Service()
export class AutoPaymentOfferService {
  private readonly data = inject(AutoPaymentDataService);
  private readonly injector = inject(Injector);
  private readonly presentation = inject(AutoPaymentPresentationService);

  private isMissing$: Observable<boolean> = of(false);
  private methods: readonly (string | undefined)[] = [];

  /** Looks for automatic top-ups, and fetches the drawer, while the payer chooses the amount. */
  prepare(): void {
    const found = new ReplaySubject<boolean>(1);
    this.isMissing$ = found;
    defer(() => {
      const { isAutoPaymentAvailable, isAutoPaymentTechScreen } = this.presentation;
      return isAutoPaymentAvailable && !isAutoPaymentTechScreen ? this.look() : of(false);
    }).subscribe(found);
  }

  /** An automatic top-up ends with its card. */
  isPaidWith(token: string): boolean {
    return this.methods.includes(token);
  }

  /** Never fails. */
  isWanted(): Observable<boolean> {
    return defer(() => this.isMissing$).pipe(
      timeout({ first: PATIENCE }),
      catchError(() => of(false)),
    );
  }

  /** Tells that the hryvnias have arrived, and whose they are, and offers to repeat that. Fails when a wizard waits under the top-up. */
  async open(amount: number, number: string, receiver: readonly ConfirmationCost[]): Promise<void> {
    const { AutoPaymentDrawerService } =
      await import('../../auto-payments/services/auto-payment-drawer.service');
    const drawer = this.injector.get(AutoPaymentDrawerService);
    if (drawer.visit) throw new Error('An automatic top-up is being set up already');
    this.data.resetData();
    this.data.topUpAmount = amount;
    this.data.topUpReceiver = receiver;
    // whom the money was for is offered first
    this.data.selectedPhone = { id: phoneWithCountryCode(number) };
    await drawer.open(AutoPaymentDrawerStep.CONFIRMATION, AutoPaymentModalType.ACTIVATE);
  }

  private look(): Observable<boolean> {
    const facade$ = from(import('../../auto-payments/services/auto-payment-facade.service'));
    return facade$.pipe(
      switchMap(({ AutoPaymentFacadeService }) =>
        this.injector.get(AutoPaymentFacadeService).getAutoPayment(false),
      ),
      tap((params) => (this.methods = params.map(({ paymentMethod }) => paymentMethod?.id))),
      switchMap((params) =>
        params.length
          ? of(false)
          : from(
              import('../../auto-payments/components/auto-payment-drawer/auto-payment-drawer.component'),
            ).pipe(map(() => true)),
      ),
    );
  }
}
