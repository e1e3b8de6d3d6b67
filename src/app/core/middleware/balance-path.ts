import { Environment } from '../common/environment';

/** Alone, as the first screen asks there: the other addresses can come later. */
export const BALANCE_PATH = `${Environment.rkUrl}/prepaybalance/tmf-api/prepayBalanceManagement/v4/bucket`;
