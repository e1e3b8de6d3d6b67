import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ScrollButtonComponent } from '../scroll-button/scroll-button.component';

/** Takes whoever has gone far down a long list back to its top. */
@Component({
  selector: 'app-scroll-to-top',
  imports: [ScrollButtonComponent, TranslatePipe],
  template: `
    <app-scroll-button
      isUpwards
      [label]="'to-top' | translate"
      [isShown]="isShown()"
      [style.bottom]="'calc(var(--sab) + ' + bottomPosition() + ')'"
      (triggerClick)="triggerClick.emit()"
    />
  `,
})
export class ScrollToTopComponent {
  readonly isShown = input(false);
  readonly bottomPosition = input('16px');
  readonly triggerClick = output();
}
