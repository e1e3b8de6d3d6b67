import { Pipe, PipeTransform } from '@angular/core';
import { AllowanceBucket, CounterCategory, CounterUnlimited } from '../../core/tables/counters';

/** Whether a counter has a limit. Data has none from a certain amount on. */
@Pipe({ name: 'notUnlimited' })
export class NotUnlimitedPipe implements PipeTransform {
  transform(counter: Pick<AllowanceBucket, 'categoryType' | 'remainingValue'> | null | undefined): boolean {
    const amount = counter?.remainingValue.amount;
    if (counter?.categoryType !== CounterCategory.INTERNET) return amount !== CounterUnlimited.UNLIMITED;
    return Number(amount) < CounterUnlimited.UNLIMITED_VALUE;
  }
}
