import { Pipe, PipeTransform } from '@angular/core';
import { AllowanceBucket, CounterCategory, CounterUnit } from '../../core/tables/counters';

/** The key of the unit's name. With `isSmallData` it goes with an amount that `gbToMb` has written. */
@Pipe({ name: 'unitsFormatter' })
export class UnitsFormatterPipe implements PipeTransform {
  transform(
    { categoryType, remainingValue }: Pick<AllowanceBucket, 'categoryType' | 'remainingValue'>,
    isSmallData = false,
  ): string {
    const { amount, units } = remainingValue;
    const isInMegabytes =
      isSmallData &&
      categoryType === CounterCategory.INTERNET &&
      units === CounterUnit.GB &&
      Number(amount) < 1;
    return `allowances.counters.units.${(isInMegabytes ? CounterUnit.MB : units).toLowerCase()}`;
  }
}
