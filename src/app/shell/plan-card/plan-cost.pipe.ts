import { Pipe, PipeTransform, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { writeAmount } from '../../core/common/numbers';
import { readPrice } from '../../core/common/readers';

/** An amount with its currency; nothing when there is none. */
@Pipe({ name: 'planCost' })
export class PlanCostPipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(amount: number | string | null | undefined): string {
    const price = readPrice(amount) ?? -1;
    return price < 0 ? '' : `${writeAmount(price)} ${this.translate.instant('currency')}`;
  }
}
