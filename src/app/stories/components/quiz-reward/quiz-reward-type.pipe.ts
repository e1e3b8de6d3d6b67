import { Pipe, PipeTransform } from '@angular/core';
import { RtmCharacteristic } from '../../../core/tables/offers';
import { QuizResult } from '../../tables/story-content';

/** The card with the result of a quiz. All its texts but that of the button may hold markup. */
export interface QuizRewardCard {
  readonly header: string;
  readonly title: string;
  readonly description: string;
  /** The text of the button; empty if there is none. */
  readonly button: string;
  readonly imageSrc: string;
}

/** The card for a result, with the texts of the offer. */
@Pipe({ name: 'quizRewardType' })
export class QuizRewardTypePipe implements PipeTransform {
  transform(texts: RtmCharacteristic, result: QuizResult, score: string): QuizRewardCard {
    const textOf = (element: string) => String(texts[element] ?? '');
    switch (result) {
      case QuizResult.SUCCESS:
        return {
          header: textOf('headerQuizSuccess'),
          title: textOf('headerGift'),
          description: textOf('textGift'),
          button: textOf('offerAgreeButton'),
          imageSrc: 'assets/images/others/gift-box.png',
        };
      case QuizResult.FAILED:
        return {
          header: textOf('headerQuizNotSuccess').replace('[result]', score),
          title: textOf('headerNotSuccess'),
          description: textOf('textNotSuccess'),
          button: '',
          imageSrc: 'assets/images/nubo/blink.png',
        };
      case QuizResult.SKIPPED:
        return {
          header: textOf('headerQuizSkip'),
          title: textOf('headerSkip'),
          description: textOf('textSkip'),
          button: '',
          imageSrc: 'assets/images/nubo/happy.png',
        };
    }
  }
}
