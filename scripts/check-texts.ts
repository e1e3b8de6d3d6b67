/** Fails when a text is missing in a language, asked for but written nowhere, or mixes up two alphabets. */
import { globSync, readFileSync } from 'node:fs';
import { appWordings, operatorWordings, wordings } from '../middleware/content/wordings.ts';
import { composedTexts } from './composed-texts.ts';
import { mergedTexts, type Texts } from './texts.ts';

/** Wordings without a text of ours: only the operator knows them, or they hold addresses and lists. */
const operatorsOwn: readonly string[] = [
  'BONUS_CATEGORY_DEEP_LINK',
  'DIIA_APP_LINKS',
  'NEW_CUSTOMER_LOGIN_MNP_URLS',
  'PROJECT_OF_CONTRACT',
  'PRP_TO_POP_MIGRATION_TERMS_OF_CONTRACT',
  'PRP_TO_POP_MIGRATION_TOP_UP_URL',
  'QUICK_ACCESS_SERVICE',
  'REFILL_TERMS_TEMPLATE',
  'ROAMING_CC_TL',
  'TARNELLO_SHOPS',
  // only phones need this text
  'TIMEOUT_MESSAGE',
  // this question only shows if the operator has a text for it
  'WIDGET_REWORK_FAQ',
];

/** Wordings of the first pages. Their texts have other keys, as they are part of the app. */
const wordedElsewhere: Readonly<Record<string, string>> = {
  LOG_IN_BY_PUK: 'puk.puk-info',
  NEW_CUSTOMER_LOGIN_SCREEN_CARD_TEXT: 'sign-in.new-sale.title',
  NEW_CUSTOMER_LOGIN_SCREEN_CARD_TEXT_CONTINUE: 'sign-in.new-sale.continue.title',
  NEW_CUSTOMER_LOGIN_SCREEN_MNP_TEXT: 'sign-in.mnp.action',
  TECH_SCREEN: 'tech-error.title',
  VERSION_MODAL: 'update-app.title',
};

const cyrillic = /[а-яіїєґ]/i;

const { ua, en } = mergedTexts();
const texts = { ua: flatten(ua), en: flatten(en) };
const groups = new Set([...texts.ua.keys()].map((key) => key.split('.')[0]));
const faults = [
  ...missing('in en', texts.ua, texts.en),
  ...missing('in ua', texts.en, texts.ua),
  ...globSync('src/app/**/*.{ts,html}', { exclude: ['**/*.test.ts'] }).flatMap(unwritten),
  ...Object.entries(composedTexts)
    .flatMap(([start, ends]) => ends.map((end) => start + end))
    .filter((key) => !texts.ua.has(key))
    .map((key) => `${key}: composed by the app and written nowhere`),
  ...refusalFaults(),
  ...ownWordingFaults(),
  ...hiddenTexts(ua['links'] as Texts),
  ...wordingFaults(),
  ...[...texts.ua].flatMap(([key, text]) => spellingFaults(key, text)),
  // the name of a language is always written in that language
  ...[...texts.en]
    .filter(([key, text]) => cyrillic.test(text) && key !== 'language.ua')
    .map(([key]) => `${key}: has Cyrillic letters in English`),
];

for (const fault of faults) console.error(fault);
if (faults.length) process.exitCode = 1;

function flatten(group: Texts, path = ''): Map<string, string> {
  return new Map(
    Object.entries(group).flatMap(([name, value]) =>
      typeof value === 'string' ? [[path + name, value] as const] : [...flatten(value, `${path}${name}.`)],
    ),
  );
}

function missing(where: string, present: Map<string, string>, other: Map<string, string>): string[] {
  return [...present.keys()].filter((key) => !other.has(key)).map((key) => `${key}: missing ${where}`);
}

/** Keys that a file uses but that have no text. */
function unwritten(file: string): string[] {
  const source = readFileSync(file, 'utf8');
  const piped = [...source.matchAll(/(['"])([^'"\s]+)\1\s*\|\s*translate\b/g)];
  const asked = [...source.matchAll(/translate\w*\.(?:instant|get|stream)\(\s*(['"])([^'"\s]+)\1/gi)];
  const named = [...source.matchAll(/(['"])([a-z][\w-]*(?:\.[\w/-]+)+)\1/g)].filter(([, , key]) =>
    groups.has(key.split('.')[0]),
  );
  const keys = new Set([...piped, ...asked, ...named].map(([, , key]) => key));
  const starts = [...source.matchAll(/['"`]([a-z][\w-]*\.(?:[\w-]+\.)*)(?:\$\{|['"]\s*\+)/g)].map(
    ([, start]) => start,
  );
  const composed = [...new Set(starts)].filter(
    (start) => groups.has(start.split('.')[0]) && !(start in composedTexts),
  );
  return [
    ...[...keys]
      .filter((key) => !texts.ua.has(key) && !(key in composedTexts))
      .map((key) => `${file}: ${key} is written nowhere`),
    ...composed.map((start) => `${file}: list what can follow "${start}" in scripts/composed-texts.ts`),
  ];
}

/** The names and values of an enum, read from its source: Node cannot run a `const enum`. */
function membersOf(table: string): [name: string, value: string][] {
  const source = readFileSync(`src/app/core/tables/${table}.ts`, 'utf8');
  return [...source.matchAll(/^ {2}(\w+) =\s*'([^']+)'/gm)].map(([, name, value]) => [name, value]);
}

function valuesOf(table: string): string[] {
  return membersOf(table).map(([, value]) => value);
}

/** Reasons for a refusal that have no text of ours. The operator's texts may not have come. */
function refusalFaults(): string[] {
  return valuesOf('api-error-key')
    .filter((key) => !texts.ua.get(`links.${key}.link`))
    .map((key) => `links.${key}.link: a refusal without a text of our own`);
}

/** Wordings that have no text of ours: without the operator's, people would read a key or nothing. */
function ownWordingFaults(): string[] {
  const sources = globSync('src/app/**/*.ts', { exclude: ['**/*.test.ts'] }).map((file) =>
    readFileSync(file, 'utf8'),
  );
  const used = new Set(
    sources.flatMap((source) => [...source.matchAll(/\bLinkKey\.(\w+)/g)].map(([, name]) => name)),
  );
  return membersOf('link-key')
    .filter(([name]) => used.has(name) && !operatorsOwn.includes(name))
    .filter(([name, key]) => {
      const elsewhere = wordedElsewhere[name];
      if (elsewhere) return !texts.ua.get(elsewhere);
      return !texts.ua.get(`links.${key}.name`) && !texts.ua.get(`links.${key}.link`);
    })
    .map(([name, key]) => `links.${key}: ${name} is shown, and has no text of our own`);
}

/** Finds keys that hide others: keys may contain dots, and the shortest match wins: "a.b" hides "a.b.c". */
function hiddenTexts(links: Texts): string[] {
  const keys = Object.keys(links);
  return keys
    .filter((key) => keys.some((other) => key.startsWith(`${other}.`)))
    .map((key) => `links.${key}: hidden by a shorter key`);
}

/** Checks that the stand-in has a text for every wording, and does not repeat any of ours. */
function wordingFaults(): string[] {
  const all = { ua: wordings('ua'), en: wordings('en') };
  const own = { ua: appWordings('ua'), en: appWordings('en') };
  const his = { ua: operatorWordings('ua'), en: operatorWordings('en') };
  const isRepeated = (key: string, part: 'name' | 'link') =>
    (['ua', 'en'] as const).every((language) => {
      const words = his[language][key][part];
      return words !== undefined && words === (own[language][key]?.[part] ?? '');
    });
  return [
    ...valuesOf('link-key')
      .filter((key) => !all.ua[key] || !all.en[key])
      .map((key) => `wording ${key}: missing`),
    ...Object.keys(his.ua).flatMap((key) =>
      (['name', 'link'] as const)
        .filter((part) => isRepeated(key, part))
        .map((part) => `wording ${key}: the app has the same ${part}, so the stand-in need not`),
    ),
    ...Object.entries(his.ua).flatMap(([key, { name = '', link = '' }]) =>
      spellingFaults(`wording ${key}`, `${name} ${link}`),
    ),
  ];
}

/** Finds Latin letters in Cyrillic words, which are read aloud wrongly, and straight apostrophes. */
function spellingFaults(key: string, text: string): string[] {
  const words = text.replace(/<[^>]*>|\{\{?\w+\}?\}|https?:\S+/g, ' ').match(/[\p{L}'’]+/gu) ?? [];
  return words
    .filter((word) => cyrillic.test(word) && /[a-z']/i.test(word))
    .map((word) => `${key}: "${word}" mixes Latin and Cyrillic`);
}
