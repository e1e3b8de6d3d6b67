import { Pipe, PipeTransform } from '@angular/core';
import { DigitMask, maskDigits } from '../input/digit-mask';

export const ACCOUNT_MASK: DigitMask = '0000 0000 0000';

/** Shows the twelve digits of a personal account as people read them: "3000 0000 0017". */
@Pipe({ name: 'formatPersonalAccount' })
export class FormatPersonalAccountPipe implements PipeTransform {
  transform(account: string | null | undefined): string {
    return maskDigits(account ?? '', ACCOUNT_MASK);
  }
}
