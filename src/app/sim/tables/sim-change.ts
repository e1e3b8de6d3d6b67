import { LinkKey } from '../../core/tables/link-key';

/** What the drawer that takes a new SIM card shows. */
export enum SimSerialStep {
  SERIAL = 'simSerial',
  OTP = 'otp',
  RESULT = 'result',
  SPINNER = 'spinner',
}

export interface SimStepParams {
  /** Name of a picture. */
  readonly icon: string;
  readonly title: string;
  /** Markup. */
  readonly description: string;
}

export enum SimChangeErrorView {
  /** The flow ends on a result. */
  MODAL,
  /** The serial number is asked for again, with the reason under it. */
  INPUT_ERROR,
  /** The subscriber was told, and may enter the code again. */
  TOASTER,
  /** The subscriber has taken the order back at the last question. */
  WITHDRAWN,
}

/** What a failed step of the flow ends with. */
export type SimChangeError =
  | {
      readonly type: SimChangeErrorView.MODAL | SimChangeErrorView.INPUT_ERROR;
      readonly params: SimStepParams;
      /** The same serial number may be sent again. */
      readonly isRepeatable?: boolean;
    }
  | { readonly type: SimChangeErrorView.TOASTER | SimChangeErrorView.WITHDRAWN };

export function isSimChangeError(failure: unknown): failure is SimChangeError {
  return typeof failure === 'object' && failure !== null && 'type' in failure;
}

export interface SimChangeRequest {
  /** Eighteen digits. */
  readonly serialNumber: string;
  readonly otpID: string | number;
  readonly otpValue: string;
}

export enum SimChangeErrorKey {
  ACCESS_DENIED = 'error.accessDenied',
  OTP_CHECK_FAILED = 'error.order.otp.check.failure',
  SIM_SERIAL_IS_NOT_FOUND = 'error.order.find.sim.card.request.failure',
  SIM_SERIAL_IS_EMPTY = 'error.order.replace.sim.card.iccid.empty',
  SIM_SERIAL_IS_NOT_VALID = 'error.order.replace.sim.card.iccid.not.valid',
  SIM_NOT_FIND = 'error.resource.find.sim.card',
}

/** The texts for refusals. All others are explained with `SIM_CHANGE_ERROR_DEFAULT`. */
export const SIM_CHANGE_REFUSALS: ReadonlyMap<string, LinkKey> = new Map([
  [SimChangeErrorKey.ACCESS_DENIED, LinkKey.SIM_CHANGE_ERROR_ACCESS_DENIED],
  [SimChangeErrorKey.SIM_SERIAL_IS_NOT_FOUND, LinkKey.SIM_CHANGE_ERROR_SERIAL_IS_NOT_FOUND],
  [SimChangeErrorKey.SIM_SERIAL_IS_NOT_VALID, LinkKey.SIM_CHANGE_ERROR_SERIAL_IS_NOT_FOUND],
  [SimChangeErrorKey.SIM_SERIAL_IS_EMPTY, LinkKey.SIM_CHANGE_ERROR_SERIAL_IS_EMPTY],
  [SimChangeErrorKey.SIM_NOT_FIND, LinkKey.SIM_NOT_FIND],
]);
