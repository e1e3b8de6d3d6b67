import { Pipe, PipeTransform } from '@angular/core';
import { CounterCategoryGroup } from '../../../core/tables/counters';

const BONUS_BUCKETS: readonly string[] = ['COMO', 'BNSMS'];

/** Whether an allowance was paid for with bonuses. */
@Pipe({ name: 'isBonusesCounter' })
export class IsBonusesCounterPipe implements PipeTransform {
  transform({ bucketType }: Pick<CounterCategoryGroup, 'bucketType'>): boolean {
    return BONUS_BUCKETS.includes(bucketType);
  }
}
