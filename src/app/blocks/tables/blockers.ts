import { BarringKey } from '../../core/tables/e-ok';

/** A barring that came by itself, such as for want of money. */
export interface GraceBarring {
  readonly serviceCode: string;
  readonly name?: string;
  /** Markup; "{{cost}}" stands for what lifts the barring. */
  readonly description?: string;
  readonly startDate?: string;
  /** What else lifts the barring, in the operator's own words. */
  readonly additionalOperation?: string;
  /** The subscriber has topped up for it, and it is about to go. */
  readonly isActionDone?: boolean;
}

/** A barring that the subscriber may set and lift. */
export interface Barring {
  readonly serviceCode: string;
  readonly description?: string;
  readonly canBlock?: boolean;
  readonly canUnblock?: boolean;
}

/** What the customer record says of blocks, limits and the bonus programme. */
export interface Blockers {
  readonly id: string;
  readonly graceBarring?: boolean;
  readonly graceBarrings?: readonly GraceBarring[];
  readonly barrings?: readonly Barring[];
  /** Takes part in the bonus programme. */
  readonly bonusProgram?: boolean;
  readonly bonusProgramAvailable?: boolean;
  readonly bonusService?: { readonly serviceCode?: string; readonly name?: string };
  /** Credit limit. */
  readonly limit?: number;
  readonly tdlimBarring?: boolean;
  readonly paymentBarring?: boolean;
}

/** The codes that hold until the operator sets others. Where two keys share a code, the first one counts. */
export const BarringCode: Readonly<Record<BarringKey, string>> = {
  graceCode: 'FRGRACE',
  postGraceCode: 'FRPGRACE',
  lowBalance: 'FRBLKFIN',
  notPaidBill: 'BLKPAY',
  fullBlock: 'FRFULLBL',
  simLost: 'FRLOST',
  ivrBlock: 'FRBLKIVR',
  userBlockSelf: 'POPFRBLKUSER',
};

export const BarringState = { BLOCK: 'active', LIFT: 'terminated' } as const;
export type BarringState = (typeof BarringState)[keyof typeof BarringState];
