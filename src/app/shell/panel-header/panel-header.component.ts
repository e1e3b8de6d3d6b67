import { Component, booleanAttribute, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { RkIconButtonComponent } from '../../kit/button/rk-icon-button.component';
import { IconRegistry } from '../../kit/icons/icon-registry';
import { ChevronRightIcon, CloseIcon } from '../../kit/icons/kit-icons';
import { RkIconComponent } from '../../kit/icons/rk-icon.component';

/** Stands on top of what opens in the bottom panel: what it is or the way back, and the way out. */
@Component({
  selector: 'app-panel-header',
  imports: [RkIconButtonComponent, RkIconComponent, TranslatePipe],
  template: `
    @if (isBackShown()) {
      <button type="button" (click)="back.emit()">
        <rk-icon [name]="chevronIcon" />{{ 'buttons.back' | translate }}
      </button>
    } @else if (title()) {
      <h2>{{ title() | translate }}</h2>
    }
    <rk-icon-button
      rk-basic
      [id]="closeId()"
      [iconName]="closeIcon"
      [aria-label]="'buttons.close' | translate"
      (triggerClick)="closeTrigger.emit()"
    />
    @if (subtitle()) {
      <p>{{ subtitle() | translate }}</p>
    }
  `,
  styleUrl: './panel-header.component.scss',
})
export class PanelHeaderComponent {
  readonly isBackShown = input(false, { transform: booleanAttribute });
  /** Translation keys. The way back takes the place of the title. */
  readonly title = input<string>();
  readonly subtitle = input<string>();
  readonly closeId = input('');

  readonly back = output();
  readonly closeTrigger = output();

  protected readonly closeIcon = CloseIcon.name;
  protected readonly chevronIcon = ChevronRightIcon.name;

  constructor() {
    inject(IconRegistry).registerIcon([ChevronRightIcon, CloseIcon]);
  }
}
