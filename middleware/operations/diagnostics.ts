/*
 * Reports which barrings a number has, lets the subscriber block or unblock it, and orders his
 * monthly package. The report and the block order both start from openBarrings, so they judge by
 * the same list. Changes are not made in the answers themselves: they are handed to accept as a
 * carryOut function, after the checks have passed.
 */
import { settings } from '../content/settings.ts';
import { operation, Refusal, type Call } from '../operation.ts';
import { isLiftable, openBarrings, ownBlock } from '../state/barrings.ts';
import { bonusProgramme } from '../state/bonuses.ts';
import { canPay, ownPlan, pay, renewPackage } from '../state/orders.ts';
import { international } from '../state/subscriber.ts';
import { accept, orders } from './orders.ts';

/** With this word the middleware says that a payment lifts the block. */
const topUp = 'Пополнение';

/** What blocks a number, and the order of its monthly package. */
export const diagnosticsOperations = [
  operation({
    method: 'GET',
    path: '/customer/api/customerManagement/v3/customer/self',
    profile: 'PRODUCT-BASED-DATA',
    caller: 'subscriber',
    query: { paymentMethod: /^(PRP|POP)$/ },
    answer: ({ subscriber, language }) => {
      const barrings = openBarrings(subscriber);
      // Grace barrings that can't be lifted by an order get the additional operation; for the
      // others the key is missing, because spreading false adds nothing.
      const grace = barrings.filter(({ isGrace }) => isGrace);
      // Exactly one of canBlock and canUnblock below is true, since both come from this value.
      const isBlocked = barrings.some(({ code }) => code === ownBlock.code);
      // A bonus balance of 0 still means that he takes part in the programme; only null means that
      // he doesn't.
      return {
        id: international(subscriber.number),
        characteristics: {
          graceBarring: grace.length > 0,
          graceBarrings: grace.map(({ code, name, description, since }) => ({
            serviceCode: code,
            name: name[language],
            description: description[language],
            startDate: since,
            ...(!isLiftable(code) && { additionalOperation: topUp }),
          })),
          barrings: [
            {
              serviceCode: ownBlock.code,
              description: ownBlock.description[language],
              canBlock: !isBlocked,
              canUnblock: isBlocked,
            },
          ],
          bonusProgram: subscriber.bonuses !== null,
          bonusProgramAvailable: true,
          bonusService: { serviceCode: bonusProgramme, name: 'Tarnello Бонус' },
          limit: subscriber.creditLimit,
          tdlimBarring: false,
          paymentBarring: !!subscriber.isTopUpBarred,
        },
      };
    },
  }),
  operation({
    method: 'POST',
    path: orders,
    profile: 'CHANGE-BARRING-SERVICE',
    caller: 'subscriber',
    body: {
      serviceSpecification: { id: /^CHANGE-BARRING-SERVICE$/ },
      state: /^(active|terminated)$/,
      // the app may send the number in any of these forms
      relatedParty: [{ id: /^(380|0)?\d{9}$/, '@referredType': /^msisdn$/ }],
      serviceCharacteristic: [{ name: /^serviceCode$/, value: 'text' }],
    },
    answer: (call) => {
      const { subscriber, body } = call;
      const code = body.serviceCharacteristic[0].value;
      const isSet = openBarrings(subscriber).some((barring) => barring.code === code);
      const isBlocking = body.state === 'active';
      // Setting works only for the subscriber's own block and only while it isn't set, so a
      // repeated order is refused. Lifting works for each liftable code that is set at the moment.
      const isPossible = isBlocking ? code === ownBlock.code && !isSet : isLiftable(code) && isSet;
      if (!isPossible) throw new Refusal(400, 'error.activation.product.not.available');
      return accept(call, {
        code,
        id: international(body.relatedParty[0].id),
        carryOut: () => {
          // The list is read when the order is carried out, not when it is accepted, so barrings
          // added in between survive. Taking out the same code first keeps the own block from
          // appearing twice.
          const others = subscriber.barrings.filter((barring) => barring.code !== code);
          subscriber.barrings = isBlocking ? [...others, ownBlock] : others;
        },
        isQuick: true,
      });
    },
  }),
  operation({
    method: 'POST',
    path: '/qualification/api/productOfferingQualificationManagement/v1/productOfferingQualification',
    profile: 'SERVICE-PACKAGE',
    caller: 'subscriber',
    body: { id: /^ZUZUDUDURI-APP$/ },
    answer: orderPackage,
  }),
];

/** Orders the package. If there is still one in use, the new one begins before that has ended. */
function orderPackage(call: Pick<Call, 'subscriber' | 'owner' | 'operator' | 'journey'>) {
  const { subscriber, journey } = call;
  const { code, price } = ownPlan(subscriber, journey.prices);
  // The journey's value replaces the common one if it has the key, even with null.
  const { eOKNoManualActivation: setting } = { ...settings, ...journey.settings };
  // The setting is a list of plan codes separated by commas: 'A,B' stops the order for plan B. The
  // comparison is exact, so a space after the comma would make B go unnoticed. Without a setting
  // only the package's own state counts.
  if (subscriber.package === 'unavailable' || setting?.split(',').includes(code)) {
    return { state: 'ManualActivationIsNotPossible' };
  }
  // Like the case above, this is reported as a state in a normal answer, not thrown as a Refusal.
  if (!canPay(subscriber, price)) return { state: 'Negative' };
  const { id } = accept(call, {
    code: 'SERVICE-PACKAGE',
    id: international(subscriber.number),
    // The plan code and price are those read when the order was made, so a later change of plan
    // doesn't alter what is paid.
    carryOut: () => {
      pay(subscriber, code, price);
      renewPackage(subscriber);
    },
    isQuick: true,
  });
  return { id, state: 'Passed', productOfferingQualificationItem: [{ id: 'MONTHLYPACKAGE' }] };
}
