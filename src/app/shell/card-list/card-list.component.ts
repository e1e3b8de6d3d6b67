import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ProductDescriptionItem } from '../../core/settings/product-template';
import { ThemeService } from '../../device/appearance/theme.service';
import { IconRegistry } from '../../kit/icons/icon-registry';
import { UnlimitedIcon } from '../../kit/icons/kit-icons';
import { RkIconComponent } from '../../kit/icons/rk-icon.component';

/** What comes along with a product, row by row, in the operator's words. */
@Component({
  selector: 'app-card-list',
  imports: [RkIconComponent, TranslatePipe],
  templateUrl: './card-list.component.html',
  styleUrl: './card-list.component.scss',
})
export class CardListComponent {
  readonly list = input<readonly ProductDescriptionItem[] | null>();

  private readonly theme = inject(ThemeService);

  constructor() {
    inject(IconRegistry).registerIcon([UnlimitedIcon]);
  }

  protected pictureOf({ iconDark, iconLight }: ProductDescriptionItem): string | undefined {
    return (this.theme.isDarkTheme && iconDark) || iconLight;
  }
}
