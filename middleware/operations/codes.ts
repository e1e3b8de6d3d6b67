/*
 * Sends one-time codes, for signing in to the app and for other purposes. Each operation applies
 * its own rule and then calls sendCode, which checks the receiver, sends the code and returns its
 * id. The answer doesn't contain the code itself.
 */
import { operation, Refusal, type Call } from '../operation.ts';

interface CodeRequest {
  readonly receiver: string;
  readonly typeKey: string;
}

const receiver = /^380\d{9}$|^\S+@\S+$/;

export const codeOperations = [
  operation({
    method: 'POST',
    path: '/otp/api/one-time-password/secured',
    caller: 'anyone',
    body: {
      receiver,
      receiverTypeKey: /^PHONE-NUMBER$/,
      typeKey: /^MYTL-LOGIN-(ANDROID|IOS)$/,
    },
    answer: (call) => {
      const subscriber = call.operator.subscribers.find(call.body.receiver);
      // An unknown number gets past this check, because there are no barrings to look at, and is
      // refused by sendCode.
      if (subscriber?.barrings.some((barring) => barring.stopsSignIn)) {
        throw new Refusal(400, 'error.otp.mytl.login.customer.has.barring');
      }
      return sendCode(call);
    },
  }),
  operation({
    method: 'POST',
    path: '/otp/api/one-time-password',
    caller: 'anyone',
    body: {
      receiver,
      receiverTypeKey: /^(PHONE-NUMBER|EMAIL)$/,
      typeKey: 'text',
      'langKey?': /^(uk|en)$/,
      'model?': { 'msisdn?': 'text' },
    },
    answer: (call) => {
      if (call.body.typeKey !== 'SIM-CHANGE-B2B') return sendCode(call);
      // these codes go to the owner's e-mail address, whatever receiver the app has named
      return sendCode({ ...call, body: { ...call.body, receiver: call.owner.email } });
    },
  }),
];

function sendCode({ body, operator }: Call<unknown, CodeRequest>) {
  // The @ alone tells an address from a number. Numbers have to belong to a subscriber, while
  // addresses are not looked up.
  const isMail = body.receiver.includes('@');
  if (!isMail && !operator.subscribers.find(body.receiver)) {
    throw new Refusal(400, 'error.otp.receiver.does.not.belong.to.tarnello');
  }
  const { id } = operator.codes.send(body.receiver, body.typeKey);
  return { id, receiver: body.receiver, typeKey: body.typeKey };
}
