/** What the page around a verification may ask of it. */
export interface PersonVerification {
  /** Called by the page's own close button. Diia then asks first whether to leave. */
  leave(): void;
}

/** Loaded only when needed, as a sale or a contract gets to this step late or never. */
export const loadPersonVerification = () =>
  import('../components/person-verification/person-verification.component').then(
    (file) => file.PersonVerificationComponent,
  );
