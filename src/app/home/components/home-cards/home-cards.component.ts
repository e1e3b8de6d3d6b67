import { Component, inject, input } from '@angular/core';
import { MwProfile } from '../../../core/tables/mw-profile';
import { RkCardComponent } from '../../../kit/card/rk-card.component';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { TechScreenType } from '../../../shell/content-tech-error/tech-screen-type';
import { NextSteps } from '../../services/home-blocks';
import { NextTapsService } from '../../services/next-taps.service';
import { RkDynamicCardComponent } from '../dynamic-card/rk-dynamic-card.component';

/** The two small cards beside the balance, or the way to get them. */
@Component({
  selector: 'app-home-cards',
  imports: [ContentTechErrorComponent, RkCardComponent, RkDynamicCardComponent],
  template: `
    @if (steps().dynamicCards; as cards) {
      @for (card of cards; track $index) {
        <rk-dynamic-card
          [dynamicCardOptions]="card"
          [isAccent]="card.isAccent"
          [isLightText]="card.isLightText"
          (triggerSelection)="taps.handleDynamicCardClick(card, steps())"
        />
      }
    } @else {
      <rk-card>
        <app-content-tech-error [requestName]="request" [typeTechScreen]="small" />
      </rk-card>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-12);
    }
  `,
})
export class HomeCardsComponent {
  readonly steps = input.required<NextSteps>();

  protected readonly taps = inject(NextTapsService);
  protected readonly request = MwProfile.CURRENT_PLAN;
  protected readonly small = TechScreenType.SMALL;
}
