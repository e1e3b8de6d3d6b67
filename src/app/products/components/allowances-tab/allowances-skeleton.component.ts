/*
 * Draws grey placeholders in the layout of the real content, with no inputs and no logic. There
 * are three zones in a row, then two categories with a title and a card of three counters each,
 * which makes six counters of two lines.
 */
import { Component } from '@angular/core';
import { RkCardComponent } from '../../../kit/card/rk-card.component';
import { RkSkeletonComponent } from '../../../kit/layout/rk-skeleton.component';
import { SkeletonComponent } from '../../../shell/skeleton/skeleton.component';

/** Stands in place of the zones and counters while they load. */
@Component({
  selector: 'app-allowances-skeleton',
  imports: [RkCardComponent, RkSkeletonComponent, SkeletonComponent],
  template: `
    <div class="zones">
      @for (zone of three; track zone) {
        <rk-skeleton />
      }
    </div>
    @for (category of [1, 2]; track category) {
      <rk-skeleton class="title" />
      <rk-card>
        @for (counter of three; track counter) {
          <app-skeleton type="simple-full" [lines]="[100, 50]" />
        }
      </rk-card>
    }
  `,
  styles: `
    :host {
      display: block;
      padding-inline: var(--space-16);
    }
    .zones {
      display: flex;
      gap: var(--space-8);
      overflow: hidden;
    }
    .zones rk-skeleton {
      flex: none;
      width: 150px;
      height: 44px;
      border-radius: var(--radius-round);
    }
    .title {
      width: 96px;
      height: 20px;
      margin: var(--space-24) 0 var(--space-12);
    }
    rk-card {
      display: grid;
      gap: var(--space-24);
      padding: var(--space-16);
    }
    app-skeleton {
      height: auto;
    }
  `,
})
export class AllowancesSkeletonComponent {
  /**
   * Only the length and the distinct values matter, as the loops track by value. Zones and
   * counters share this array, so a change of its length alters both.
   */
  protected readonly three = [1, 2, 3];
}
