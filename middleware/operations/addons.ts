/*
 * Lists the add-ons that a subscriber can get and takes orders to switch them on or off. Both
 * operations use the same test of what is offered and the same pricing, so the list and the orders
 * agree. An order to switch on must also pass the checks for exclusions and money; the change
 * itself is a function handed to `accept`. The other functions turn one add-on and the
 * subscriber's state into an item of the list, including the special codes that an order later
 * strips.
 */
import { addonCategories, addonOf, addons, type Addon } from '../content/addons.ts';
import { templateIdOf } from '../content/templates.ts';
import { operation, Refusal } from '../operation.ts';
import { bonusProgramme } from '../state/bonuses.ts';
import { canPay, priceOf, switchOff, switchOn } from '../state/orders.ts';
import type { ActiveAddon, Subscriber } from '../state/subscriber.ts';
import { accept, orderedNumber, orders } from './orders.ts';
import type { Language } from '../tables/text.ts';

/** Endings of codes that order an add-on anew, or after a suspension. The first has a zero, not an "O". */
const anew = 'MIRR0R';
/**
 * Whatever ending is added to a code here must also be removed when the order arrives, or the
 * add-on is not found.
 */
const again = 'RESUME';

/** Everything about add-ons. */
export const addonOperations = [
  operation({
    method: 'GET',
    path: '/qualification/api/productOfferingQualificationManagement/v1/productOfferingQualification/self',
    profile: 'SERVICES',
    caller: 'subscriber',
    headers: { channel: /^ZUZUDUDURI$/, schema: /^(PRP|POP)$/, 'marketing-category?': 'text' },
    // Prices come from the journey, so one test can change them without touching another that has
    // its own journey.
    answer: ({ subscriber, language, address, journey }) => ({
      characteristic: [{ name: 'roaming', value: String(isRoaming(subscriber)) }],
      relatedParty: [{ id: `380${subscriber.number}` }],
      productOfferingQualificationItem: addons
        .filter((addon) => isOffered(addon, subscriber))
        .map((addon) =>
          item(addon, subscriber, priceOf(addon, subscriber, journey.prices), language, address),
        ),
    }),
  }),
  operation({
    method: 'POST',
    path: orders,
    profile: 'CHANGE-SERVICE',
    caller: 'subscriber',
    body: {
      serviceSpecification: { id: /^CHANGE-SERVICE$/ },
      state: /^(active|terminated)$/,
      relatedParty: orderedNumber,
      serviceCharacteristic: [{ name: /^serviceCode$/, value: 'text' }],
    },
    answer: (call) => {
      const { subscriber, body, journey } = call;
      // Both endings lead to the plain code: `ABCMIRR0R` and `ABCRESUME` become `ABC`. The `$`
      // leaves the same letters alone elsewhere in a code.
      const code = body.serviceCharacteristic[0].value.replace(new RegExp(`(${anew}|${again})$`), '');
      // `null` means that the programme is not joined, while 0 is a joined one with nothing
      // collected, so a test for a falsy value would mix them up.
      if (code === bonusProgramme && subscriber.bonuses === null) {
        const id = body.relatedParty[0].id;
        return accept(call, { code, id, carryOut: () => void (subscriber.bonuses = 0), isQuick: true });
      }
      const addon = addonOf(code);
      // The contract admits any text as a code, so unknown add-ons are refused here together with
      // those not offered to this subscriber.
      if (!addon || !isOffered(addon, subscriber)) {
        throw new Refusal(400, 'error.activation.product.not.available');
      }
      const isSwitchedOn = body.state === 'active';
      const price = priceOf(addon, subscriber, journey.prices);
      // Exclusions and money matter only for switching on; switching off skips both.
      if (isSwitchedOn) check(addon, subscriber, price);
      return accept(call, {
        code,
        id: body.relatedParty[0].id,
        // The price was worked out when the order came in, so a later change of the journey's
        // prices does not affect it.
        carryOut: () => (isSwitchedOn ? switchOn(subscriber, addon, price) : switchOff(subscriber, code)),
        isQuick: true,
      });
    },
  }),
];

function check(addon: Addon, subscriber: Subscriber, price: number): void {
  // Exclusions come first: an add-on that is both excluded and too expensive is refused as
  // excluded.
  if (activeExclusions(addon, subscriber).length) throw new Refusal(400, 'error.activation.product.excluded');
  if (!canPay(subscriber, price, addon.isFromExtraMoney)) {
    throw new Refusal(400, 'error.activation.balance.insufficient');
  }
}

function isOffered(addon: Addon, { schema, isRegistered, package: ofPlan }: Subscriber): boolean {
  // An add-on without `for` suits both schemas.
  if (addon.for && addon.for !== schema) return false;
  if (addon.isForUnregistered && isRegistered) return false;
  // Add-ons that renew the package are offered only while the plan's package is active; others do
  // not depend on it.
  return !addon.renewsPackage || ofPlan === 'active';
}

/** Whether the number can be used abroad. Prepaid ones always can. */
function isRoaming({ schema, addons: active }: Subscriber): boolean {
  // The lookup may find nothing for an active code, and such an add-on then opens no roaming.
  return schema === 'PRP' || active.some(({ code }) => addonOf(code)?.opensRoaming);
}

function activeExclusions({ excludes = [] }: Addon, subscriber: Subscriber): Addon[] {
  // Only the list of the add-on in question counts. If A excludes B but B does not name A, B can
  // still be ordered while A is active, so a mutual exclusion has to be written on both.
  const active = new Set(subscriber.addons.map(({ code }) => code));
  return addons.filter(({ code }) => excludes.includes(code) && active.has(code));
}

/**
 * Items of these categories get the operation type, as do add-ons for unregistered numbers.
 */
const flows = ['OPERATIONSsim', 'MONEY'];

function item(addon: Addon, subscriber: Subscriber, price: number, language: Language, address: string) {
  const { code, category } = addon;
  const active = subscriber.addons.find((ordered) => ordered.code === code);
  const isFlow = flows.includes(category) || addon.isForUnregistered;
  const cost = (priceType: string, value: number, period: string) => ({
    priceType,
    price: { taxIncludedAmount: { unit: 'UAH', value }, recurreingChargePeriod: period },
  });
  // This address has no ending yet; the light and the dark picture go out in one string, parted by
  // a comma.
  const picture = `${address}/pictures/${addon.icon}`;
  // Being active wins over the category, so an active `CONTENT` add-on is reported as `active`.
  // Both prices are always present: a monthly add-on for 50 has 50 once without a period and 50
  // per `MONTH`, any other has 50 `ONCE` and a recurrent 0.
  return {
    '@type': isFlow
      ? 'ServiceOperationProductOfferingQualificationItem'
      : 'ServiceProductOfferingQualificationItem',
    qualificationItemResult: active ? 'active' : category === 'CONTENT' ? 'content' : 'qualified',
    product: {
      id: code,
      name: addon.name[language],
      description: addon.about[language],
      href: '',
      hrefText: addon.button?.[language] ?? '',
      exclusions: activeExclusions(addon, subscriber).map(({ name }) => ({ name: name[language] })),
      inclusions: inclusions(addon, subscriber, language),
      parent: {
        id: category,
        name: addonCategories[category][language],
        priority: Object.keys(addonCategories).indexOf(category) + 1,
        imageUrl: `${picture}.light.svg,${picture}.dark.svg`,
      },
      productPrice: [
        cost('one-time', price, addon.monthly ? '' : 'ONCE'),
        cost('recurrent', addon.monthly ? price : 0, addon.monthly ? 'MONTH' : ''),
      ],
      productCharacteristics: characteristics(addon, active),
      ...(active?.isSuspended && { ultra: suspension(addon, subscriber, active, price, language) }),
      channel: [
        {
          characteristics: [
            { name: 'templateHtml', value: '' },
            { name: 'templateId', value: templateIdOf(addon) },
          ],
        },
      ],
    },
  };
}

/** Tells that an add-on needs the package of the plan. */
function inclusions({ needsPackage }: Addon, { schema }: Subscriber, language: Language) {
  // For the schema `POP` the hint is left out even if the add-on needs a package.
  if (!needsPackage || schema === 'POP') return [];
  const name = language === 'ua' ? 'Пакет тарифу' : 'The package of your plan';
  return [{ id: 'MONTHLYPACKAGE', name, category: { id: 'MONTHLYPACKAGE', name } }];
}

function characteristics(addon: Addon, active: ActiveAddon | undefined) {
  // Flags are turned into text before the filter below. `mirrorService` exists only for an active
  // add-on with an end date and carries the ending for ordering anew.
  const values: Record<string, string | undefined> = {
    priority: String(addons.indexOf(addon) + 1),
    isAllowedToActivate: String(!active),
    isAllowedToDeactivate: String(!!active),
    isRecommended: String(!!addon.isRecommended),
    includeAMA: String(!!addon.isFromExtraMoney),
    serviceCounter: addon.gives && addon.code,
    dateTo: active?.until,
    cycleEndDate: active?.nextPayment,
    mirrorService: active?.until && addon.code + anew,
    appLink: addon.app && `https://apps.tarnello.example/${addon.app}`,
  };
  // Missing and empty values are dropped, but the text `false` is not empty, so negative flags are
  // still sent.
  return Object.entries(values).flatMap(([name, value]) => (value ? { name, value } : []));
}

/** Why an add-on is suspended. With a price, money is missing; without one it can be switched on at once. */
function suspension(
  addon: Addon,
  subscriber: Subscriber,
  { nextPayment }: ActiveAddon,
  price: number,
  language: Language,
) {
  const ua = language === 'ua';
  // The code carries the ending for resuming, which the order operation strips to find the same
  // add-on. If the subscriber can pay, the spread of `false` adds nothing and the field `price` is
  // absent.
  return {
    code: addon.code + again,
    name: addon.name[language],
    description: ua
      ? `Послугу призупинено: на рахунку не вистачило ${price} грн.`
      : `The service is suspended: the balance was short of ${price} UAH.`,
    priority: addons.indexOf(addon) + 1,
    ...(!canPay(subscriber, price, addon.isFromExtraMoney) && { price }),
    dateFrom: nextPayment,
  };
}
