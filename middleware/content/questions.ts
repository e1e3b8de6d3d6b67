import type { Language, Text } from '../tables/text.ts';

interface Question {
  readonly id: number;
  /** The question, or the key of the app's own text for it. */
  readonly question: string | Text;
  /** Tells what the question leads to. */
  readonly link: string;
  /** The name of a line drawing. */
  readonly picture: string;
}

/** In the order in which the assistant offers them. */
const questions: readonly Question[] = [
  {
    id: 20160703,
    question: { ua: 'Маю інше запитання', en: 'I have another question' },
    link: '/chat',
    picture: 'chat-circle-dots',
  },
  { id: 20160704, question: 'nubo.faq.services-package-problems', link: '/chat', picture: 'package' },
  { id: 1, question: 'nubo.faq.change-tariff', link: '/availableTariffs', picture: 'stack' },
  { id: 2, question: 'nubo.faq.save-gb', link: '/availableServices', picture: 'wifi-high' },
  { id: 3, question: 'nubo.faq.money-spent', link: '/expenses', picture: 'receipt' },
  { id: 4, question: 'nubo.faq.change-sim', link: '/simOperations', picture: 'sim-card' },
  { id: 5, question: 'nubo.faq.add-account', link: '/MA', picture: 'users-three' },
  { id: 6, question: 'nubo.faq.store', link: '/TarnelloShops', picture: 'map-pin' },
];

/** Sent in any order: the app sorts them by their priority. */
export function questionsFor(language: Language, address: string) {
  return questions
    .map(({ id, question, link, picture }, index) => ({
      id,
      question: typeof question === 'string' ? question : question[language],
      link,
      priority: index + 1,
      lightImageUrl: `${address}/pictures/${picture}.light.svg`,
      darkImageUrl: `${address}/pictures/${picture}.dark.svg`,
    }))
    .reverse();
}
