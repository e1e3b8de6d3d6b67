import { Pipe, PipeTransform } from '@angular/core';
import { writeAmount } from '../../core/common/numbers';
import { readPrice } from '../../core/common/readers';

/** Writes an amount of money or bonuses as all texts do: "1 240", or "12.50". What is no number stays as it is. */
@Pipe({ name: 'amount' })
export class AmountPipe implements PipeTransform {
  transform(amount: number | string | null | undefined): string {
    const value = readPrice(amount);
    return value === undefined ? String(amount ?? '') : writeAmount(value);
  }
}
