import { operatorCodes } from '../state/subscribers.ts';

/** What the operator can switch without a new version of the app. */
export const settings: Readonly<Record<string, string>> = {
  actual_version: '4.4.8.0',
  TeckhScreenMW: 'false',
  TTLMain: '15',
  Refresh_global: '2',
  TopUp_techscreenRozetkaPay: 'false',
  PRPMK: '1080',
  Operator_code: operatorCodes,
  iconName: '',
  sendingNumberToStatisticIsEnable: 'true',
  statisticRTMtoEVAMenabled: 'true',
};
