import { Component, booleanAttribute, computed, inject, input, output } from '@angular/core';
import { ProductTemplate } from '../../core/settings/product-template';
import { ToolbarType } from '../../core/tables/appearance';
import { MwProfile } from '../../core/tables/mw-profile';
import { ThemeService } from '../../device/appearance/theme.service';
import { ContentTechErrorComponent } from '../content-tech-error/content-tech-error.component';
import { PageComponent } from '../page/page.component';
import { ToolbarComponent } from '../toolbar/toolbar.component';
import { AddonDetailsTemplateComponent } from './addon-details-template.component';
import { AddonView, ToldDescription } from './addon-view';

/**
 * The page of an add-on or a gift, but for the bar with its buttons, which follows it. Cards are marked
 * `primary-info-cards` above the name and `secondary-info-cards` below.
 */
@Component({
  selector: 'app-addon-page',
  imports: [AddonDetailsTemplateComponent, ContentTechErrorComponent, PageComponent, ToolbarComponent],
  template: `
    <app-toolbar isBackShow [toolbarType]="toolbarType" [title]="addon()?.name ?? ''" [isCloseShow]="false" />
    <app-page specialBackground="solid" isScrollEvents [hasToolbar]="false">
      <div page>
        @if (isFailed()) {
          <app-content-tech-error [requestName]="requestName()" (techErrorChange)="triggerReload.emit()" />
        } @else {
          <app-addon-details-template
            [addon]="addon()"
            [addonTemplate]="template()"
            [addonDescription]="texts()?.productDescription"
            [isDarkTheme]="isDarkTheme"
            (triggerAccordionExpanded)="triggerAccordionExpanded.emit($event)"
          >
            <ng-content select="[primary-info-cards]" ngProjectAs="[primary-info-cards]" />
            <ng-content select="[secondary-info-cards]" ngProjectAs="[secondary-info-cards]" />
          </app-addon-details-template>
        }
      </div>
    </app-page>
  `,
  styles: `
    :host {
      display: contents;
    }
    [page] {
      padding: var(--space-16) var(--space-16) var(--space-24);
    }
  `,
})
export class AddonPageComponent {
  readonly addon = input.required<AddonView | null>();
  /** What the operator writes of it: null while it loads, empty when there is nothing. */
  readonly texts = input.required<ProductTemplate['data'] | null>();
  readonly isFailed = input(false, { transform: booleanAttribute });
  /** Which load has failed, for the error in place of the page's texts. */
  readonly requestName = input.required<MwProfile>();

  readonly triggerReload = output();
  /** A description was opened or closed. */
  readonly triggerAccordionExpanded = output<ToldDescription>();

  protected readonly isDarkTheme = inject(ThemeService).isDarkTheme;
  protected readonly toolbarType = ToolbarType.ACTIONS;
  protected readonly template = computed(() => {
    const texts = this.texts();
    return texts && (texts.templates ?? []);
  });
}
