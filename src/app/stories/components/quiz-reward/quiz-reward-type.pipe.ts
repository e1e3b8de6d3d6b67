import { Pipe, PipeTransform } from '@angular/core';
import { RtmCharacteristic } from '../../../core/tables/offers';
import { QuizResult } from '../../tables/story-content';

/** What the quiz was worth; markup, but for the button. */
export interface QuizRewardCard {
  readonly header: string;
  readonly title: string;
  readonly description: string;
  /** Empty for no button. */
  readonly button: string;
  readonly imageSrc: string;
}

/** The card for a result, in the words of the offer. */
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
