import { Injectable, Pipe, PipeTransform, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { roundNumber, writeAmount } from '../../core/common/numbers';

const THOUSAND = 1000;
const MILLION = 1_000_000;
/** From this amount on, the short form counts in thousands. */
const SHORTENED = 10_000;

/**
 * Writes money: 1234.5 becomes "1 234.50". The short form is markup for the big figures of the home page; its classes
 * are "integer", "decimal" and "with-margin". Services inject the pipe too.
 */
@Injectable({ providedIn: 'root' })
// not pure, as the words for thousands and millions change with the language
@Pipe({ name: 'currencyFormatter', pure: false })
export class CurrencyFormatterPipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(amount: number | null | undefined, compact = false): string {
    if (typeof amount !== 'number' || !Number.isFinite(amount)) return '';
    const rounded = roundNumber(amount);
    return compact ? this.shorten(rounded) : writeAmount(rounded, true);
  }

  private shorten(amount: number): string {
    const size = Math.abs(amount);
    if (size < THOUSAND) {
      const [integer, decimals] = amount.toFixed(2).split('.');
      return `${part('integer', integer)}.${part('decimal', decimals)}`;
    }
    if (size < SHORTENED) return writeAmount(Math.floor(amount));
    return size < MILLION
      ? this.count(String(Math.trunc(amount / THOUSAND)), 'value-format.thousands')
      : this.count((amount / MILLION).toFixed(2), 'value-format.million');
  }

  private count(figure: string, unit: string): string {
    const word: string = this.translate.instant(unit);
    return part('integer', figure) + part('decimal with-margin', word);
  }
}

function part(name: string, text: string): string {
  return `<span class="${name}">${text}</span>`;
}
