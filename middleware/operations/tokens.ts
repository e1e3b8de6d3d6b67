/*
 * Issues and revokes the tokens with which the app calls the other operations. The grant type,
 * together with the profile for passwords, picks a function from a table. That function checks the
 * credentials and returns whom the token is for, or throws. Only then does tokenAnswer issue the
 * token and shape the reply. Grants that start from an existing token pass its session on, and the
 * revoking operations choose tokens by that session.
 */
import { operation, Refusal, type Call } from '../operation.ts';
import { international, ownNumbers, type Subscriber } from '../state/subscriber.ts';
import type { NewToken, Token } from '../state/tokens.ts';

interface Form {
  readonly username?: string;
  readonly password?: string;
  readonly refresh_token?: string;
}

type TokenCall = Call<{ readonly grant_type: string }, Form>;

/** The ways to ask for a token, and whom it is for. */
const grants: Record<string, (call: TokenCall) => NewToken> = {
  // A token for the app itself has neither subscriber nor owner, so tokenAnswer calls its user
  // anonymous.
  client_credentials: () => ({}),
  // What byRefresh finds is handed on as the new token's data, so the subscriber, owner and
  // session need not be sent again.
  refresh_token: ({ body, operator }) =>
    operator.tokens.byRefresh(body.refresh_token ?? '') ?? refuse('invalid_grant'),
  'password zuzududuri-login-otp': ({ body, operator }) => {
    // Here the username is the id of a code and not a phone number. The number comes from the code
    // when it is used. An unknown id is refused first, with a key of its own, so that it differs
    // from a wrong code.
    const { username = '', password = '' } = body;
    if (!operator.codes.isKnown(username)) refuse('error.otp.find');
    return signIn(
      operator.subscribers.find(operator.codes.use(username, password) ?? refuse('error.otp.validation')),
    );
  },
  'password zuzududuri-login-puk': ({ body, operator }) => {
    // The subscriber may be missing here. His PUK is then undefined and cannot equal the eight
    // digits, so an unknown number gets the same refusal as a wrong PUK.
    const subscriber = operator.subscribers.find(body.username ?? '');
    if (!/^\d{8}$/.test(body.password ?? '')) refuse('error.input.puk.validation');
    if (subscriber?.puk !== body.password) refuse('error.uaa.zuzududuri.invalid.puk');
    return signIn(subscriber);
  },
  'password zuzududuri-related-party': anotherNumber,
  'password zuzududuri-personal-account': anotherNumber,
  'password zuzududuri-widget': (call) => ({ ...ownNumber(call), isWidget: true }),
  'password zuzududuri': ownNumber,
};

export const tokenOperations = [
  operation({
    method: 'POST',
    path: '/uaa/oauth/token',
    caller: 'app',
    contentType: 'application/x-www-form-urlencoded',
    query: { grant_type: /^(client_credentials|password|refresh_token)$/, Profile: /^ZUZUDUDURI$/ },
    body: { 'username?': 'text', 'password?': 'text', 'refresh_token?': 'text' },
    // A password grant for the profile zuzududuri-widget is looked up as password
    // zuzududuri-widget. The other grant types are looked up by their name alone. A profile
    // without an entry is refused as an unsupported grant type.
    answer: (call) => {
      const kind = call.query.grant_type === 'password' ? `password ${call.profile}` : call.query.grant_type;
      const grant = grants[kind] ?? refuse('unsupported_grant_type');
      return tokenAnswer(call, grant(call));
    },
  }),
  operation({
    method: 'POST',
    path: '/token/revoke/',
    caller: 'owner',
    // The whole session ends, which takes in the tokens for other numbers that carry the same
    // session.
    answer: ({ operator, token }) => operator.tokens.revoke(({ session }) => session === token?.session),
  }),
  operation({
    method: 'POST',
    path: '/token/revoke/others',
    caller: 'owner',
    // Tokens of other owners are left alone. Of this owner's tokens, those of the current session
    // survive, except widget tokens, which end in any session.
    answer: ({ operator, token, owner }) =>
      operator.tokens.revoke(
        (other) => other.owner === owner && (other.session !== token?.session || other.isWidget),
      ),
  }),
];

function tokenAnswer({ operator, journey }: Pick<Call, 'operator' | 'journey'>, given: NewToken) {
  const token = operator.tokens.issue(given);
  const { subscriber } = token;
  return {
    access_token: token.access,
    token_type: 'bearer',
    refresh_token: token.refresh,
    expires_in: journey.tokenLife,
    refresh_token_expires_in: journey.refreshLife,
    user_key: subscriber ? international(subscriber.number) : 'anonymous',
    data: subscriber ? { role: subscriber.role } : {},
  };
}

/**
 * The last step of the sign-ins by code and by PUK. The subscriber becomes the owner as well, and
 * no session is named, as there is no earlier token to take it from.
 */
function signIn(subscriber: Subscriber | undefined): NewToken {
  if (!subscriber) return refuse('error.otp.receiver.does.not.belong.to.tarnello');
  if (subscriber.barrings.some((barring) => barring.stopsSignIn)) {
    return refuse('error.uaa.zuzududuri.customer.has.barring');
  }
  return { subscriber, owner: subscriber };
}

/** A token for another number of the account. The owner's token is the password. */
function anotherNumber({ body, operator }: TokenCall): NewToken {
  // The new token keeps the owner and session of the token it was made from, and only the
  // subscriber changes.
  const { owner, session } = ownerToken(operator.tokens.byAccess(body.password ?? ''));
  const subscriber = operator.subscribers.find(body.username ?? '');
  if (!subscriber || !ownNumbers(owner).includes(subscriber.number)) {
    return refuse('error.uaa.my.tarnello.related.party.no.access.to.my.tarnello');
  }
  // The barrings of the chosen number count here, not those of the owner.
  if (subscriber.barrings.some((barring) => barring.stopsSignIn)) {
    return refuse('error.uaa.zuzududuri.customer.has.barring');
  }
  return { subscriber, owner, session };
}

/** A token for the owner's number. The password is his access token or, if that is old, his refresh token. */
function ownNumber({ body, operator }: TokenCall): NewToken {
  // The same text is tried as an access token first and as a refresh token second. Then the
  // username must be the owner's number in international form.
  const password = body.password ?? '';
  const { owner, session } = ownerToken(
    operator.tokens.byAccess(password) ?? operator.tokens.byRefresh(password),
  );
  if (international(owner.number) !== body.username) return refuse('invalid_grant');
  return { subscriber: owner, owner, session };
}

/**
 * Accepts only a token whose subscriber is the owner himself. The app's token has no owner, and a
 * token for another number has a different subscriber, so neither can be used to reach further
 * numbers.
 */
function ownerToken(token: Token | undefined): Token & { readonly owner: Subscriber } {
  if (!token?.owner || token.owner !== token.subscriber) return refuse('invalid_grant');
  return { ...token, owner: token.owner };
}

/**
 * The return type never lets this stand after ?? in an expression, and the compiler then knows
 * that the value before it is present.
 */
function refuse(key: string): never {
  throw new Refusal(400, key);
}
