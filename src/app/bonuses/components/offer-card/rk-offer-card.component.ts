import { Component, inject, input } from '@angular/core';
import { RkTappableDirective } from '../../../kit/base/rk-tappable.directive';
import { RkBadgeType } from '../../../kit/button/rk-badge-type';
import { RkBadgeComponent } from '../../../kit/button/rk-badge.component';
import { RkRippleDirective } from '../../../kit/button/rk-ripple.directive';
import { RkCardComponent } from '../../../kit/card/rk-card.component';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { ChevronRightIcon } from '../../../kit/icons/kit-icons';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { RkSkeletonComponent } from '../../../kit/layout/rk-skeleton.component';
import { KitAnimations } from '../../../kit/motion/kit-animations';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { RkBannerComponent } from '../banner/rk-banner.component';

/** A personal offer in the inbox; screens listen to a click on it. Without a title it is still loading. */
@Component({
  selector: 'rk-offer-card',
  imports: [
    RkBadgeComponent,
    RkBannerComponent,
    RkCardComponent,
    RkIconComponent,
    RkMotionDirective,
    RkRippleDirective,
    RkSkeletonComponent,
  ],
  hostDirectives: [RkTappableDirective],
  host: {
    '[attr.aria-busy]': '!title()',
    // while the card is loading there is nothing to tap
    '[attr.role]': 'title() ? "button" : null',
    '[attr.tabindex]': 'title() ? 0 : null',
  },
  template: `
    <rk-card rkRipple [disableRipple]="!title()">
      @if (bannerSrc(); as src) {
        <rk-banner alt="" [src]="src" />
      } @else if (!title()) {
        <rk-skeleton class="banner" />
      }
      @if (title()) {
        <div class="content" [rkMotion]="motion" [rkMotionParams]="{ enterDelay: 0 }">
          <rk-icon size="32px" [name]="iconName()" />
          <div class="texts">
            <h2 [innerHTML]="title()"></h2>
            @if (footnote()) {
              <p [innerHTML]="footnote()"></p>
            }
          </div>
          <div class="action">
            @if (badgeContent()) {
              <rk-badge [type]="badgeType()">{{ badgeContent() }}</rk-badge>
            }
            <rk-icon class="trailing" size="32px" [name]="chevron" />
          </div>
        </div>
      } @else {
        <div class="content">
          <rk-skeleton class="round" />
          <div class="texts"><rk-skeleton /><rk-skeleton /></div>
        </div>
      }
    </rk-card>
  `,
  styleUrl: './rk-offer-card.component.scss',
})
export class RkOfferCardComponent {
  readonly iconName = input.required<string>();
  /** Markup, as the footnote is. */
  readonly title = input.required<string>();
  readonly footnote = input<string>();
  readonly bannerSrc = input<string>();
  readonly badgeType = input<`${RkBadgeType}`>(RkBadgeType.NEW);
  readonly badgeContent = input<string>();

  protected readonly chevron = ChevronRightIcon.name;
  protected readonly motion = KitAnimations.opacity;

  constructor() {
    inject(IconRegistry).registerIcon([ChevronRightIcon]);
  }
}
