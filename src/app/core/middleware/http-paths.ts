import { Environment } from '../common/environment';
import { BALANCE_PATH } from './balance-path';

const order = `${Environment.rkUrl}/order`;

/** Addresses that several services call; "{id}" and "{category}" are theirs to fill. */
export const HTTP_PATHS = {
  AVAILABLE_PLANS: `${Environment.rkUrl}/qualification/api/productOfferingQualificationManagement/v1/productOfferingQualification/self`,
  PRODUCT_ORDER: `${order}/tmf-api/productOrderingManagement/v4/productOrder`,
  SUBMIT_ORDER: `${order}/api/productOrderingManagement/v4.1/productOrder/{id}/operations/submit`,
  REJECT_ORDER: `${order}/api/productOrderingManagement/v4.1/productOrder/{id}/operations/reject`,
  UPLOAD_SIGN: `${Environment.rkUrl}/asset/api/asset/{category}/base64/upload`,
  PREPAY_BALANCE: BALANCE_PATH,
  SERVICE_ACTIVATION: `${Environment.rkUrl}/activation/tmf-api/ServiceActivationAndConfiguration/v4/service`,
  PROMOTION_QUALIFICATION: `${Environment.rkUrl}/qualification/api/promotionQualificationManagement/v1/promotionQualification`,
  PARTY_INTERACTION: `${Environment.rkUrl}/interaction/api/partyInteractionManagement/v1/partyInteraction`,
  CUSTOMER: `${Environment.rkUrl}/customer/api/customerManagement/v3/customer`,
} as const;
