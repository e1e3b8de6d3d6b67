/** Add-ons that exchange the SIM card. */
export const SimChangeProductCode = {
  PRP: 'PRPWCHGSIM',
  POP: 'POPWSMRPL',
  PRP_E_SIM: 'PRPWAESIM',
  POP_E_SIM: 'POPWACESIM',
} as const;
export type SimChangeProductCode = (typeof SimChangeProductCode)[keyof typeof SimChangeProductCode];

/** Add-ons that give a second device the same data. */
export const DdsProductCode = { PRP: 'PRPDDSSERV', POP: 'POPDDSSERV' } as const;
export type DdsProductCode = (typeof DdsProductCode)[keyof typeof DdsProductCode];

const plasticSims: readonly string[] = [SimChangeProductCode.PRP, SimChangeProductCode.POP];
const eSims: readonly string[] = [SimChangeProductCode.PRP_E_SIM, SimChangeProductCode.POP_E_SIM];

/** Whether the add-on leads to an eSIM or, with the flag, to another plastic SIM. */
export function isESimAddon(code: string, isSimChange = false): boolean {
  return (isSimChange ? plasticSims : eSims).includes(code);
}
