/*
 * Reads, stores and removes the avatars that an owner keeps, both their own and those for other
 * numbers. They lie in owner.pictures under path-like keys. An upload builds its key from the
 * owner and the optional childMsisdn, while reading and removing take the key from the query and
 * must pass it through ownKey.
 */
import { operation, Refusal } from '../operation.ts';
import { international, type Subscriber } from '../state/subscriber.ts';

const assets = '/asset/api/asset/mytl-app-avatar';
const key = /^subscribers\/380\d{9}(\/380\d{9})?\/avatar$/;

export const pictureOperations = [
  operation({
    method: 'GET',
    path: `${assets}/base64`,
    caller: 'owner',
    query: { key },
    answer: ({ owner, query }) => {
      const content = owner.pictures[ownKey(owner, query.key)];
      // An absent picture gives an empty object, not an error.
      return content ? { content } : {};
    },
  }),
  operation({
    method: 'POST',
    path: `${assets}/base64/upload`,
    caller: 'owner',
    query: {
      prefix: /^base64\/avatars$/,
      category: /^mytl-app-avatar$/,
      'childMsisdn?': /^380\d{9}$/,
    },
    body: { content: /\S/, fileName: /^avatar\.png$/, contentType: /^image\/png$/ },
    answer: ({ owner, query, body }) => {
      const { childMsisdn } = query;
      owner.pictures[pictureKey(owner, childMsisdn)] = body.content;
      return {};
    },
  }),
  operation({
    method: 'DELETE',
    path: assets,
    caller: 'owner',
    query: { category: /^mytl-app-avatar$/, key },
    answer: ({ owner, query }) => {
      owner.pictures[ownKey(owner, query.key)] = '';
    },
  }),
];

/**
 * Without a second number the spread adds nothing, so the key has no empty segment. The result
 * must keep the form that the key pattern accepts, or an uploaded picture could not be read.
 */
function pictureKey(owner: Subscriber, other?: string): string {
  return ['subscribers', international(owner.number), ...(other ? [other] : []), 'avatar'].join('/');
}

/** The key of a picture. Refuses those of other owners. */
function ownKey(owner: Subscriber, asked: string): string {
  // The closing slash ends the owner's segment, so a child's key, which has its number after it,
  // passes too.
  if (!asked.startsWith(`subscribers/${international(owner.number)}/`)) {
    throw new Refusal(403, 'error.accessDenied');
  }
  return asked;
}
