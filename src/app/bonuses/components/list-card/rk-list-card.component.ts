import { Component, input } from '@angular/core';
import { RkBadgeType } from '../../../kit/button/rk-badge-type';
import { RkBadgeComponent } from '../../../kit/button/rk-badge.component';
import { RkCardComponent } from '../../../kit/card/rk-card.component';

/** A picture with a name, and under it the rows that belong to it. */
@Component({
  selector: 'rk-list-card',
  imports: [RkBadgeComponent, RkCardComponent],
  template: `
    <rk-card>
      <div class="picture">
        <img alt="" loading="lazy" [src]="imageLink()" />
        @if (badgeText()) {
          <rk-badge [type]="badge">{{ badgeText() }}</rk-badge>
        }
      </div>
      <div class="texts">
        <h3 [innerHTML]="title()"></h3>
        @if (description()) {
          <p [innerHTML]="description()"></p>
        }
      </div>
      <ng-content />
    </rk-card>
  `,
  styles: `
    :host {
      display: block;
    }
    .picture {
      position: relative;
      height: 120px;
      background: var(--color-skeleton);
    }
    img {
      display: block;
      width: 100%;
      height: 100%;
      object-fit: cover;
    }
    rk-badge {
      position: absolute;
      top: var(--space-12);
      left: var(--space-12);
    }
    .texts {
      padding: var(--space-12) var(--space-16) var(--space-4);
      overflow-wrap: anywhere;
    }
    h3 {
      font: var(--type-subheading);
    }
    p {
      color: var(--color-text-muted);
      font: var(--type-small);
    }
  `,
})
export class RkListCardComponent {
  readonly imageLink = input.required<string>();
  /** Texts may hold markup. */
  readonly title = input.required<string>();
  readonly description = input<string>();
  readonly badgeText = input('');

  protected readonly badge = RkBadgeType.NEUTRAL;
}
