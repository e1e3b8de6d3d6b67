/*
 * Turns a fixed list of questions with texts in two languages into plain objects in the one
 * language asked for.
 */
import type { Language, Text } from '../tables/text.ts';

interface Question {
  readonly id: string;
  readonly priority: number;
  readonly question: Text;
  readonly answers: readonly Text[];
}

/** Not in the order in which they are asked: the priority tells that. */
const questions: readonly Question[] = [
  {
    id: 'again',
    priority: 2,
    question: { ua: 'Чи вирішили ваше питання?', en: 'Is your question answered?' },
    answers: [
      { ua: 'Так', en: 'Yes' },
      { ua: 'Частково', en: 'Partly' },
      { ua: 'Ні', en: 'No' },
    ],
  },
  {
    id: 'mark',
    priority: 1,
    question: { ua: 'Як вам <b>відповідь оператора</b>?', en: 'How was <b>the operator’s answer</b>?' },
    answers: [
      { ua: 'Чудово', en: 'Great' },
      { ua: 'Непогано', en: 'Not bad' },
      { ua: 'Погано', en: 'Bad' },
    ],
  },
];

/**
 * The ids and priorities of answers come from their place in the list before it is reversed:
 * 'Great' becomes `mark-1` with priority 1 but is sent last. Readers therefore have to sort
 * answers by priority, not rely on their order.
 */
export function chatSurvey(language: Language): object[] {
  return questions.map(({ id, priority, question, answers }) => ({
    id,
    priority,
    question: question[language],
    answers: answers
      .map((answer, index) => ({ id: `${id}-${index + 1}`, answer: answer[language], priority: index + 1 }))
      .reverse(),
  }));
}
