import { Service, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { phoneWithCountryCode } from '../../core/common/phone-number';
import { MINUTE_MS } from '../../core/common/times';
import { OrderFollower } from '../../core/orders/order-follower';
import { OpenOrder } from '../../core/tables/orders';
import { AutoPaymentParam, AutoPaymentRule, AutoPaymentStatus } from '../../payments/tables/auto-payment';
import { AutoPaymentApiService } from './auto-payment-api.service';
import { RuleOrder, itemOf, statusOf, timeOf } from './auto-payment-order';

/** Finds out by the rules of the number what has become of a change. */
@Service()
export class AutoPaymentFollowerService implements OrderFollower {
  private readonly api = inject(AutoPaymentApiService);

  readonly patience = 2 * MINUTE_MS;
  /** None, as the rules are never cached. */
  readonly rows = [];

  findOut(order: OpenOrder): Observable<boolean | null> {
    return this.api
      .getAutoPayment(false, phoneWithCountryCode(order.number))
      .pipe(map((setups) => isDone(order, (setups ?? []).flatMap(toKnownRules))));
  }

  refresh(): void {
    this.api.announceUpdate();
  }
}

interface KnownRule {
  readonly rule: AutoPaymentRule;
  readonly paymentMethod?: string;
  /** The owner has set up this rule. Others may top up the number in the same way. */
  readonly isOwn: boolean;
}

function toKnownRules({ rules, paymentMethod, portalAccount }: AutoPaymentParam): KnownRule[] {
  return rules
    .filter(({ status }) => status !== AutoPaymentStatus.REMOVED)
    .map((rule) => ({ rule, paymentMethod: paymentMethod?.id, isOwn: portalAccount?.isOwner !== false }));
}

function isDone({ subject, details }: OpenOrder, rules: readonly KnownRule[]): boolean | null {
  const [work, ...rest] = subject.split('/');
  const name = rest.join('/');
  const known = rules.find(({ rule }) => String(rule.id) === name);
  if (work === RuleOrder.REMOVE) return !known;
  if (work === RuleOrder.CHANGE) return known && details?.item ? isAsOrdered(known, details.item) : null;
  const own = rules.filter(({ isOwn }) => isOwn);
  const { item, before } = details ?? {};
  if (!item) return own.some(({ rule }) => timeOf(rule) === name);
  // a rule that existed before must be active, and paid with the ordered card
  return own.some((found) => (before ? isAsOrdered(found, item) : isSameRule(found, item)));
}

function isAsOrdered(known: KnownRule, item: string): boolean {
  const { rule, paymentMethod } = known;
  const isPaidAsOrdered = [itemOf(rule, paymentMethod), itemOf(rule)].includes(item);
  return isPaidAsOrdered && statusOf(rule) !== AutoPaymentStatus.INACTIVE;
}

function isSameRule({ rule }: KnownRule, item: string): boolean {
  return item.startsWith(itemOf(rule));
}
