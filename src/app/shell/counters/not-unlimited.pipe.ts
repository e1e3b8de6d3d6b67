import { Pipe, PipeTransform } from '@angular/core';
import { AllowanceBucket, CounterCategory, CounterUnlimited } from '../../core/tables/counters';

/** Whether a counter has a limit. Only data can be without one. */
@Pipe({ name: 'notUnlimited' })
export class NotUnlimitedPipe implements PipeTransform {
  transform(counter: Pick<AllowanceBucket, 'categoryType' | 'remainingValue'> | null | undefined): boolean {
    if (counter?.categoryType !== CounterCategory.INTERNET) return true;
    return Number(counter.remainingValue.amount) < CounterUnlimited.UNLIMITED_VALUE;
  }
}
