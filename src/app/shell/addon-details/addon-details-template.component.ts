import { Component, booleanAttribute, computed, input, linkedSignal, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { sortByKey } from '../../core/common/lists';
import { ProductDescription, TemplateItem, TemplateSection } from '../../core/settings/product-template';
import { ProductDescriptionKind } from '../../core/tables/plan';
import { RkAccordionComponent } from '../../kit/accordion/rk-accordion.component';
import { RkBadgeComponent } from '../../kit/button/rk-badge.component';
import { KitAnimations } from '../../kit/motion/kit-animations';
import { RkMotionDirective } from '../../kit/motion/rk-motion.directive';
import { CardListComponent } from '../card-list/card-list.component';
import { SkeletonTemplateComponent } from '../skeleton-template/skeleton-template.component';
import { IsShowRowPipe } from '../template-list/is-show-row.pipe';
import { TemplateListComponent } from '../template-list/template-list.component';
import { AddonBadgeTypePipe } from './addon-badge-type.pipe';
import { defaultPictureOf } from './addon-picture';
import { AddonView, ToldDescription, isContentService } from './addon-view';
import { DescriptionListComponent } from './description-list.component';
import { TemplateByTypePipe } from './template-by-type.pipe';

/**
 * Body of the page of an add-on. The page puts its own cards into it, marked `primary-info-cards` above the name and
 * `secondary-info-cards` below.
 */
@Component({
  selector: 'app-addon-details-template',
  imports: [
    AddonBadgeTypePipe,
    CardListComponent,
    DescriptionListComponent,
    IsShowRowPipe,
    RkAccordionComponent,
    RkBadgeComponent,
    RkMotionDirective,
    SkeletonTemplateComponent,
    TemplateByTypePipe,
    TemplateListComponent,
    TranslatePipe,
  ],
  templateUrl: './addon-details-template.component.html',
  styleUrl: './addon-details-template.component.scss',
})
export class AddonDetailsTemplateComponent {
  readonly addon = input<AddonView | null>();
  /** Null while it loads; an empty list when the operator has written nothing. */
  readonly addonTemplate = input<readonly TemplateSection[] | null>();
  readonly addonDescription = input<readonly ProductDescription[] | null>();
  readonly isDarkTheme = input(false, { transform: booleanAttribute });

  /** A description was opened or closed. */
  readonly triggerAccordionExpanded = output<ToldDescription>();

  protected readonly kinds = ProductDescriptionKind;
  protected readonly fade = KitAnimations.opacity;
  protected readonly isContent = computed(() => isContentService(this.addon()));
  protected readonly badge = computed(() => {
    const { label, process, endDate } = this.addon() ?? {};
    return label || process || endDate || '';
  });
  private readonly defaultPicture = computed(() => defaultPictureOf(this.addon()?.category?.type));
  /** The add-on's own picture, or the default one if that is missing. */
  protected readonly picture = linkedSignal(
    () => this.addon()?.productCharacteristics?.imageUrl || this.defaultPicture(),
  );
  protected readonly isPictureShown = linkedSignal(() => this.picture() === this.defaultPicture());

  protected showDefaultPicture(): void {
    this.picture.set(this.defaultPicture());
  }

  protected sorted(items: readonly TemplateItem[] | undefined): readonly TemplateItem[] | undefined {
    return items && sortByKey(items, 'order', true);
  }
}
