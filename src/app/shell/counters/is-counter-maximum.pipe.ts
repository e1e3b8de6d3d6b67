import { Pipe, PipeTransform } from '@angular/core';
import { AllowanceBucket, CounterCategory } from '../../core/tables/counters';

/** Whether the screen names the full size of a counter and draws its share. */
@Pipe({ name: 'isCounterMaximum' })
export class IsCounterMaximumPipe implements PipeTransform {
  transform(
    counter: Pick<AllowanceBucket, 'categoryType' | 'displayMaximum' | 'maximumAmount' | 'remainingValue'>,
  ): boolean {
    const isHidden =
      counter.categoryType === CounterCategory.INTERNET &&
      'displayMaximum' in counter &&
      !counter.displayMaximum;
    return !isHidden && Number(counter.remainingValue.amount) <= (counter.maximumAmount ?? NaN);
  }
}
