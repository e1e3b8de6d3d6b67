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
   * The order itself, of the product as it was asked about last; true once the middleware has accepted it. `closed$` tells when
   * nobody looks any more.
   */
  carryOut: (closed$: Observable<unknown> | undefined, product: Product) => Observable<boolean>,
  /**
   * The product as it can be ordered by now, and null when it cannot. Asks the operator only where what is known is no longer
   * fresh, and fails when he does not answer.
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

/** What a yes to the request does, and how its product stands by now. */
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
      // nobody pays for what is switched off
      if (!renew || additions?.isDeactivation) return of(request);
      return renew(product).pipe(
        map((now) => (now === null ? null : [now, kind, additions, carryOut, renew])),
      );
    },
  };
}
