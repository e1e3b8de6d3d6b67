import { Pipe, PipeTransform } from '@angular/core';
import { Plan } from '../../core/account/plan';
import { sortByOrder } from '../../core/common/readers';
import { TemplateItem } from '../../core/settings/product-template';
import { ProductDescriptionKind } from '../../core/tables/plan';

/** What a plan gives each month, in short; null while that is not known. */
@Pipe({ name: 'planTemplate' })
export class PlanTemplatePipe implements PipeTransform {
  transform(plan: Plan | null | undefined): TemplateItem[] | null {
    if (!plan?.template) return null;
    const monthly = plan.template.data?.templates?.find(
      ({ type }) => type === ProductDescriptionKind.MONTHLY_PLAN,
    );
    return sortByOrder(monthly?.data ?? [], ({ order }) => order).filter(({ shortTitle }) => shortTitle);
  }
}
