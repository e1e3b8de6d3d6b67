import { Component, booleanAttribute, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { sortByKey } from '../../core/common/lists';
import { TemplateItem } from '../../core/settings/product-template';
import { CostPlaceholder } from '../../core/tables/plan';
import { UnlimitedLightIcon } from '../../kit/icons/app-icons';
import { IconRegistry } from '../../kit/icons/icon-registry';
import { RkIconComponent } from '../../kit/icons/rk-icon.component';
import { IsShowRowPipe } from './is-show-row.pipe';

const PLACEHOLDERS: readonly (string | undefined)[] = Object.values(CostPlaceholder);

/** What a plan, an add-on or a gift consists of, in the operator's own rows. */
@Component({
  selector: 'app-template-list',
  imports: [IsShowRowPipe, RkIconComponent, TranslatePipe],
  templateUrl: './template-list.component.html',
  styleUrl: './template-list.component.scss',
  host: { '[class.service]': 'service()' },
})
export class TemplateListComponent {
  /** The sections of the operator's template. Only the rows of the first one show. */
  readonly template = input<readonly { readonly data?: readonly TemplateItem[] }[]>();
  /** Draws the rows as those of an add-on or a gift, not of a plan. */
  readonly service = input(false, { transform: booleanAttribute });

  protected readonly rows = computed(() => sortByKey(this.template()?.[0]?.data ?? [], 'order', true));

  constructor() {
    inject(IconRegistry).registerIcon([UnlimitedLightIcon]);
  }

  /** False for a price that is not known, which is left out. */
  protected hasCost({ costValue }: TemplateItem): boolean {
    return !PLACEHOLDERS.includes(costValue);
  }
}
