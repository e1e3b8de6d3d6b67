import { Component, computed, input, model, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { LinkEntry } from '../../core/tables/link-key';
import { RkButtonComponent } from '../../kit/button/rk-button.component';
import { SliderDotsComponent } from '../slider-dots/slider-dots.component';
import { SliderComponent } from '../slider/slider.component';

/**
 * The texts of an introduction on a sheet at the bottom of the page. It covers the whole page, so that the picture
 * behind it can be swiped as well; the page says how high the sheet is, by `--sheet-height`.
 */
@Component({
  selector: 'app-slides-sheet',
  imports: [RkButtonComponent, SliderComponent, SliderDotsComponent, TranslatePipe],
  template: `
    <app-slider [(selectedIndex)]="selectedIndex">
      @for (slide of slides(); track $index) {
        <section>
          <div>
            @if (slide.name) {
              <h2 [innerHTML]="slide.name"></h2>
            }
            <p [innerHTML]="slide.link"></p>
          </div>
        </section>
      }
    </app-slider>
    <app-slider-dots [dots]="slides()" [isAbsolute]="false" [(selectedIndex)]="selectedIndex" />
    <rk-button rk-primary (triggerClick)="next.emit()">{{
      (isLast() ? lastButton() : 'buttons.next') | translate
    }}</rk-button>
  `,
  styleUrl: './slides-sheet.component.scss',
})
export class SlidesSheetComponent {
  readonly slides = input.required<readonly LinkEntry[]>();
  readonly selectedIndex = model(0);
  /** Translation key of what the button says at the end. */
  readonly lastButton = input.required<string>();
  readonly next = output();

  protected readonly isLast = computed(() => this.selectedIndex() === this.slides().length - 1);
}
