/** Why the middleware refuses an order or a step of it. */
export const OrderErrorKey = {
  RETRIEVE_DOCUMENT_REQUEST: 'error.order.retrieve.document.request',
  DOCUMENT_RESPONSE_IS_EMPTY: 'error.order.document.response.is.empty',
  DOCUMENT_IS_EMPTY: 'error.order.document.is.empty',
  DOCUMENT_NOT_VALID: 'error.order.document.not.valid',
  CUSTOMER_RETRIEVAL_FAILURE: 'error.order.customer.retrieval.failure',
  PARTIES_EMPTY: 'error.order.parties.empty',
  ENTREPRENEUR_EXIST: 'error.order.entrepreneur.exist',
  AGREEMENT_EMPTY: 'error.order.agreement.empty',
  BLOCKING_SERVICE_EXIST: 'error.order.blocking.service.exist',
  ORDER_NOT_FOUND: 'error.product.order.not.found',
  ILLEGAL_STATE: 'error.product.order.illegal.state',
  ASSET_BASE64_FIND: 'error.order.asset.base64.find',
  ASSET_BASE64_EMPTY: 'error.order.asset.base64.empty',
  OPEN_REQUEST_EXISTS: 'error.order.customer.open.request.exists.error',
  OPEN_REQUEST_EXISTS_RETRIEVAL_FAILURE: 'error.order.customer.open.request.exists.retrieval.failure',
  MIGRATION_POSSIBILITY_ERROR: 'error.order.migration.possibility.error',
  MIGRATION_POSSIBILITY_RETRIEVAL_FAILURE: 'error.order.migration.possibility.retrieval.failure',
  ORDER_OTP_CHECK_FAILURE: 'error.order.otp.check.failure',
  ORDER_MIGRATION_NOT_FOUND: 'error.migration.order.not.found',
  PREPAY_BALANCE_NOT_FOUND: 'error.prepay.balance.not.found',
  USER_BIRTHDAY_IS_EMPTY: 'error.order.user.birthday.empty',
  NOT_ALLOWED_AGE: 'error.order.user.not.allowed.age',
  /** The owner has no right to the personal account that the order names. */
  NOT_ACCOUNT_OWNER: 'error.order.not.personal.account.owner',
  /** The order was begun on another phone or by somebody else. */
  ONLY_FOR_CREATOR: 'error.order.retrieve.mytl.new.sale.available.only.for.creator',
  /** This phone has an unfinished eSIM order; the answer names it. */
  ESIM_ORDER_IN_PROGRESS: 'error.order.mytl.new.sale.esim.already.has.order.in.progress',
  PAYMENT_REQUEST_FAILED: 'error.order.retrieve.online.payment.request.failed',
  PAYMENT_NOT_FOUND: 'error.order.online.payment.not.found',
  ID_CARD_NOT_FOUND: 'error.order.id.card.not.found',
  FINANCE_BLOCKING_SERVICE_EXIST: 'error.order.finance.blocking.service.exist',
} as const;
export type OrderErrorKey = (typeof OrderErrorKey)[keyof typeof OrderErrorKey];
