/** What the page around a verification may ask of it. */
export interface PersonVerification {
  /** Leaves by the page's own close control; Diia asks in its own words. */
  leave(): void;
}

/** The sale and the way to a contract draw it only at one of their steps. */
export const loadPersonVerification = () =>
  import('../components/person-verification/person-verification.component').then(
    (file) => file.PersonVerificationComponent,
  );
