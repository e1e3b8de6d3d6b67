/*
 * Draws a grid of cards from a list of add-ons and emits the one that is clicked. Text, badge and
 * picture are worked out for each add-on while the template renders; as long as there is no list,
 * placeholder cards stand in for it.
 */
import { Component, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AddonItem } from '../../../core/tables/addon-item';
import { ThemeService } from '../../../device/appearance/theme.service';
import { RkBadgeType } from '../../../kit/button/rk-badge-type';
import { RkLabelComponent } from '../../../kit/label/rk-label.component';
import { RkLinkCardComponent } from '../../../kit/link-card/rk-link-card.component';
import { isContentCategory } from '../../services/addon-mapper.service';

/** Add-ons to choose from, one card for each. */
@Component({
  selector: 'app-addon-cards',
  imports: [RkLabelComponent, RkLinkCardComponent, TranslatePipe],
  template: `
    @for (addon of addons(); track addon.id) {
      <rk-label
        rk-recommended
        [title]="'products.add-ons.label.choosing-users' | translate"
        [isDisabled]="!addon.isUsersChoice"
      >
        <rk-link-card
          [title]="addon.name"
          [src]="isDarkTheme ? addon.imageDark : addon.imageLight"
          [additionalInformation]="description(addon)"
          [badgeContent]="badge(addon) | translate"
          [badgeType]="addon.continue ? types.NEUTRAL : types.ACCENT"
          (click)="choose.emit(addon)"
        />
      </rk-label>
    }
    @if (!addons()) {
      @for (placeholder of placeholders; track $index) {
        <rk-link-card [title]="null" />
      }
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-12);
    }
  `,
})
export class AddonCardsComponent {
  /** The add-ons to show; null or undefined while they are loading. */
  readonly addons = input<readonly AddonItem[] | null>();
  readonly choose = output<AddonItem>();

  /**
   * Read once, when the component is created; the template picks the picture of each card by this
   * copy.
   */
  protected readonly isDarkTheme = inject(ThemeService).isDarkTheme;
  protected readonly types = RkBadgeType;
  /**
   * Only the length counts: eight cards without a title show while the list is null or undefined.
   * An empty list shows none.
   */
  protected readonly placeholders = Array.from({ length: 8 });

  /**
   * For apps of partners, whose price is only named in the app itself, the description shows instead of it.
   */
  protected description({ category, description, price }: AddonItem): string {
    return (isContentCategory(category) ? description : price.showPrice) ?? '';
  }

  /**
   * An add-on that is to be continued shows its own label, whatever its category, and the template
   * colours it NEUTRAL. Otherwise the text is the state in `process`, which content categories
   * leave out.
   */
  protected badge(addon: AddonItem): string {
    if (addon.continue) return addon.label || '';
    return isContentCategory(addon.category) ? '' : (addon.process ?? '');
  }
}
