import { Pipe, PipeTransform } from '@angular/core';
import { CounterAmount, CounterCategory } from '../../core/tables/counters';

const MEGABYTES = 1024;

/** Less than one gigabyte is shown in whole megabytes. Only for amounts that are in gigabytes. */
@Pipe({ name: 'gbToMb' })
export class GbToMbPipe implements PipeTransform {
  transform(amount: CounterAmount['amount'], category: string): CounterAmount['amount'] {
    const isSmall = category === CounterCategory.INTERNET && Number(amount) < 1;
    return isSmall ? Math.trunc(Number(amount) * MEGABYTES) : amount;
  }
}
