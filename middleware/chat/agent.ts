import type { Language, Text } from '../tables/text.ts';
import type { SupportChat } from './support-chat.ts';

const arrival = 2000;
const typing = 1000;
const thinking = 2500;

const answers: readonly Text[] = [
  {
    ua: 'Вітаю! Мене звати Олена. Зараз подивлюся, що сталося.',
    en: 'Hello! My name is Olena. Let me see what has happened.',
  },
  {
    ua: 'Дякую. Перевіряю ваш номер, це займе хвилинку.',
    en: 'Thanks. I’m checking your number, it takes a minute.',
  },
  {
    ua: 'З номером усе гаразд. Докладніше: https://tarnello.com/help',
    en: 'Your number is fine. Read more: https://tarnello.com/help',
  },
  {
    ua: 'Чи можу ще чимось допомогти? Напишіть «дякую», щоб завершити чат.',
    en: 'Can I help with anything else? Write “thank you” to end the chat.',
  },
];
const cyrillic = /[а-яіїєґ]/i;

/** An agent for people who try the app by hand: she comes, types, answers, and leaves when she is thanked. */
export class Agent {
  private readonly chat: SupportChat;
  private answered = 0;
  private language: Language = 'ua';

  constructor(chat: SupportChat) {
    this.chat = chat;
    setTimeout(() => chat.happen('Agent', 'ParticipantJoined'), arrival).unref();
  }

  hear(text: string): void {
    const isThanked = /дякую|thank/i.test(text);
    // the address of a photo does not tell in which language to answer
    if (!text.includes('://')) this.language = cyrillic.test(text) ? 'ua' : 'en';
    setTimeout(() => this.chat.happen('Agent', 'TypingStarted'), arrival + typing).unref();
    setTimeout(() => {
      if (isThanked) this.chat.end('Agent');
      else this.chat.happen('Agent', 'Message', answers[this.answered++ % answers.length][this.language]);
    }, arrival + thinking).unref();
  }
}
