/**
 * Data of a survey about a chat: a question may offer answers, and a reply names the chat, the
 * operator, the question and the chosen answer.
 */
export interface ChatSurveyAnswer {
  readonly id: string;
  readonly answer: string;
  readonly priority: number;
}

export interface ChatSurveyQuestion {
  readonly id: string;
  /** May hold markup. */
  readonly question: string;
  readonly priority: number;
  readonly answers?: readonly ChatSurveyAnswer[];
}

export interface ChatSurveyReply {
  readonly chatId: string;
  readonly startDate: string;
  readonly loginOperator: string;
  readonly questionId: string;
  readonly question: string;
  readonly answerId: string;
  readonly answer: string;
}
