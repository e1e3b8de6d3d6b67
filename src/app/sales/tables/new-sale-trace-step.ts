/** The statistic's names for what is done to an order. */
export const NewSaleTraceStep = {
  CREATE_ORDER: 'NEW_SALE_IN_APP_CreateOrder',
  CREATE_ORDER_ESIM: 'NEW_SALE_IN_APP_CreateOrderESIM',
  UPDATE_ORDER_PHONE: 'NEW_SALE_IN_APP_UpdateOrderPHONE',
  UPDATE_ORDER_DIIA: 'NEW_SALE_IN_APP_UpdateOrderDIIA',
  UPDATE_ORDER_BANK_ID: 'NEW_SALE_IN_APP_UpdateOrderBANK_ID',
  UPDATE_ORDER_PLAN: 'NEW_SALE_IN_APP_UpdateOrderRATE',
  UPDATE_ORDER_NOT_OWNER: 'NEW_SALE_IN_APP_CaseNotOwner',
  UPDATE_ORDER_EMAIL: 'NEW_SALE_IN_APP_UpdateOrderEMAIL',
  UPDATE_ORDER_SIGN: 'NEW_SALE_IN_APP_UpdateOrderSIGNATURE',
  SUBMIT_ORDER: 'NEW_SALE_IN_APP_SubmitOrder',
  REJECT_ORDER: 'NEW_SALE_IN_APP_RejectOrder',
} as const;
export type NewSaleTraceStep = (typeof NewSaleTraceStep)[keyof typeof NewSaleTraceStep];
