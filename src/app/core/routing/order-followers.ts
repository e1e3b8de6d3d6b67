import { OrderFollowers } from '../orders/order-follower';
import { OrderKind } from '../tables/orders';

const offers = () =>
  import('../../bonuses/services/offer-follower.service').then((file) => file.OfferFollowerService);

/** Who can find out what became of an order; fetched when one is placed, or was left open. */
export const orderFollowers: OrderFollowers = {
  [OrderKind.BONUS_GIFT]: () =>
    import('../../bonuses/services/bonus-exchange-follower.service').then(
      (file) => file.BonusExchangeFollowerService,
    ),
  [OrderKind.FRIEND_GIFT]: offers,
  [OrderKind.OFFER]: offers,
  [OrderKind.TOP_UP]: () =>
    import('../../payments/services/top-up-follower.service').then((file) => file.TopUpFollowerService),
};
