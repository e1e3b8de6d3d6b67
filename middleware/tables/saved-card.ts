/** A card that the owner has saved with the payment provider. */
export interface SavedCard {
  readonly token: string;
  readonly name: string;
  /** "5375 **** **** 1234" */
  readonly mask: string;
  /** Once the provider's page has been answered with yes. */
  isConfirmed: boolean;
}
