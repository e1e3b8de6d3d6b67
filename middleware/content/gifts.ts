/*
 * Holds the gifts and turns them into template ids and back. The id is not stored: it is 7001 plus
 * the gift's place in `gifts`, so an id leads back to the same gift only while the list keeps its
 * order. A gift put in the middle shifts the ids of those after it; one added at the end leaves
 * the others alone.
 */
import type { Text } from '../tables/text.ts';

/** Something that bonuses can be exchanged for, or a partner's programme that gives them. */
export interface Gift {
  readonly code: string;
  readonly icon: string;
  readonly category: Text;
  /** Gifts with the same name share one card. */
  readonly name: Text;
  readonly about: Text;
  /**
   * In bonuses. It is 0 for the partner's programme, which gives bonuses instead of taking them.
   */
  readonly price: number;
  /** The gift is this code, for the partner's shop. */
  readonly promoCode?: string;
  readonly url?: string;
  readonly isPartner?: boolean;
  /** After how many days the gift can be had again. */
  readonly restDays?: number;
}

const internet = { ua: 'Інтернет', en: 'Internet' };
const calls = { ua: 'Дзвінки', en: 'Calls' };
const partners = { ua: 'Партнери', en: 'Partners' };
const army = { ua: 'Допомога Українській Армії', en: 'Help the Ukrainian Army' };
/**
 * Both data gifts use this one object, which gives them the same name and so one card.
 */
const moreData = { ua: 'Додатковий інтернет', en: 'More data' };

/** In the order in which the app lists them. */
export const gifts: readonly Gift[] = [
  {
    code: 'GIFT1GB',
    icon: 'wifi-high',
    category: internet,
    name: moreData,
    about: { ua: '1 ГБ на 7 днів', en: '1 GB for 7 days' },
    price: 50,
  },
  {
    code: 'GIFT10GB',
    icon: 'wifi-high',
    category: internet,
    name: moreData,
    about: { ua: '10 ГБ на 30 днів', en: '10 GB for 30 days' },
    price: 300,
    restDays: 30,
  },
  {
    code: 'GIFT60MIN',
    icon: 'phone',
    category: calls,
    name: { ua: 'Хвилини на інші мережі', en: 'Minutes to other networks' },
    about: { ua: '60 хвилин на 30 днів', en: '60 minutes for 30 days' },
    price: 120,
  },
  {
    code: 'GIFTCOFFEE',
    icon: 'coffee',
    category: partners,
    name: { ua: 'Кав’ярня «Зерно»', en: 'Zerno coffee house' },
    about: { ua: 'Друга кава безкоштовно', en: 'The second coffee is free' },
    price: 80,
    promoCode: 'KAVA-2',
    url: 'https://zerno.example/tarnello',
  },
  {
    code: 'GIFTBOOKS',
    icon: 'book-open',
    category: partners,
    name: { ua: 'Книгарня «Сторінка»', en: 'Storinka bookshop' },
    about: { ua: 'Знижка 20 % на все', en: '20 % off everything' },
    price: 2000,
    promoCode: 'KNYHA20',
    url: 'https://storinka.example/tarnello',
  },
  {
    code: 'GIFTARMY',
    icon: 'hand-heart',
    category: army,
    name: { ua: 'Внесок на дрони', en: 'A share in a drone' },
    about: { ua: '100 бонусів стануть 10 грн', en: '100 bonuses become 10 UAH' },
    price: 100,
  },
  {
    code: 'PARTNERBANK',
    icon: 'credit-card',
    category: partners,
    name: { ua: 'Банк «Скриня»', en: 'Skrynia bank' },
    about: { ua: 'Бонуси за кожну покупку карткою', en: 'Bonuses for everything you buy by card' },
    price: 0,
    isPartner: true,
    url: 'https://skrynia.example/tarnello',
  },
];

const firstTemplate = 7001;

/**
 * Needs the very object from `gifts`, as indexOf compares by identity. `GIFT60MIN`, at index 2,
 * gives '7003'; a copy gives index -1 and so '7000', which leads back to no gift.
 */
export function giftTemplateIdOf(gift: Gift): string {
  return String(firstTemplate + gifts.indexOf(gift));
}

/**
 * '7003' gives index 2 again. An id outside the list, or one that is not a number, gives
 * undefined.
 */
export function giftOfTemplate(id: string): Gift | undefined {
  return gifts[Number(id) - firstTemplate];
}
