import { operation } from '../operation.ts';

/** Personal offers, and what the subscriber answered to them. */
export const offerOperations = [
  operation({
    method: 'GET',
    path: '/qualification/api/promotionQualificationManagement/v1/promotionQualification',
    profile: 'DUA',
    caller: 'subscriber',
    query: {
      'channel.id': /^ZUZUDUDURI-APP$/,
      'relatedParty.id': /^380\d{9}$/,
      'characteristic[REQUEST_TYPE]': /^WEBSITE_TL$/,
      'characteristic[SESSION_ID]': /^$/,
      'characteristic[CONTEXT_PARAM_2]': /^\d+(\.\d+){3}$/,
      'characteristic[CONTEXT_PARAM_3]': /^(login|CHILD)$/,
      'characteristic[CONTACT_POINT]': /^[0-9a-f-]{36}:\d+$/,
      'characteristic[CONTEXT_PARAM_1]': /^[A-Z]+$/,
    },
    answer: ({ query }) => ({
      id: `offers-${query['characteristic[CONTEXT_PARAM_1]'].toLowerCase()}`,
      promotionQualificationDateTime: new Date().toISOString(),
      promotionQualificationItem: [],
    }),
  }),
];
