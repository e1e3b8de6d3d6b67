import { Pipe, PipeTransform } from '@angular/core';
import { TemplateItem } from '../../core/settings/product-template';
import { CostPlaceholder } from '../../core/tables/plan';

/** Leaves out the rows of a template that have nothing to say about this product. */
@Pipe({ name: 'isShowRow' })
export class IsShowRowPipe implements PipeTransform {
  transform(row: TemplateItem | null | undefined): boolean {
    if (!row) return false;
    const { title, costValue, costUnit } = row;
    const isPriceMissing =
      costValue === CostPlaceholder.RECURRENT_COST || costValue === CostPlaceholder.ONE_TIME_COST;
    const hasTitleAlone = !!title && !(costValue && costUnit);
    const hasValue = !!(costValue || costUnit) && !isPriceMissing;
    return hasTitleAlone || hasValue;
  }
}
