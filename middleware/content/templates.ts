/*
 * Answers a request for a product's texts by finding out which kind of product the id belongs to
 * and building its rows and descriptions in one language. templateOf tries plans, gifts, TV
 * tariffs and add-ons in turn and hands the match to its builder. The builders for plans, gifts
 * and ordinary add-ons collect Row objects in both languages, which rows() turns into numbered
 * rows with pictures, and Section objects, which description() turns into paragraphs. TV comes
 * ready-made from its own module. The constants between the functions are texts that these
 * builders share.
 */
import { addons, type Addon } from './addons.ts';
import { giftOfTemplate, type Gift } from './gifts.ts';
import { inAddress } from './pictures.ts';
import { televisionPage, televisionTariffTemplate } from './television.ts';
import { plans } from './plans.ts';
import { televisionAddon } from './television-tariffs.ts';
import type { Plan } from '../tables/plan.ts';
import type { Prices } from '../tables/prices.ts';
import type { Language, Text } from '../tables/text.ts';

/** What the operator writes about a product: rows with figures, and texts to unfold. */
interface Template {
  readonly templates: readonly { readonly type: string; readonly data: readonly object[] }[];
  readonly productDescription: readonly object[];
}

/**
 * One row before a language is chosen. rows() sends an empty string for a missing short or about,
 * but leaves value out altogether when there is no amount.
 */
interface Row {
  readonly icon: string;
  readonly title: Text;
  readonly short?: Text;
  readonly about?: Text;
  /**
   * A string keeps what a number would lose, such as the last zero of '1.50'. It can also be
   * 'Unlimited', which value() treats specially, or a placeholder such as '{{oneTime}}'.
   */
  readonly amount?: number | string;
  readonly unit?: Text;
}

/**
 * The number of the first add-on; the others follow in the order of the list. templateIdOf adds it
 * and templateOf subtracts it, so the two stay in step.
 */
const firstAddonTemplate = 5001;

/** The number under which the app asks for an add-on's template. */
export function templateIdOf(addon: Addon): string {
  // The third add-on has index 2 and gets '5003'. indexOf compares by identity, so the argument
  // must be the very object from addons: a copy gives -1 and thus '5000', which finds no add-on.
  // Inserting an add-on in the middle of the list shifts the numbers of those after it.
  return String(firstAddonTemplate + addons.indexOf(addon));
}

/**
 * Always answers with a template: an id that matches nothing gets empty lists instead of an error.
 * Only a TV tariff comes with a name, and only its card uses prices.
 */
export function templateOf(
  id: string,
  language: Language,
  address: string,
  prices: Prices,
): { name?: string; data: Template } {
  // The first match wins, so a plan's code hides a gift, TV tariff or add-on with the same id.
  const plan = plans.find(({ code }) => code === id);
  if (plan) return { data: planTemplate(plan, language) };
  const gift = giftOfTemplate(id);
  if (gift) return { data: giftTemplate(gift, language) };
  const tariff = televisionTariffTemplate(id, language, prices);
  if (tariff) return tariff;
  // Turns the number back into an index: '5003' gives 2. An id that isn't a number gives NaN, and
  // one out of range gives an index with no entry; in both cases addon is undefined.
  const addon = addons[Number(id) - firstAddonTemplate];
  // This one add-on gets a page with another structure, so it must be caught before addonTemplate.
  if (addon?.code === televisionAddon) return { data: televisionPage(language, address) };
  return { data: addon ? addonTemplate(addon, language) : { templates: [], productDescription: [] } };
}

const units = {
  gigabytes: { ua: 'ГБ', en: 'GB' },
  minutes: { ua: 'хв', en: 'min' },
  messages: { ua: 'SMS', en: 'SMS' },
  money: { ua: 'грн', en: 'UAH' },
  days: { ua: 'дн.', en: 'days' },
} as const;

function rows(list: readonly Row[], language: Language) {
  // Orders start at 1 here, while the TV templates count from 0. The amount is compared with
  // undefined and not tested for truth, so a row with 0 still shows its value.
  return list.map(({ icon, title, short, about, amount, unit }, order) => ({
    iconLight: inAddress(icon, 'light'),
    iconDark: inAddress(icon, 'dark'),
    title: title[language],
    shortTitle: short?.[language] ?? '',
    description: about?.[language] ?? '',
    ...(amount !== undefined && { value: value(amount, unit?.[language] ?? '') }),
    order: order + 1,
  }));
}

function value(amount: number | string, unit: string) {
  // 'Unlimited' goes out in lower case and drops its unit. Any other amount becomes a string, so 5
  // with 'GB' gives { amount: '5', unit: 'GB' }. The comparison is exact, capital letter included.
  return amount === 'Unlimited' ? { amount: 'unlimited', unit: '' } : { amount: String(amount), unit };
}

function planTemplate(plan: Plan, language: Language): Template {
  const { gigabytes, minutes, messages, roamingGigabytes } = plan;
  // What the package includes. The roaming row is left out when the plan has no roaming gigabytes
  // or has 0, and as rows() numbers the finished list, that leaves no gap.
  const monthly: Row[] = [
    {
      icon: 'wifi-high',
      title: { ua: 'Інтернет', en: 'Data' },
      short: { ua: 'Інтернет', en: 'Data' },
      amount: gigabytes,
      unit: units.gigabytes,
    },
    {
      icon: 'phone',
      title: { ua: 'Хвилини на інші мережі', en: 'Minutes to other networks' },
      short: { ua: 'Дзвінки', en: 'Calls' },
      amount: minutes,
      unit: units.minutes,
    },
    {
      icon: 'phone-call',
      title: { ua: 'Дзвінки на Tarnello', en: 'Calls within Tarnello' },
      short: { ua: 'На Tarnello', en: 'To Tarnello' },
      amount: 'Unlimited',
    },
    {
      icon: 'chat-text',
      title: { ua: 'SMS по Україні', en: 'Texts within Ukraine' },
      short: { ua: 'SMS', en: 'Texts' },
      amount: messages,
      unit: units.messages,
    },
    ...(roamingGigabytes
      ? [
          {
            icon: 'airplane-tilt',
            title: { ua: 'Інтернет у роумінгу', en: 'Data while roaming' },
            amount: roamingGigabytes,
            unit: units.gigabytes,
          },
        ]
      : []),
  ];
  // Prices without the package. They are the same for each plan and are shown for prepaid ones
  // only.
  const daily: Row[] = [
    {
      icon: 'wifi-high',
      title: { ua: '500 МБ на добу', en: '500 MB a day' },
      amount: 12,
      unit: units.money,
    },
    {
      icon: 'phone',
      title: { ua: 'Хвилина на всі мережі', en: 'A minute to any network' },
      amount: '1.50',
      unit: units.money,
    },
    { icon: 'chat-text', title: { ua: 'SMS', en: 'A text' }, amount: '1.50', unit: units.money },
  ];
  // Decides three things below: whether the daily rows are sent, whether the texts about them are,
  // and whether the first section is about renewal or about a bill.
  const isPrepaid = plan.schema === 'PRP';
  // A prepaid plan gets two templates and three descriptions, another plan one template and two
  // descriptions. The first section is dailyRenewal for a prepaid plan that recurs by 'DAY',
  // renewal for other prepaid ones and billing for the rest. The last description is written out
  // by hand because its items are rows with pictures, which description() doesn't make.
  return {
    templates: [
      { type: 'MONTHLY_TARIFF_PLAN', data: rows(monthly, language) },
      ...(isPrepaid ? [{ type: 'DAILY_TARIFF_PLAN', data: rows(daily, language) }] : []),
    ],
    productDescription: [
      description(
        'MONTHLY_TARIFF_PLAN',
        { ua: 'Докладно про тариф', en: 'More about the tariff' },
        language,
        [
          isPrepaid ? (plan.recurring.unit === 'DAY' ? dailyRenewal : renewal) : billing,
          beyondPackage,
          abroad,
        ],
      ),
      ...(isPrepaid
        ? [
            description('DAILY_TARIFF_PLAN', { ua: 'Без пакета', en: 'Without the package' }, language, [
              perDay,
              abroad,
            ]),
          ]
        : []),
      {
        applicableFor: ['SERVICE'],
        title: language === 'ua' ? 'Разом із тарифом' : 'Along with the tariff',
        items: rows(alongWithPlan, language),
      },
    ],
  };
}

/**
 * A heading with one paragraph, in both languages until description() picks one.
 */
interface Section {
  readonly title: Text;
  readonly text: Text;
}

/**
 * `kind` goes out as applicableFor and repeats the type of the template that the texts belong to,
 * so the two strings must match. Each section becomes an item with a single paragraph, whose own
 * title stays empty because the item has one already.
 */
function description(kind: string, title: Text, language: Language, sections: readonly Section[]) {
  return {
    applicableFor: [kind],
    title: title[language],
    items: sections.map((section) => ({
      title: section.title[language],
      paragraphs: [{ title: '', content: section.text[language] }],
    })),
  };
}

const renewal: Section = {
  title: { ua: 'Як поновлюється пакет', en: 'How the package renews' },
  text: {
    ua: 'Кожні 4 тижні ми списуємо вартість тарифу, і хвилини, гігабайти та SMS знову повні. Якщо грошей замало, пакет чекає на поповнення.',
    en: 'Every 4 weeks we charge the price of the tariff, and your minutes, data and texts are full again. If there isn’t enough money, the package waits for a top-up.',
  },
};
/**
 * Borrows its title from renewal, so it has to be declared after it: reading a const before its
 * declaration has run throws an error.
 */
const dailyRenewal: Section = {
  title: renewal.title,
  text: {
    ua: 'Щодня ми списуємо вартість тарифу, і хвилини, гігабайти та SMS знову повні. Якщо грошей замало, пакет чекає на поповнення.',
    en: 'Every day we charge the price of the tariff, and your minutes, data and texts are full again. If there isn’t enough money, the package waits for a top-up.',
  },
};
const billing: Section = {
  title: { ua: 'Як ви платите', en: 'How you pay' },
  text: {
    ua: 'Рахунок за місяць надходить першого числа. Оплатити його треба до двадцятого.',
    en: 'The bill for a month comes on the first day of the next one. Please pay it by the 20th.',
  },
};
/**
 * Used for prepaid and postpaid plans alike, so the text has to hold for both.
 */
const beyondPackage: Section = {
  title: { ua: 'Коли пакет закінчився', en: 'When the package runs out' },
  text: {
    ua: 'Інтернет працює далі на швидкості до 128 кбіт/с, хвилина на інші мережі коштує 1,50 грн.',
    en: 'The internet goes on at up to 128 kbit/s; a minute to other networks costs 1.50 UAH.',
  },
};
/**
 * Appears twice for a prepaid plan, under the package and under the terms without it.
 */
const abroad: Section = {
  title: { ua: 'За кордоном', en: 'Abroad' },
  text: {
    ua: 'Діють тарифи роумінгу країни, де ви перебуваєте. Перед поїздкою підключіть пакет роумінгу.',
    en: 'The roaming rates of the country that you are in apply. Activate a roaming package before you go.',
  },
};
const perDay: Section = {
  title: { ua: 'За що ви платите', en: 'What you pay for' },
  text: {
    ua: 'Поки пакет не поновлено, ви платите лише за дні, коли користуєтеся зв’язком.',
    en: 'Until the package is renewed, you pay only for the days on which you use your phone.',
  },
};

/**
 * The first row has an amount without a unit, which 'Unlimited' doesn't need. The second has no
 * amount, so it goes out without a value.
 */
const alongWithPlan: readonly Row[] = [
  {
    icon: 'chats-circle',
    title: { ua: 'Месенджери', en: 'Messengers' },
    about: { ua: 'Не витрачають гігабайти тарифу.', en: 'Don’t use up the data of your tariff.' },
    amount: 'Unlimited',
  },
  {
    icon: 'phone-incoming',
    title: { ua: 'Пропущені дзвінки', en: 'Missed calls' },
    about: { ua: 'SMS про тих, хто телефонував.', en: 'A text about those who called.' },
  },
];

/** Whether the add-on is done once, such as another SIM card, and cannot be switched off later. */
function isDeed({ category, monthly, isForUnregistered, renewsPackage }: Addon): boolean {
  // The first two marks are enough by themselves. The category counts only without a monthly
  // price: a 'MONEY' add-on that is paid monthly isn't a deed, so addonTemplate still says how it
  // ends.
  return (
    !!isForUnregistered || !!renewsPackage || (['MONEY', 'OPERATIONSsim'].includes(category) && !monthly)
  );
}

function addonTemplate(addon: Addon, language: Language): Template {
  const { about, days, gives, category, price, monthly } = addon;
  // The unit for each kind of giving. SHAPING has none, so its amount goes out with an empty unit.
  const giving = {
    INTERNET: units.gigabytes,
    SHAPING: undefined,
    MINUTE: units.minutes,
    'SMS/MMS': units.messages,
  };
  // Rows appear only for what the add-on has. The activation row depends on price or monthly, so
  // an add-on with a monthly price alone has it too. Both amounts are placeholders that this code
  // passes on unfilled: the real sums aren't written here, even though price and monthly are at
  // hand.
  const list: Row[] = [
    { icon: addon.icon, title: about },
    ...(gives
      ? [
          {
            icon: 'gift',
            title: { ua: 'Ви отримуєте', en: 'You get' },
            amount: gives.amount,
            unit: giving[gives.kind],
          },
        ]
      : []),
    ...(days
      ? [{ icon: 'calendar-blank', title: { ua: 'Діє', en: 'Lasts' }, amount: days, unit: units.days }]
      : []),
    // the first week of films and books is free, so there is no price for the start
    ...((price || monthly) && category !== 'CONTENT'
      ? [
          {
            icon: 'coins',
            title: { ua: 'Вартість підключення', en: 'Price to activate' },
            amount: '{{oneTime}}',
            unit: units.money,
          },
        ]
      : []),
    ...(monthly
      ? [
          {
            icon: 'arrows-clockwise',
            title: { ua: 'Далі щомісяця', en: 'Then every month' },
            amount: '{{recurrent}}',
            unit: units.money,
          },
        ]
      : []),
  ];
  // An add-on with a number of days runs out by itself; one without has to be switched off by its
  // user.
  const end = days ? endsByItself : switchedOff;
  // A deed gets no section about its end. The last section is there in either case, so the list is
  // never empty: a deed without a monthly price has help alone, and a monthly add-on without days
  // has switchedOff and lackOfMoney.
  const sections = [...(isDeed(addon) ? [] : [end]), monthly ? lackOfMoney : help];
  // For 'CONTENT' the free week goes out as a second template, which makes up for the activation
  // row left out above.
  return {
    templates: [
      { type: 'SERVICE', data: rows(list, language) },
      ...(category === 'CONTENT' ? [{ type: 'GIFT', data: rows(firstWeek, language) }] : []),
    ],
    productDescription: [description('SERVICE', { ua: 'Умови', en: 'Conditions' }, language, sections)],
  };
}

function giftTemplate({ icon, name }: Gift, language: Language): Template {
  // The price is a placeholder as for add-ons, but its unit is bonuses instead of money, so
  // units.money must not be used here.
  const list: Row[] = [
    { icon, title: name },
    {
      icon: 'gift',
      title: { ua: 'Вартість', en: 'Price' },
      amount: '{{oneTime}}',
      unit: { ua: 'бонусів', en: 'bonuses' },
    },
  ];
  // The type 'GIFT' stands in both places, so that the conditions belong to the rows above them.
  return {
    templates: [{ type: 'GIFT', data: rows(list, language) }],
    productDescription: [description('GIFT', { ua: 'Умови', en: 'Conditions' }, language, [arrival])],
  };
}

const arrival: Section = {
  title: { ua: 'Коли надійде подарунок', en: 'When the gift arrives' },
  text: {
    ua: 'Зазвичай за кілька хвилин. Про це скаже SMS.',
    en: 'Usually within a few minutes. A text will tell you.',
  },
};

/**
 * Has a text but no amount, so rows() sends it without a value.
 */
const firstWeek: readonly Row[] = [
  {
    icon: 'gift',
    title: { ua: 'Перший тиждень', en: 'The first week' },
    about: { ua: 'Безкоштовно, гроші спишемо лише після нього.', en: 'Free; we charge you only after it.' },
  },
];
/**
 * Chosen when an add-on has days, whatever it costs.
 */
const endsByItself: Section = {
  title: { ua: 'Коли термін мине', en: 'When the time is up' },
  text: {
    ua: 'Послуга відключиться сама, і більше ми нічого не спишемо. Підключити її знову можна будь-коли.',
    en: 'The add-on ends by itself and we charge nothing more. You can activate it again at any time.',
  },
};
const switchedOff: Section = {
  title: { ua: 'Як відключити', en: 'How to deactivate it' },
  text: {
    ua: 'Відкрийте цю сторінку й натисніть «Відключити». Послуга перестане діяти одразу.',
    en: 'Open this page and tap “Deactivate”. The add-on stops at once.',
  },
};
/**
 * Takes the place of help when there is a monthly price, as only then can a later charge fail.
 */
const lackOfMoney: Section = {
  title: { ua: 'Якщо на рахунку замало грошей', en: 'If your balance is too low' },
  text: {
    ua: 'Ми призупинимо послугу. Поповніть рахунок, і вона запрацює знову.',
    en: 'We suspend the add-on. Top up, and it works again.',
  },
};
const help: Section = {
  title: { ua: 'Є питання?', en: 'Any questions?' },
  text: { ua: 'Зателефонуйте нам на 466, це безкоштовно.', en: 'Call us on 466, it’s free.' },
};
