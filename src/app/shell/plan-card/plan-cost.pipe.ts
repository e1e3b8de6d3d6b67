import { Pipe, PipeTransform, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { readPrice } from '../../core/common/readers';

/** An amount with its currency; nothing when there is none. */
@Pipe({ name: 'planCost' })
export class PlanCostPipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(amount: number | string | null | undefined): string {
    const isPrice = (readPrice(amount) ?? -1) >= 0;
    return isPrice ? `${amount} ${this.translate.instant('currency')}` : '';
  }
}
