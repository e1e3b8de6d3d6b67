import type { SupportChat } from './support-chat.ts';

const arrival = 2000;
const typing = 1000;
const thinking = 2500;

const answers = [
  'Вітаю! Мене звати Олена. Зараз подивлюся, що сталося.',
  'Дякую. Перевіряю ваш номер, це займе хвилинку.',
  'Усе готово. Докладніше: https://tarnello.com/help',
  'Чи можу ще чимось допомогти? Напишіть «дякую», щоб завершити чат.',
];

/** An agent for whoever tries the app by hand: comes, types, answers, and leaves when she is thanked. */
export class Agent {
  private readonly chat: SupportChat;
  private answered = 0;

  constructor(chat: SupportChat) {
    this.chat = chat;
    setTimeout(() => chat.happen('Agent', 'ParticipantJoined'), arrival).unref();
  }

  hear(text: string): void {
    const isThanked = /дякую|thank/i.test(text);
    setTimeout(() => this.chat.happen('Agent', 'TypingStarted'), arrival + typing).unref();
    setTimeout(() => {
      if (isThanked) this.chat.end('Agent');
      else this.chat.happen('Agent', 'Message', answers[this.answered++ % answers.length]);
    }, arrival + thinking).unref();
  }
}
