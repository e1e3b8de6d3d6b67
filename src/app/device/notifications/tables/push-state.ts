/** What becomes of the push token; the last three are also the steps that the middleware takes. */
export const PushSubscriptionOp = {
  SUBSCRIBE: 'Subscribe',
  UNSUBSCRIBE: 'UnSubscribe',
  UPDATE: 'UpdInf',
  ADD: 'add',
  REMOVE: 'remove',
  REPLACE: 'replace',
} as const;
export type PushSubscriptionOp = (typeof PushSubscriptionOp)[keyof typeof PushSubscriptionOp];

/** How a marketing push was answered. */
export const PushOpenKind = {
  CLICK_ON_PUSH: 'CLICK_ON_PUSH',
  APP_OPEN_WITH_PUSH: 'APP_OPEN_WITH_PUSH',
} as const;
export type PushOpenKind = (typeof PushOpenKind)[keyof typeof PushOpenKind];

/** The faces of the page that asks for notifications. */
export const PushPermissionState = {
  PUSH_DEFAULT: 'PUSH_DEFAULT',
  PUSH_ACCEPT: 'PUSH_ACCEPT',
  PUSH_REJECT: 'PUSH_REJECT',
} as const;
export type PushPermissionState = (typeof PushPermissionState)[keyof typeof PushPermissionState];
