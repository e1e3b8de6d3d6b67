import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { ORDER_FOLLOWERS } from '../../../core/orders/order-follower';
import { OrderWordsService } from '../../../core/orders/order-words.service';
import { OrderKind } from '../../../core/tables/orders';
import { OfferFollowerService } from '../offer-follower.service';

// loaded now, as with a fake clock no file would load later
beforeAll(async () => {
  await import('../offer-order.service');
});

/** Lets a test accept offers. Answers which ends were explained in a drawer, and which in a toaster. */
export function provideOfferOrders() {
  const follower = () => Promise.resolve(OfferFollowerService);
  const ends = { explained: [] as string[], told: [] as string[] };
  TestBed.configureTestingModule({
    providers: [
      {
        provide: ORDER_FOLLOWERS,
        useValue: { [OrderKind.OFFER]: follower, [OrderKind.FRIEND_GIFT]: follower },
      },
      {
        provide: OrderWordsService,
        useValue: {
          explain: (_kind: unknown, { state }: { state: string }) => of(void ends.explained.push(state)),
          tell: (_order: unknown, { state }: { state: string }) => void ends.told.push(state),
          tellLeft: () => void ends.told.push('left'),
        },
      },
    ],
  });
  return ends;
}
