import { Service, inject } from '@angular/core';
import { EMPTY, Observable, catchError, map, of, switchMap } from 'rxjs';
import { BlockService } from '../../blocks/services/block.service';
import { BOOKING_TIME } from '../../core/orders/open-orders.service';
import { OrderFollower } from '../../core/orders/order-follower';
import { MONEY_ROWS } from '../../core/tables/cached-rows';
import { MwProfile } from '../../core/tables/mw-profile';
import { OpenOrder } from '../../core/tables/orders';
import { OpenPaymentsService, isAnswerable, isLeft, toPayment } from './open-payments.service';
import { PaymentInquiryService } from './payment-inquiry.service';
import { PaymentProcessService } from './payment-process.service';
import { TopUpMoneyService } from './top-up-money.service';

/** Finds out how a top-up has ended after its drawer was closed. */
@Service()
export class TopUpFollowerService implements OrderFollower {
  private readonly blocks = inject(BlockService);
  private readonly inquiry = inject(PaymentInquiryService);
  private readonly money = inject(TopUpMoneyService);
  private readonly openPayments = inject(OpenPaymentsService);
  private readonly process = inject(PaymentProcessService);

  readonly patience = BOOKING_TIME;
  readonly rows = [...MONEY_ROWS, MwProfile.PRODUCT_BASED_DATA];

  findOut(order: OpenOrder): Observable<boolean | null> {
    const payment = toPayment(order);
    if (this.process.isAtWork(payment)) return of(null);
    return this.inquiry.ask(payment).pipe(
      map(({ state }) => {
        if (state === 'paid') return true;
        // a payment whose page was closed is over, unless it can still be confirmed in the bank's own app
        const isKnown =
          state === 'refused' ? isLeft(payment) : state === 'unanswered' && !isAnswerable(payment);
        const isOver = isKnown && !this.process.isOnView(payment);
        if (isOver) this.openPayments.remove(payment);
        return state === 'refused' && !isOver ? false : null;
      }),
    );
  }

  refresh({ number }: OpenOrder, isDone: boolean | null): void {
    this.money
      .refreshFigures(number)
      .pipe(
        catchError(() => EMPTY),
        // the number may be free again, and its blocks must not ask for money any more
        switchMap(() => (isDone && this.money.isActive(number) ? this.blocks.getBlocks() : EMPTY)),
      )
      .subscribe({ error: () => undefined });
  }
}
