import { Observable, map, of } from 'rxjs';
import { BonusGift } from '../../bonuses/tables/bonus';
import { Plan } from '../../core/account/plan';
import { AddonItem } from '../../core/tables/addon-item';
import { ConfirmationKind } from '../../core/tables/modal-role';
import { ServiceAdditions } from '../tables/addon-change';

/** What a page knows beside the product that it wants to change. */
export type AcceptanceAdditions = Partial<
  Pick<ServiceAdditions, 'specificService' | 'isDeactivation' | 'isPatriotic'>
>;

type Request<Product, Kind extends ConfirmationKind> = [
  product: Product,
  kind: Kind,
  additions: AcceptanceAdditions | null,
  /**
   * Sends the order of the product as it was last shown. True once it is accepted. `closed$` emits when
   * nobody waits for the end any more.
   */
  carryOut: (closed$: Observable<unknown> | undefined, product: Product) => Observable<boolean>,
  /**
   * The product as it can be ordered now; null if it cannot. Fails if the operator has to be asked and does
   * not answer.
   */
  renew?: (shown: Product) => Observable<Product | null>,
];

/** A change that needs the subscriber's final word. */
export type AcceptanceRequest =
  | Request<AddonItem, ConfirmationKind.ADD_ONS>
  | Request<Plan, ConfirmationKind.PLAN>
  | Request<BonusGift, ConfirmationKind.BONUS>;

/** The order itself; true once the middleware has accepted it. */
export type CarryOut = (closed$?: Observable<unknown>) => Observable<boolean>;

/** The order behind a request, and the present state of its product. */
interface Wish<Renewed = AcceptanceRequest> {
  readonly order: CarryOut;
  /** Null when the product cannot be ordered any more. */
  readonly renew: () => Observable<Renewed | null>;
}

export function toWish(request: AcceptanceRequest): Wish {
  switch (request[1]) {
    case ConfirmationKind.ADD_ONS:
      return wishFor(request);
    case ConfirmationKind.PLAN:
      return wishFor(request);
    case ConfirmationKind.BONUS:
      return wishFor(request);
  }
}

function wishFor<Product, Kind extends ConfirmationKind>(
  request: Request<Product, Kind>,
): Wish<Request<Product, Kind>> {
  const [product, kind, additions, carryOut, renew] = request;
  return {
    order: (closed$) => carryOut(closed$, product),
    renew: () => {
      // to switch something off costs nothing, so its price need not be checked
      if (!renew || additions?.isDeactivation) return of(request);
      return renew(product).pipe(
        map((now) => (now === null ? null : [now, kind, additions, carryOut, renew])),
      );
    },
  };
}
