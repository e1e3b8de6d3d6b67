import { LinkKey } from '../../core/tables/link-key';

/** What is ordered for a second SIM card, which uses the internet of the number in another device. */
export enum DdsOperation {
  ACTIVATION = 'DDS-SYNC-ACTIVATION',
  DEACTIVATION = 'DDS-SYNC-DEACTIVATION',
}

export enum DdsState {
  ACTIVATION = 'active',
  DEACTIVATION = 'inactive',
}

/** The texts for refusals. All others are explained with `MW_SERVER_ERROR`. */
export const DDS_REFUSALS: ReadonlyMap<unknown, LinkKey> = new Map([
  ['error.ddsact.channel.empty', LinkKey.DOUBLE_DATA_SIM_EMPTY_CHANNEL],
  ['error.ddsdeact.channel.empty', LinkKey.DOUBLE_DATA_SIM_EMPTY_CHANNEL],
  ['error.ddsact.channel.wrong', LinkKey.DOUBLE_DATA_SIM_WRONG_CHANNEL],
  ['error.ddsdeact.channel.wrong', LinkKey.DOUBLE_DATA_SIM_WRONG_CHANNEL],
  ['error.ddsact.iccid.empty', LinkKey.DOUBLE_DATA_SIM_ICCID_EMPTY],
  ['error.ddsact.iccid.not.valid', LinkKey.DOUBLE_DATA_SIM_ICCID_NOT_VALID],
  ['error.ddsact.iccid.not.free', LinkKey.DOUBLE_DATA_SIM_ICCID_ALREADY_IN_USE],
  ['error.ddsact.msisdn.empty', LinkKey.DOUBLE_DATA_SIM_MSISDN_IS_EMPTY],
  ['error.ddsdeact.msisdn.empty', LinkKey.DOUBLE_DATA_SIM_MSISDN_IS_EMPTY],
  ['error.ddsact.msisdn.not.valid', LinkKey.MW_MSISDN_NOT_VALID],
  ['error.ddsdeact.msisdn.wrong', LinkKey.MW_MSISDN_NOT_VALID],
  ['error.ddsact.service.already.act', LinkKey.DOUBLE_DATA_SIM_SERVICE_ALREADY_ACTIVE],
  ['error.ddsdeact.service.not.act', LinkKey.DOUBLE_DATA_SIM_SERVICE_NOT_FOUND],
  ['error.ddsact.service.not.available', LinkKey.DOUBLE_DATA_SIM_SERVICE_NOT_AVAILABLE],
  ['error.ddsact.marketing-category.invalid', LinkKey.DOUBLE_DATA_SIM_INVALID_MK],
  ['error.ddsdeact.marketing-category.invalid', LinkKey.DOUBLE_DATA_SIM_INVALID_MK],
  ['error.ddsact.no.self.management', LinkKey.DOUBLE_DATA_SIM_INVALID_MK],
  ['error.ddsdeact.techmsisdn.wrong', LinkKey.DOUBLE_DATA_SIM_SERVICE_MSISDN_NOT_FOUND],
  ['error.ddsact.techmsisdn.absent', LinkKey.DOUBLE_DATA_SIM_MSISDN_ABSENT],
]);
