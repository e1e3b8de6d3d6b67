import { Service, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { phoneWithCountryCode } from '../../core/common/phone-number';
import { OrderFollower } from '../../core/orders/order-follower';
import { OpenOrder } from '../../core/tables/orders';
import { AutoPaymentRule, AutoPaymentStatus } from '../../payments/tables/auto-payment';
import { AutoPaymentApiService } from './auto-payment-api.service';
import { RuleOrder, keyOf, timeOf } from './auto-payment-order';

/** Finds out by the rules of the number what has become of a change. */
@Service()
export class AutoPaymentFollowerService implements OrderFollower {
  private readonly api = inject(AutoPaymentApiService);

  readonly patience = 2 * 60_000;
  /** The rules are asked for at every look. */
  readonly rows = [];

  findOut(order: OpenOrder): Observable<boolean | null> {
    return this.api.getAutoPayment(false, phoneWithCountryCode(order.number)).pipe(
      map((setups) => {
        const rules = (setups ?? []).flatMap((setup) => setup.rules);
        return isDone(
          order,
          rules.filter(({ status }) => status !== AutoPaymentStatus.REMOVED),
        );
      }),
    );
  }

  refresh(): void {
    this.api.announceUpdate();
  }
}

function isDone({ subject, details }: OpenOrder, rules: readonly AutoPaymentRule[]): boolean | null {
  const [work, ...rest] = subject.split('/');
  const name = rest.join('/');
  const known = rules.find(({ id }) => String(id) === name);
  if (work === RuleOrder.REMOVE) return !known;
  if (work === RuleOrder.CHANGE) {
    if (!known || !details?.item) return null;
    return known.status !== AutoPaymentStatus.INACTIVE && keyOf(known) === details.item;
  }
  // there was such a rule before
  if (details?.before) return null;
  return rules.some((rule) => (details?.item ? keyOf(rule) === details.item : timeOf(rule) === name));
}
