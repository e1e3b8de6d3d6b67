import { Pipe, PipeTransform, inject } from '@angular/core';
import { fillText } from '../../core/common/placeholders';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';

/** "10;7.5", the additional balance before and after, becomes what it has paid, in words. */
@Pipe({ name: 'formatAmaBalance' })
export class FormatAmaBalancePipe implements PipeTransform {
  private readonly wording = inject(WordingService);

  transform(balance: string | null | undefined): string {
    const [before, after] = (balance ?? '').split(';');
    if (!before || !after) return '';
    const cost = (Number(before) - Number(after)).toFixed(2);
    return fillText(this.wording.getWording(LinkKey.EXPENSES_TEXT_AMA_COST).name, { cost });
  }
}
