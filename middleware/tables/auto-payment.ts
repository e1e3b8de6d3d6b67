/** What one subscriber has set up for one number. */
export interface AutoPayment {
  readonly id: string;
  /** With the country code. */
  readonly receiverMsisdn: string;
  paymentMethod: { id?: string; name?: string; paymentSystem: { id: number; name?: string } };
  rules: AutoPaymentRule[];
}

export interface AutoPaymentRule extends RuleOrder {
  readonly id: string;
  /** Milliseconds since 1970: from then on it is at work. */
  activeFrom: number;
  /** Waits until somebody asks for its activation again. */
  isSuspended?: boolean;
}

/** A rule as the app describes it. */
export interface RuleOrder {
  readonly ruleType: string;
  readonly cycle: { readonly cycleType: string; readonly dayOfTheMonth?: number };
  readonly amount?: { readonly amountType: string; readonly fixedValue?: string };
}
