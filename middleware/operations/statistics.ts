import { operation } from '../operation.ts';

export const statisticOperations = [
  operation({
    method: 'POST',
    path: '/interaction/api/partyInteractionManagement/v1/partyInteraction',
    profile: 'MYTL-STATISTICS',
    caller: 'subscriber',
    body: {
      interactionDate: { startDateTime: 'text', endDateTime: 'text' },
      channel: [{ id: /^ZUZUDUDURI-APP$/ }],
      items: [
        {
          operationDate: 'text',
          pageId: 'text',
          operationId: 'text',
          'serviceCode?': 'text',
          'status?': 'text',
          'imei?': 'text',
          'uuid?': 'text',
        },
      ],
    },
    answer: () => undefined,
  }),
];
