/** What data, a minute or a message costs abroad. */
export interface RoamingTariff {
  /** The amount that the price is for; missing where the service cannot be used. */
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
