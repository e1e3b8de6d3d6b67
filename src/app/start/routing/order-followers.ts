/*
 * Connects kinds of orders with the services that follow them. Each value is a function that
 * imports a file when called and resolves to the service class, so creating the instance is left
 * to the caller. Importing this table therefore does not load the followers themselves.
 */
import { OrderFollowers } from '../../core/orders/order-follower';
import { OrderKind } from '../../core/tables/orders';

/**
 * Shared by add-ons and double SIM orders, which thus resolve to the same class. A repeated import
 * returns the module already loaded.
 */
const addons = () =>
  import('../../addons/services/addon-follower.service').then((file) => file.AddonFollowerService);
/**
 * Serves offers as well as gifts to friends.
 */
const offers = () =>
  import('../../bonuses/services/offer-follower.service').then((file) => file.OfferFollowerService);

/** For each kind of order, the service that can find out how it has ended. Loaded for an open order. */
export const orderFollowers: OrderFollowers = {
  [OrderKind.AUTO_PAYMENT]: () =>
    import('../../auto-payments/services/auto-payment-follower.service').then(
      (file) => file.AutoPaymentFollowerService,
    ),
  [OrderKind.ADDON]: addons,
  // Bonus gifts have a follower of their own, unlike friend gifts, which go through the one for
  // offers.
  [OrderKind.BONUS_GIFT]: () =>
    import('../../bonuses/services/bonus-exchange-follower.service').then(
      (file) => file.BonusExchangeFollowerService,
    ),
  [OrderKind.DOUBLE_SIM]: addons,
  [OrderKind.FRIEND_GIFT]: offers,
  [OrderKind.OFFER]: offers,
  [OrderKind.PACKAGE]: () =>
    import('../../plans/services/package-follower.service').then((file) => file.PackageFollowerService),
  [OrderKind.PLAN]: () =>
    import('../../plans/services/plan-follower.service').then((file) => file.PlanFollowerService),
  [OrderKind.BLOCK]: () =>
    import('../../blocks/services/block-follower.service').then((file) => file.BlockFollowerService),
  [OrderKind.REMOVAL]: () =>
    import('../../profile/services/number-removal-follower.service').then(
      (file) => file.NumberRemovalFollowerService,
    ),
  [OrderKind.SIM]: () =>
    import('../../sim/services/sim-change-follower.service').then((file) => file.SimChangeFollowerService),
  [OrderKind.TOP_UP]: () =>
    import('../../payments/services/top-up-follower.service').then((file) => file.TopUpFollowerService),
  [OrderKind.TRANSFER]: () =>
    import('../../transfers/services/money-transfer-follower.service').then(
      (file) => file.MoneyTransferFollowerService,
    ),
  [OrderKind.TV]: () =>
    import('../../tv/services/tarnello-tv-follower.service').then((file) => file.TarnelloTvFollowerService),
};
