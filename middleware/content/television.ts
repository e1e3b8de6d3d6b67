/*
 * Builds the texts that sell TV: one page with slides, tariffs, first steps and questions, and two
 * templates for each tariff, a card and a full description. The page names the cards and each card
 * names its full description, so the template names handed out here are the ones looked up here.
 * The figures come from the tariff table, while a price passed in by the caller takes the place of
 * the table's on the card.
 */
import { inAddress } from './pictures.ts';
import { televisionTariffs } from './television-tariffs.ts';
import type { Prices } from '../tables/prices.ts';
import type { TelevisionTariff } from '../tables/television.ts';
import type { Language, Text } from '../tables/text.ts';

/**
 * Put before a tariff's id to name its card, so 30094 becomes 'TV30094'. The page hands these
 * names out and televisionTariffTemplate matches them, so both must use this constant.
 */
const prefix = 'TV';
/**
 * Added to a card's name to name the full description, as in 'TV30094-DETAILS'.
 */
const details = '-DETAILS';

const text = (ua: string, en: string): Text => ({ ua, en });

const slides: readonly (readonly [cover: string, title: Text])[] = [
  ['film-strip', text('Прем’єри щотижня', 'New releases every week')],
  ['soccer-ball', text('Футбол наживо', 'Live football')],
  ['baby', text('Мультфільми без реклами', 'Cartoons without ads')],
];

/**
 * The first part goes out as the paragraph's title just as it stands, not as the address of a
 * picture.
 */
const steps: readonly (readonly [icon: string, step: Text])[] = [
  ['number_1', text('Оберіть тариф і підключіть його тут.', 'Choose a tariff and activate it here.')],
  ['number_2', text('Встановіть застосунок Tarnello TV.', 'Install the Tarnello TV app.')],
  ['number_3', text('Увійдіть за своїм номером і дивіться.', 'Sign in with your number and watch.')],
];

const questions: readonly (readonly [question: Text, answer: Text])[] = [
  [
    text('На чому можна дивитися?', 'What can I watch on?'),
    text(
      'На телефоні, планшеті, комп’ютері й телевізорі з виходом в інтернет.',
      'On a phone, a tablet, a computer, or a TV set that is connected to the internet.',
    ),
  ],
  [
    text('Коли спишуть гроші?', 'When am I charged?'),
    text(
      'Після безкоштовного періоду, далі раз на місяць. Якщо коштів замало, підписка чекатиме на поповнення.',
      'After the free period, then once a month. If there isn’t enough money, the subscription waits for a top-up.',
    ),
  ],
];

/** The page that sells TV. The app tells its parts apart by their order. */
export function televisionPage(language: Language, address: string) {
  // One picture serves both themes here, unlike in pictures(), which asks for a light and a dark
  // one.
  const cover = (name: string) => {
    const picture = `${address}/pictures/${name}.cover.svg`;
    return { iconLight: picture, iconDark: picture };
  };
  const inLanguage = (texts: Text) => texts[language];
  // Goes out ahead of the slides and, unlike them, has a shortTitle. Moving it would change what
  // the app takes it for, since position is what counts.
  const head = {
    ...cover('television-simple'),
    title: inLanguage(text('Кіно, серіали й телебачення', 'Films, series and TV')),
    shortTitle: inLanguage(text('Обрати тариф', 'Choose tariff')),
  };
  const section = (order: number, title: Text, paragraphs: readonly object[]) => ({
    order,
    title: inLanguage(title),
    paragraphs,
  });
  // The section with the tariffs holds none of their texts: each paragraph has the id as its title
  // and the card's template name as its content, such as '30042' and 'TV30042'.
  return {
    templates: [
      { type: 'SERVICE', data: [head] },
      ...slides.map(([name, title]) => ({
        type: 'SERVICE',
        data: [{ ...cover(name), title: inLanguage(title) }],
      })),
    ],
    productDescription: [
      {
        items: [
          section(
            0,
            text('Оберіть свій тариф', 'Choose your tariff'),
            televisionTariffs.map(({ id }) => ({ title: id, content: prefix + id })),
          ),
          section(
            1,
            text('Як почати дивитися', 'How to start watching'),
            steps.map(([title, step]) => ({ title, content: inLanguage(step) })),
          ),
          section(
            2,
            text('Часті запитання', 'Frequently asked questions'),
            questions.map(([title, answer], order) => ({
              title: inLanguage(title),
              content: inLanguage(answer),
              order,
            })),
          ),
        ],
      },
    ],
  };
}

/** The texts for one tariff: those of its card, or all of them. */
export function televisionTariffTemplate(template: string, language: Language, prices: Prices) {
  // Compares whole names, so 'TV30094' and 'TV30094-DETAILS' both find Pro, while '30094' alone
  // finds nothing.
  const tariff = televisionTariffs.find(({ id }) => [prefix + id, prefix + id + details].includes(template));
  // Lets templateOf go on to the add-ons when the name isn't that of a TV tariff.
  if (!tariff) return undefined;
  // Only the card shows a price, so only there is it looked up by the tariff's id. `??` falls back
  // to the table when there is no entry, but keeps a price of 0.
  const data = template.endsWith(details)
    ? inFull(tariff, language)
    : inShort({ ...tariff, price: prices[tariff.id] ?? tariff.price }, language);
  return { name: `Tarnello TV ${tariff.name}`, data };
}

function pictures(icon: string) {
  return { iconLight: inAddress(icon, 'light'), iconDark: inAddress(icon, 'dark') };
}

function inShort(tariff: TelevisionTariff, language: Language) {
  const { id, name, price, label, channels, films, hasLibrary } = tariff;
  // These follow the details item, which has order 0, and so start at 1. A tariff without
  // hasLibrary, such as Start, gets an empty list and the details item alone.
  const library = hasLibrary
    ? [
        { order: 1, title: text('Серіали', 'Series')[language], ...pictures('popcorn') },
        { order: 2, title: text('Для дітей', 'For children')[language], ...pictures('baby') },
      ]
    : [];
  // The title of the first item under productDescription is a template name, not a text to read:
  // for Pro it is 'TV30094-DETAILS', which brings the request back to televisionTariffTemplate. A
  // tariff without a label gets an empty description.
  return {
    templates: [
      {
        type: 'SERVICE',
        data: [
          {
            order: 0,
            title: name,
            description: label?.[language] ?? '',
            price: { amount: String(price) },
            value: { amount: '', unit: text('грн на місяць', 'UAH per month')[language] },
          },
          {
            order: 1,
            title: text('Канали', 'Channels')[language],
            value: { amount: String(channels), unit: '' },
          },
          { order: 2, title: text('Фільми', 'Films')[language], value: { amount: String(films), unit: '' } },
        ],
      },
    ],
    productDescription: [{ items: [{ order: 0, title: prefix + id + details }, ...library] }],
  };
}

function inFull({ channels, films, screens, hasLibrary }: TelevisionTariff, language: Language) {
  const figures: readonly (readonly [icon: string, title: Text, value: number])[] = [
    ['television-simple', text('Телеканали', 'TV channels'), channels],
    ['film-strip', text('Фільми й серіали', 'Films and series'), films],
    ['devices', text('Екрани водночас', 'Screens at once'), screens],
  ];
  // Unlike the figures, these are yes or no. 4K depends on the number of screens: Max with 5 has
  // it, Pro with 3 and Start with 1 don't. `!!` turns a missing hasLibrary into false.
  const features: readonly (readonly [title: Text, isIncluded: boolean])[] = [
    [text('Архів передач за 7 днів', '7 days of past programmes'), true],
    [text('Завантаження на телефон', 'Downloads to your phone'), !!hasLibrary],
    [text('Зображення 4K', '4K pictures'), screens > 3],
  ];
  // The order is given after both lists are joined, so it runs on from one to the other: 0 to 2
  // for the figures, 3 to 5 for the features. A feature shows its answer through shortTitle,
  // 'check' or 'close', and has no value.
  const data = [
    ...figures.map(([icon, title, value]) => ({
      ...pictures(icon),
      title: title[language],
      shortTitle: '',
      value: { amount: String(value), unit: '' },
    })),
    ...features.map(([title, isIncluded]) => ({
      title: title[language],
      shortTitle: isIncluded ? 'check' : 'close',
    })),
  ].map((row, order) => ({ ...row, order }));
  return { templates: [{ type: 'SERVICE', data }], productDescription: [] };
}
