/*
 * Serves the assistant's questions and both halves of rating the app: a GET tells whether the app
 * may ask for a rating, and a PATCH stores what he answered. The two share a path and a profile
 * and meet in owner.appOpinions, so what the PATCH appends decides what the next GET says.
 */
import { questionsFor } from '../content/questions.ts';
import { jsonPatch, operation, Refusal } from '../operation.ts';
import type { Subscriber } from '../state/subscriber.ts';

const customer = '/customer/api/customerManagement/v3/customer/:id';
const profile = 'MYTL-APP-RATING';

/** The assistant's questions, and what the app reports about him. */
export const assistantOperations = [
  operation({
    method: 'GET',
    path: '/entity/api/functions/MYTL-FAQ',
    profile: 'MYTL-FAQ',
    caller: 'subscriber',
    answer: ({ language, address }) => ({ questions: questionsFor(language, address) }),
  }),
  operation({
    method: 'GET',
    path: customer,
    profile,
    caller: 'subscriber',
    answer: ({ owner }) => {
      // A DISLIKE doesn't end the asking; only a stored LIKE or NEVERASK does.
      const mayBeAsked = !owner.appOpinions.some(({ name }) => name === 'LIKE' || name === 'NEVERASK');
      return [{ characteristic: [{ name: 'shouldBeShown', value: String(mayBeAsked) }] }];
    },
  }),
  operation({
    method: 'PATCH',
    path: customer,
    profile,
    caller: 'subscriber',
    contentType: jsonPatch,
    body: [
      {
        op: /^replace$/,
        path: /^\/characteristic\/-$/,
        value: { name: /^MYTL-APP-RATING:(LIKE|DISLIKE|NEVERASK|DESCRIPTION)$/, value: 'text' },
      },
    ],
    answer: ({ owner, body }) => {
      const opinions = body.map(({ value }) => ({ name: value.name.split(':')[1], value: value.value }));
      // DESCRIPTION holds free text, so it is exempt; the other names must carry a time, such as
      // 2024-05-01T10:00:00+02:00.
      const isTimed = opinions.every(({ name, value }) => name === 'DESCRIPTION' || moment.test(value));
      // DISLIKE and DESCRIPTION must come together: either one alone gives true === false and is
      // refused, while a lone LIKE gives false === false and passes.
      const isReasoned = hasAny(opinions, 'DISLIKE') === hasAny(opinions, 'DESCRIPTION');
      if (!isTimed || !isReasoned)
        throw new Refusal(400, 'error.validation', 'A time or a reason is missing');
      owner.appOpinions.push(...opinions);
      return {};
    },
  }),
];

const moment = /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d(Z|[+-]\d\d:\d\d)$/;

const hasAny = (opinions: Subscriber['appOpinions'], wanted: string) =>
  opinions.some(({ name }) => name === wanted);
