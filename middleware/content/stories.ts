/*
 * Holds the app's stories in Ukrainian and English and turns them into an answer for one kind of
 * number in one language. The small builders make items whose texts are still language pairs and
 * whose scenes are still names. storiesFor drops the stories meant for the other kind of number,
 * then builds a new object for each remaining one and sends its steps through inLanguage, which
 * walks the nested data, picks one text from each pair and turns scene names into addresses. The
 * table of stories is only read, so each call starts from the same data.
 */
import type { Language, Text } from '../tables/text.ts';

/**
 * A story as it is written here, before a language is chosen. storiesFor copies the fields out by
 * name, so a field added to this type reaches the app only when it is added there too.
 */
interface StoryText {
  readonly id: number;
  readonly title: Text;
  /** The name of the drawing on the story's card. */
  readonly icon: string;
  /**
   * Sent as storyPriority. The list itself isn't sorted by it: story 101 with 90 goes out ahead of
   * story 104 with 100, in the order of the array.
   */
  readonly priority: number;
  /**
   * An angle first, then the colour stops, as in a CSS linear gradient. It goes out unchanged
   * under background, without passing through inLanguage.
   */
  readonly gradient: readonly string[];
  /** The story is for prepaid or for postpaid numbers only. */
  readonly schema?: 'PRP' | 'POP';
  /** The code of the offer that rewards those who know the answers. */
  readonly reward?: string;
  /**
   * The outer list holds the steps in order, the inner one the items of a step. Each inner list
   * leaves as the templates of one step.
   */
  readonly steps: readonly (readonly Item[])[];
}

/** One item of a step. Texts are in two languages; everything else is sent as it is. */
type Item = Readonly<Record<string, unknown>>;

/**
 * Makes the pair that isText recognises later by its two keys. A plain string in its place would
 * go out the same in both languages.
 */
const text = (ua: string, en: string): Text => ({ ua, en });
const heading = (ua: string, en: string): Item => ({ type: 'text-bold', value: text(ua, en) });
const words = (ua: string, en: string): Item => ({ type: 'text', value: text(ua, en) });
/**
 * The picture stays a name because the address is known only when storiesFor is called. inLanguage
 * replaces the whole { scene } object with a string, so href ends up as an address.
 */
const scene = (name: string): Item => ({ type: 'image-link', href: { scene: name } });
const button = (title: Text, link: string): Item => ({ type: 'button-link', title, link });
/**
 * An answer is wrong unless marked as correct, so the poll that ends story 103 has isCorrect false
 * on all of its answers. `more` is spread last: a title or isCorrect inside it would replace the
 * arguments before it.
 */
const answer = (title: Text, isCorrect = false, more: Item = {}): Item => ({ title, isCorrect, ...more });

/**
 * Shared by the right answers of story 104. inLanguage builds new objects and leaves this one as
 * it is, so one request can't change the texts of the next.
 */
const well = {
  titleAfterSelection: text('Саме так!', 'That’s right!'),
  bodyAfterSelection: text('Ви добре нас знаєте.', 'You know us well.'),
};
/**
 * Has no body, so a wrong answer in story 104 gets a title only. Story 103 spreads it and adds a
 * body of its own.
 */
const nearly = { titleAfterSelection: text('Майже', 'Nearly') };

/**
 * The keys of an item matter to inLanguage: an object with both ua and en becomes one string, and
 * one with scene becomes an address, so these names can't serve as ordinary fields. Plain values
 * such as type, link or ussd go out untouched.
 */
const stories: readonly StoryText[] = [
  {
    id: 101,
    title: text('Роумінг без сюрпризів', 'Roaming without surprises'),
    icon: 'airplane-tilt',
    priority: 90,
    gradient: ['170deg', '#0b7482 0%', '#0b3350 100%'],
    steps: [
      [
        scene('airplane-tilt'),
        heading('Їдете за кордон?', 'Going abroad?'),
        words(
          'Три кроки, щоб не переплатити за інтернет у дорозі.',
          'Three steps to pay less for data on the road.',
        ),
      ],
      [
        scene('wifi-high'),
        heading('1. Візьміть пакет до виїзду', '1. Get a package before you leave'),
        words(
          'Пакет <b>5 ГБ для Європи</b> дешевший, ніж інтернет без пакета за один день.',
          'The package with <b>5 GB for Europe</b> costs less than one day without a package.',
        ),
      ],
      [
        scene('map-trifold'),
        heading('2. Збережіть карти вдома', '2. Save maps at home'),
        words(
          'Карти, музика й фільми з домашнього Wi-Fi не витрачають пакет.',
          'Maps, music and films from your Wi-Fi at home don’t use up the package.',
        ),
      ],
      [
        scene('suitcase-rolling'),
        heading('3. Перевірте ціни країни', '3. Look up the prices of the country'),
        words('І вирушайте спокійно.', 'And have a good trip.'),
        button(text('Роумінг і ціни', 'Roaming and prices'), '/roaming'),
      ],
    ],
  },
  {
    id: 102,
    title: text('Новий тариф «Простір»', 'The new tariff “Space”'),
    icon: 'rocket-launch',
    priority: 80,
    gradient: ['170deg', '#7a2a8f 0%', '#2a1252 100%'],
    schema: 'PRP',
    steps: [
      [
        scene('rocket-launch'),
        heading('Інтернету більше, ніж треба', 'More data than you need'),
        words('Дивіться, слухайте й не рахуйте гігабайти.', 'Watch, listen, and don’t count gigabytes.'),
      ],
      [
        heading('Перехід займає хвилину', 'Changing takes a minute'),
        words(
          'Номер, гроші й додаткові послуги залишаються з вами.',
          'Your number, your money and your add-ons stay with you.',
        ),
        button(text('Порівняти тарифи', 'Compare tariffs'), '/change-tariff'),
      ],
    ],
  },
  {
    id: 103,
    title: text('Чи впізнаєте ви шахрая?', 'Can you spot a scam?'),
    icon: 'shield-warning',
    priority: 70,
    gradient: ['170deg', '#b04a00 0%', '#5c1a10 100%'],
    steps: [
      [
        scene('shield-warning'),
        heading('«Служба безпеки банку» телефонує', '“The bank’s security” is calling'),
        words('Перевірте себе: три запитання.', 'Test yourself: three questions.'),
      ],
      [
        {
          type: 'quiz',
          title: text(
            'Вас просять назвати код із SMS. Що робите?',
            'They ask for the code from your SMS. You…',
          ),
          answers: [
            answer(text('Називаю', 'tell them'), false, {
              ...nearly,
              bodyAfterSelection: text(
                'Код із SMS відкриває ваші гроші. Його не питає ніхто, крім шахраїв.',
                'The code opens your account. Nobody but a scammer asks for it.',
              ),
            }),
            answer(text('Кладу слухавку', 'hang up'), true, {
              titleAfterSelection: text('Саме так!', 'That’s right!'),
              bodyAfterSelection: text(
                'І телефоную до банку за номером з картки.',
                'And call the bank at the number on your card.',
              ),
            }),
          ],
        },
      ],
      [
        {
          type: 'quiz',
          multi: true,
          title: text('Що можна сказати незнайомцю?', 'What may a stranger know?'),
          titleAfterDone: text('Усе знайдено!', 'You’ve found them all!'),
          bodyAfterDone: text(
            'PIN, CVV і коди знаєте тільки ви.',
            'Your PIN, the CVV and codes are yours alone.',
          ),
          answers: [
            answer(text('Ім’я', 'My name'), true),
            answer(text('CVV-код', 'My CVV')),
            answer(text('Місто', 'My city'), true),
            answer(text('PIN-код', 'My PIN')),
          ],
        },
      ],
      [
        {
          type: 'quiz',
          title: text('Вам уже телефонували шахраї?', 'Has a scammer called you yet?'),
          titleAfterDone: text('Дякуємо!', 'Thank you!'),
          bodyAfterDone: text('Так ми знаємо, про що розповідати.', 'Now we know what to write about.'),
          answers: [
            answer(text('Так, і не раз', 'Yes, many times')),
            answer(text('Один раз', 'Once')),
            answer(text('Ще ні', 'Not yet')),
          ],
        },
      ],
    ],
  },
  {
    id: 104,
    title: text('Вікторина на приз', 'A quiz with a gift'),
    icon: 'gift',
    priority: 100,
    gradient: ['170deg', '#a3246f 0%', '#3d1152 100%'],
    reward: 'QUIZ',
    steps: [
      [
        {
          type: 'quiz',
          title: text('Скільки мегабайтів в 1 ГБ?', 'How many megabytes are in 1 GB?'),
          answers: [answer(text('100', '100'), false, nearly), answer(text('1024', '1024'), true, well)],
        },
      ],
      [
        {
          type: 'quiz',
          title: text('Як дізнатися свій номер?', 'How do you find out your own number?'),
          answers: [
            answer(text('*161#', '*161#'), true, well),
            answer(text('*000#', '*000#'), false, nearly),
          ],
        },
      ],
      [
        {
          type: 'quiz',
          title: text('Що таке eSIM?', 'What is an eSIM?'),
          answers: [
            answer(text('SIM-картка в пам’яті телефона', 'A SIM card in the phone’s memory'), true, well),
            answer(text('Друга батарея', 'A second battery'), false, nearly),
          ],
        },
      ],
      [{ type: 'quiz' }],
    ],
  },
  {
    id: 105,
    title: text('Баланс одним дотиком', 'Your balance with one tap'),
    icon: 'wallet',
    priority: 40,
    gradient: ['170deg', '#1a7a41 0%', '#0c3b2a 100%'],
    schema: 'PRP',
    steps: [
      [
        scene('wallet'),
        heading('Немає інтернету?', 'No internet?'),
        words('Баланс покаже короткий код.', 'A short code shows your balance.'),
        { type: 'button-ussd', title: text('Набрати *101#', 'Dial *101#'), ussd: '*101#' },
      ],
    ],
  },
  {
    id: 106,
    title: text('Кіно на весь екран', 'Films on the big screen'),
    icon: 'television-simple',
    priority: 30,
    gradient: ['170deg', '#1b61c4 0%', '#12204f 100%'],
    steps: [
      [
        scene('television-simple'),
        heading('Tarnello TV', 'Tarnello TV'),
        words('Фільми, серіали й футбол в одному застосунку.', 'Films, series and football in one app.'),
        {
          type: 'button-market',
          title: text('Встановити', 'Install'),
          androidAppId: 'com.tarnello.tv.example',
          iosAppId: 'id000000001',
        },
      ],
    ],
  },
  {
    id: 201,
    title: text('Рахунки для бізнесу', 'Invoices for your business'),
    icon: 'briefcase',
    priority: 85,
    gradient: ['170deg', '#41414d 0%', '#15151c 100%'],
    schema: 'POP',
    steps: [
      [
        scene('briefcase'),
        heading('Рахунок приходить сам', 'Your invoice comes by itself'),
        words(
          'Вкажіть пошту один раз, і він буде там щомісяця.',
          'Give your e-mail once, and it’s there every month.',
        ),
        button(text('Замовити рахунок', 'Order an invoice'), '/invoice'),
      ],
      [
        heading('Що на нього вплинуло?', 'What is in it?'),
        words('Витрати кожного номера видно в застосунку.', 'The app shows what each number has spent.'),
        {
          ...button(text('Докладніше на сайті', 'More on our site'), 'https://tarnello.example/business'),
          openInBrowser: true,
        },
      ],
    ],
  },
];

/** The stories for this kind of number. `address` is where the app finds their pictures. */
export function storiesFor(schema: string, language: Language, address: string) {
  // A story without a schema suits every number. With 'PRP' the filter keeps 101 to 106, with
  // 'POP' it keeps 101, 103, 104, 106 and 201, and another value leaves just the four without a
  // schema. A reward adds campaignIdRtm: for story 104 it is 'campaign-QUIZ', and allowRtm is
  // true. Elsewhere spreading undefined adds no key at all.
  return stories
    .filter((story) => !story.schema || story.schema === schema)
    .map(({ id, title, icon, priority, gradient, reward, steps }) => ({
      id,
      title: title[language],
      icon: `${address}/pictures/${icon}.story.svg`,
      storyPriority: priority,
      background: { gradient },
      version: { operator: '>=', value: '4.0.0.0' },
      allowShare: false,
      allowRtm: !!reward,
      ...(reward && { campaignIdRtm: `campaign-${reward}` }),
      steps: steps.map((items) => ({ templates: items.map((item) => inLanguage(item, language, address)) })),
    }));
}

/**
 * Copies a value with its texts reduced to one language, calling itself for nested parts. For
 * example, { type: 'image-link', href: { scene: 'gift' } } keeps its type, and its href becomes
 * `${address}/pictures/gift.scene.svg`.
 */
function inLanguage(value: unknown, language: Language, address: string): unknown {
  // Arrays come first because typeof gives 'object' for them too. Further down, Object.entries
  // would turn a list of answers into an object with the keys '0', '1' and so on.
  if (Array.isArray(value)) return value.map((item) => inLanguage(item, language, address));
  // Strings, numbers and booleans are finished values. They and null must leave here, since the
  // `in` operator in the tests below throws on them.
  if (typeof value !== 'object' || value === null) return value;
  // Stops at a pair instead of descending into it; otherwise the app would get both languages as {
  // ua, en }.
  if (isText(value)) return value[language];
  if ('scene' in value) return `${address}/pictures/${String(value.scene)}.scene.svg`;
  // Any other object keeps its keys while their values are converted. This is how the answers
  // inside a quiz, and the texts shown after a selection, get their language.
  return Object.fromEntries(
    Object.entries(value).map(([name, part]) => [name, inLanguage(part, language, address)]),
  );
}

function isText(value: object): value is Text {
  // Goes by the presence of both keys, not by their values, so a pair with an empty string is
  // still a text. An object with only one of the keys is treated as an ordinary one.
  return 'ua' in value && 'en' in value;
}
