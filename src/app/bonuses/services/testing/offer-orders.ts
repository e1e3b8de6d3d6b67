import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { ORDER_FOLLOWERS } from '../../../core/orders/order-follower';
import { OrderWordsService } from '../../../core/orders/order-words.service';
import { OrderKind } from '../../../core/tables/orders';
import { OfferFollowerService } from '../offer-follower.service';

// under a clock that stands still no file would come
beforeAll(async () => {
  await import('../offer-order.service');
});

/** Lets a test say yes to offers. Gives the ends that were explained in a drawer, and told in a toaster. */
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
