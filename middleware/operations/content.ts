/*
 * Delivers the app's settings, links and stories. Settings and links start from the common content
 * and are then overlaid with the values of the journey, so a journey can change single entries;
 * stories depend on the subscriber instead.
 */
import { settings } from '../content/settings.ts';
import { storiesFor } from '../content/stories.ts';
import { wordings } from '../content/wordings.ts';
import { operation, Refusal } from '../operation.ts';

const groups = { groups: /^MYTL-APP$/ };

export const contentOperations = [
  operation({
    method: 'GET',
    path: '/entity/api/functions/MYTL-SETTINGS',
    profile: 'MYTL-SETTINGS',
    caller: 'anyone',
    query: groups,
    // The journey's entries win over the common ones, and null removes an entry: a common value of
    // '1' with null in the journey leaves the key out of the answer altogether.
    answer: ({ journey }) => ({
      settings: Object.entries({ ...settings, ...journey.settings })
        .filter(([, value]) => value !== null)
        .map(([key, value]) => ({ key, value })),
    }),
  }),
  operation({
    method: 'GET',
    path: '/entity/api/functions/MYTL-LINKS',
    profile: 'MYTL-LINKS',
    caller: 'anyone',
    query: groups,
    answer: ({ journey, language, origin }) => {
      // this wording holds the address of the operator's page for payments, which is on this server too
      const migrationPrpToPopTopUpUrl40PersonalAccount = { name: '', link: `${origin}/provider/account` };
      // The order matters: later entries replace earlier ones, so the journey can override even
      // the payment link.
      const all = {
        ...wordings(language),
        migrationPrpToPopTopUpUrl40PersonalAccount,
        ...journey.wordings,
      };
      return { links: Object.entries(all).map(([key, wording]) => ({ key, ...wording })) };
    },
  }),
  operation({
    method: 'GET',
    path: '/entity/api/functions/MYTL-STORIES',
    caller: 'subscriber',
    query: { paymentMethod: /^(PRP|POP)$/, marketingCategory: 'text' },
    headers: { accept: /^application\/json$/ },
    answer: ({ subscriber, query, language, address }) => {
      // The app has to name the schema and category that are stored for the subscriber; a mismatch
      // is refused, not corrected.
      if (query.paymentMethod !== subscriber.schema || query.marketingCategory !== subscriber.category.key) {
        throw new Refusal(400, 'error.marketing.category.wrong');
      }
      return { stories: storiesFor(subscriber.schema, language, address) };
    },
  }),
];
