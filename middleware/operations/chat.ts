/*
 * Tells the app whether the support chat is open and what is recorded about the subscriber's
 * conduct, hands out the survey, and stores the completed one with the subscriber. The reading
 * operations change nothing; only the POST writes, to chatSurveys.
 */
import { chatSurvey } from '../content/chat-survey.ts';
import { operation } from '../operation.ts';
import { channel, interaction, interactionDate } from './offers.ts';

const accept = { accept: /^application\/json$/ };

/** Whether somebody may use the support chat, and the survey after it. The chat has another protocol. */
export const chatOperations = [
  operation({
    method: 'GET',
    path: '/entity/api/functions/TECH-SCREEN',
    profile: 'TECH-SCREEN',
    caller: 'subscriber',
    headers: accept,
    // The double negation makes a missing flag a real false, so the field is present in the answer
    // either way.
    answer: ({ journey }) => ({ techScreenActive: !!journey.isChatClosed }),
  }),
  operation({
    method: 'GET',
    path: '/customer/api/customerManagement/v3/customer/self',
    profile: 'HOOLIGAN',
    caller: 'subscriber',
    headers: accept,
    // The value is text, not a boolean, and a subscriber without an entry counts as 'false'.
    answer: ({ subscriber }) => [
      { characteristic: [{ name: 'hooliganCheck', value: subscriber.hooliganCheck ?? 'false' }] },
    ],
  }),
  operation({
    method: 'GET',
    path: '/entity/api/functions/CHAT-SURVEY',
    profile: 'CHAT-SURVEY',
    caller: 'subscriber',
    headers: accept,
    answer: ({ language }) => chatSurvey(language),
  }),
  operation({
    method: 'POST',
    path: interaction,
    profile: 'SEND-CHAT-SURVEY',
    caller: 'subscriber',
    headers: accept,
    body: {
      channel,
      interactionDate,
      items: [
        {
          chatId: /\S/,
          startDate: /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{3}Z$/,
          loginOperator: 'text',
          questionId: /\S/,
          question: /\S/,
          answerId: /\S/,
          answer: /\S/,
        },
      ],
    },
    answer: ({ subscriber, body }) => {
      // The list is created with the first survey. Each request adds one array of question and
      // answer joined by a space; the ids, times and operator are not kept.
      (subscriber.chatSurveys ??= []).push(body.items.map(({ question, answer }) => `${question} ${answer}`));
      return { id: 'survey' };
    },
  }),
];
