/** The automatic payments that one subscriber has set up for one number. */
export interface AutoPayment {
  readonly id: string;
  /** The number that gets the money, with its country code. */
  readonly receiverMsisdn: string;
  paymentMethod: { id?: string; name?: string; paymentSystem: { id: number; name?: string } };
  rules: AutoPaymentRule[];
}

export interface AutoPaymentRule extends RuleOrder {
  readonly id: string;
  /** From when on the rule is active, in milliseconds since 1970. */
  activeFrom: number;
  /** The rule waits until somebody activates it again. */
  isSuspended?: boolean;
}

/** A rule in the form in which the app sends it. */
export interface RuleOrder {
  readonly ruleType: string;
  readonly cycle: { readonly cycleType: string; readonly dayOfTheMonth?: number };
  readonly amount?: { readonly amountType: string; readonly fixedValue?: string };
}
