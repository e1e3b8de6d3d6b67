import { booleanAttribute, Component, inject, input, linkedSignal } from '@angular/core';
import { RkTappableDirective } from '../base/rk-tappable.directive';
import { RkBadgeType } from '../button/rk-badge-type';
import { RkBadgeComponent } from '../button/rk-badge.component';
import { RkRippleDirective } from '../button/rk-ripple.directive';
import { RkCardComponent } from '../card/rk-card.component';
import { TitleSize } from '../card/title-size';
import { IconRegistry } from '../icons/icon-registry';
import { ChevronRightIcon } from '../icons/kit-icons';
import { RkIconComponent } from '../icons/rk-icon.component';
import { RkSkeletonComponent } from '../layout/rk-skeleton.component';
import { KitAnimations } from '../motion/kit-animations';
import { RkMotionDirective } from '../motion/rk-motion.directive';

const WEB_ADDRESS = /https?:\/\/([\w-]+\.)+[\w-]{2,}/i;

/** A card that leads somewhere; screens listen to a click on it. Without a title it is still loading. */
@Component({
  selector: 'rk-link-card',
  imports: [
    RkBadgeComponent,
    RkCardComponent,
    RkIconComponent,
    RkMotionDirective,
    RkRippleDirective,
    RkSkeletonComponent,
  ],
  hostDirectives: [RkTappableDirective],
  host: {
    '[attr.aria-busy]': '!title()',
    // nothing to tap yet while it is loading
    '[attr.role]': 'title() ? "button" : null',
    '[attr.tabindex]': 'title() ? 0 : null',
  },
  templateUrl: './rk-link-card.component.html',
  styleUrl: './rk-link-card.component.scss',
})
export class RkLinkCardComponent {
  readonly title = input.required<string | null | undefined>();
  readonly titleSize = input<`${TitleSize}`>(TitleSize.LARGE);
  /** Address of a picture, or the name of an icon. */
  readonly src = input<string>();
  readonly additionalInformation = input<string>();
  /** Shows what the screen has put inside the card. */
  readonly isAdditionalContent = input(false, { transform: booleanAttribute });
  readonly footnote = input<string>();
  readonly badgeContent = input<string>();
  readonly badgeType = input<`${RkBadgeType}`>(RkBadgeType.ACCENT);
  readonly trailingIcon = input(ChevronRightIcon.name);

  /** Once a card has had a picture, no icon takes its place. */
  protected readonly picture = linkedSignal<string | undefined, string | undefined>({
    source: this.src,
    computation: (src, before) => (src && WEB_ADDRESS.test(src) ? src : before?.value),
  });
  protected readonly motion = KitAnimations.opacity;

  constructor() {
    inject(IconRegistry).registerIcon([ChevronRightIcon]);
  }
}
