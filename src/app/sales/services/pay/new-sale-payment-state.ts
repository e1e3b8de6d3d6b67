import { isFresh } from '../../../payments/services/open-payments.service';
import { PaymentFinding } from '../../../payments/services/payment-inquiry.service';

/** Where the payment for a new number stands. */
export const NewSalePaymentState = {
  /** Nothing is paid: the buyer may pay. */
  DUE: 'due',
  /** Money may have moved, or the order does not know of it yet. Asked again later, never paid again. */
  OPEN: 'open',
  /** Nobody can say what has become of it: only the buyer can tell whether money has left the card. */
  UNHEARD: 'unheard',
  PAID: 'paid',
} as const;
export type NewSalePaymentState = (typeof NewSalePaymentState)[keyof typeof NewSalePaymentState];

interface SeenPayment {
  /** Milliseconds since 1970. */
  readonly startedAt: number;
  /** The buyer has looked: no money has left the card. */
  readonly isGivenUp: boolean;
}

/** Where the buyer stands by one payment alone. */
export function stateBy(payment: SeenPayment, finding: PaymentFinding): NewSalePaymentState {
  if (finding.state === 'paid') return NewSalePaymentState.PAID;
  if (finding.state !== 'open') return NewSalePaymentState.DUE;
  if (!finding.doubt) return NewSalePaymentState.OPEN;
  if (payment.isGivenUp) return NewSalePaymentState.DUE;
  return isFresh(payment) ? NewSalePaymentState.OPEN : NewSalePaymentState.UNHEARD;
}

const BY_WEIGHT = [
  NewSalePaymentState.PAID,
  NewSalePaymentState.OPEN,
  NewSalePaymentState.UNHEARD,
  NewSalePaymentState.DUE,
] as const;

/** Where he stands by all of them: one that may have moved money is enough. */
export function stateByAll(states: readonly NewSalePaymentState[]): NewSalePaymentState {
  return BY_WEIGHT.find((state) => states.includes(state)) ?? NewSalePaymentState.DUE;
}
