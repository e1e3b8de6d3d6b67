/** A card that the owner has saved with the payment provider. */
export interface SavedCard {
  readonly token: string;
  readonly name: string;
  /** "5375 **** **** 1234" */
  readonly mask: string;
  /** The subscriber has confirmed the card on the provider's page. */
  isConfirmed: boolean;
}
