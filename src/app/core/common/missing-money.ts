import { TranslateService } from '@ngx-translate/core';
import { ConfirmationCost } from '../tables/confirmation-step';
import { writeAmount } from './numbers';

/** Says in a question how much the balance lacks. */
export function missingMoney(amount: number, translate: TranslateService): ConfirmationCost[] {
  return [{ text: 'costs.missing', amount: `${writeAmount(amount)} ${translate.instant('currency')}` }];
}
