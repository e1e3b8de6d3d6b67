/*
 * Describes the operations that take the app's statistics and events, and two that answer
 * questions about events. The handlers for incoming reports ignore the call and return an empty
 * record, so the described body is all that is asked of a report. The list of events is fixed,
 * while the status of an event is looked up in the operator's state.
 */
import { operation, Refusal } from '../operation.ts';
import { channel, interaction, interactionDate, offerResponse } from './offers.ts';

/**
 * The const assertion keeps the literal kinds text and any. With plain strings, the types derived
 * from the shape would no longer fit.
 */
const pair = { name: 'text', value: 'any' } as const;

/** Statistics that the app sends. They are checked, but not stored. */
export const statisticOperations = [
  operation({
    method: 'POST',
    path: interaction,
    profile: 'MYTL-STATISTICS',
    caller: 'anyone',
    body: {
      interactionDate,
      channel,
      items: [
        {
          operationDate: 'text',
          'pageId?': 'text',
          'operationId?': 'text',
          'serviceCode?': 'text',
          'status?': 'text',
          'imei?': 'text',
          'uuid?': 'text',
        },
      ],
    },
    // The fields of an item whose names end in a question mark may be missing, but a field that is
    // not named in the shape counts as a breach.
    answer: () => ({}),
  }),
  operation({
    method: 'POST',
    path: interaction,
    profile: 'RTM-PUSH',
    caller: 'subscriber',
    body: offerResponse,
    // The answer to an offer is only acknowledged under this profile. The gift of a top-up is
    // refused by another operation, with the same address and body but the profile RTM.
    answer: () => ({}),
  }),
  operation({
    method: 'POST',
    path: '/dynamiclinks/api/dynamicLinksEventManagement/v1/event',
    caller: 'anyone',
    body: {
      '@type': /^DynamicLinksEvent$/,
      eventId: 'text',
      eventType: /^DynamicLinksEventCreateNotification$/,
      timeOccurred: 'text',
      relatedParty: { id: 'text', '@referredType': /^MSISDN$/ },
      reportingSystem: { id: /^ZuZududuriApp$/, name: /^ZuZududuriApp-/ },
      analyticCharacteristic: [pair],
      event: [/^FOLLOW_LINK$/],
    },
    answer: () => ({}),
  }),
  operation({
    method: 'GET',
    path: '/entity/api/functions/MYTL-EVENTS',
    profile: 'MYTL-EVENTS',
    caller: 'owner',
    // Each owner gets the same two events, whatever the state of the account.
    answer: () => ({
      events: [
        { eventCode: 'R_topup_open', eventName: 'TopUpOpened', eventTitle: '' },
        { eventCode: 'offer_exist', eventName: 'OfferShown', eventTitle: 'offer' },
      ],
    }),
  }),
  operation({
    method: 'POST',
    path: '/event-streaming-campaing/tmf-api/event-streaming-campaing/api/v1/events',
    caller: 'anyone',
    body: {
      requestId: 'text',
      eventCode: 'text',
      eventName: 'text',
      channel: /^MyTL$/,
      timestamp: 'text',
      payload: [pair],
    },
    answer: () => ({}),
  }),
  operation({
    method: 'GET',
    path: '/entity/api/functions/MYTL-EVENT-STATUS',
    profile: 'MYTL-EVENT-STATUS',
    caller: 'subscriber',
    query: { eventId: 'text' },
    // An event without a status is answered with 404, so the app can tell an unknown id from a
    // known event.
    answer: ({ operator, query }) => {
      const status = operator.events.status(query.eventId);
      if (!status) throw new Refusal(404, 'error.event.not.found');
      return { status };
    },
  }),
];
