/** A person, with the data that the state has. */
export interface Person {
  readonly lastName: string;
  readonly firstName: string;
  readonly middleName: string;
  /** "24.08.1991" */
  readonly birthday: string;
  readonly gender: 'ч' | 'ж';
  readonly taxNumber: string;
  readonly document: {
    readonly kind: 'internal-passport' | 'foreign-passport' | 'booklet-passport';
    readonly number: string;
    readonly department: string;
    readonly issued: string;
  };
  /** The address in the form that contracts use. */
  readonly residence: string;
  readonly address: {
    readonly buildingId: string;
    readonly region: string;
    readonly city: string;
    readonly street: string;
    readonly building: string;
    readonly letter: string;
    readonly apartment: string;
  };
}
