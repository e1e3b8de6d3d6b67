import type { Observable } from 'rxjs';
import { BonusGift } from '../../bonuses/tables/bonus';
import { Plan } from '../../core/account/plan';
import { AddonItem } from '../../core/tables/addon-item';
import { ConfirmationKind } from '../../core/tables/modal-role';
import { ServiceAdditions } from '../tables/addon-change';

/** What a page knows beside the product that it wants to change. */
export type AcceptanceAdditions = Partial<
  Pick<ServiceAdditions, 'specificService' | 'isDeactivation' | 'isPatriotic'>
>;

/** The order itself; true once the middleware has accepted it. `closed$` tells when nobody looks any more. */
export type CarryOut = (closed$?: Observable<unknown>) => Observable<boolean>;

/** A change that needs the subscriber's final word. */
export type AcceptanceRequest =
  | [
      product: AddonItem,
      kind: ConfirmationKind.ADD_ONS,
      additions: AcceptanceAdditions | null,
      carryOut: CarryOut,
    ]
  | [product: Plan, kind: ConfirmationKind.PLAN, additions: AcceptanceAdditions | null, carryOut: CarryOut]
  | [
      product: BonusGift,
      kind: ConfirmationKind.BONUS,
      additions: AcceptanceAdditions | null,
      carryOut: CarryOut,
    ];
