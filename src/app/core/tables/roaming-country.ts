/** What data, a minute or a message costs abroad. */
export interface RoamingTariff {
  /** For how much the price is; nothing where it cannot be used. */
  readonly unit?: number | string;
  /** Hryvnias. */
  readonly price?: number | string;
  /** The key of its wording. */
  readonly text?: string;
}

/** Where a subscriber may travel. */
export interface RoamingCountry {
  readonly name: string;
  readonly key: string;
  /** The three most popular ones have 1 to 3. */
  readonly order?: number | string;
  readonly flagUrl: string;
  /** Add-ons that work there. */
  readonly serviceCodes?: readonly string[];
  /** The key of a wording that says what is special there. */
  readonly link?: string;
  readonly internetService?: RoamingTariff;
  readonly callService?: RoamingTariff;
  readonly smsService?: RoamingTariff;
  readonly embassy?: { readonly phoneNumber?: string; readonly location?: string };
}
