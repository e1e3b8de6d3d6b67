import { Environment } from '../common/environment';

/** In a file of its own, as the first screen needs this address, but none of the others. */
export const BALANCE_PATH = `${Environment.rkUrl}/prepaybalance/tmf-api/prepayBalanceManagement/v4/bucket`;
