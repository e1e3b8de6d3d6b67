import { isFresh } from '../../../payments/services/open-payments.service';
import { PaymentFinding } from '../../../payments/services/payment-inquiry.service';

/** The state of the payment for a new number. */
export const NewSalePaymentState = {
  /** Nothing was paid, so the buyer can pay. */
  DUE: 'due',
  /**
   * The money may have been paid, or the order does not show it yet. It is asked for again, and must not be
   * paid twice.
   */
  OPEN: 'open',
  /**
   * Nobody knows whether the payment has succeeded. The buyer has to look whether money has left the card.
   */
  UNHEARD: 'unheard',
  PAID: 'paid',
} as const;
export type NewSalePaymentState = (typeof NewSalePaymentState)[keyof typeof NewSalePaymentState];

interface SeenPayment {
  /** Milliseconds since 1970. */
  readonly startedAt: number;
  /** The buyer has said that no money has left the card. */
  readonly isGivenUp: boolean;
}

/** The state by one payment alone. */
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

/** The state by all payments. One that may have succeeded is enough to wait for it. */
export function stateByAll(states: readonly NewSalePaymentState[]): NewSalePaymentState {
  return BY_WEIGHT.find((state) => states.includes(state)) ?? NewSalePaymentState.DUE;
}
