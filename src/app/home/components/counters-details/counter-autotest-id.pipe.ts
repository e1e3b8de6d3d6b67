import { Pipe, PipeTransform } from '@angular/core';
import { AutotestId } from '../../../core/tables/autotest-id';
import { CounterCategory } from '../../../core/tables/counters';

const ids: Readonly<Record<string, AutotestId>> = {
  [CounterCategory.INTERNET]: AutotestId.AVAILABLE_GB,
  [CounterCategory.MINUTE]: AutotestId.AVAILABLE_MIN,
  [CounterCategory.SMS]: AutotestId.AVAILABLE_SMS,
};

/** The id by which automated tests find a counter. */
@Pipe({ name: 'counterAutotestId' })
export class CounterAutotestIdPipe implements PipeTransform {
  transform(category: string, zone: string): string | null {
    const id = ids[category];
    return id ? `${id}_${zone}` : null;
  }
}
