import { Component, inject, input, output } from '@angular/core';
import { SettingControlType } from '../../../device/tables/permission';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { ChevronRightIcon } from '../../../kit/icons/kit-icons';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { RkToggleComponent } from '../../../kit/toggle/rk-toggle.component';

/**
 * One row of the settings: a switch, something to open, or a choice that the page puts into it.
 * What the page marks as `footer` stands under the description.
 */
@Component({
  selector: 'app-preference',
  imports: [RkIconComponent, RkToggleComponent],
  template: `
    <rk-icon class="icon" size="28px" [name]="icon()" />
    <div class="head">
      @if (actionType() === controls.MODAL) {
        <button type="button" (click)="clickTrigger.emit()">{{ title() }}</button>
        <rk-icon class="chevron" name="chevron_right" size="24px" />
      } @else {
        <h3>{{ title() }}</h3>
      }
      @if (actionType() === controls.TOGGLE) {
        <rk-toggle [value]="isChecked()" [aria-label]="title()" (clickTrigger)="toggleTrigger.emit($event)" />
      }
    </div>
    <ng-content />
    <p [innerHTML]="description()"></p>
    <ng-content select="[footer]" />
  `,
  styleUrl: './preference.component.scss',
})
export class PreferenceComponent {
  readonly icon = input.required<string>();
  readonly title = input.required<string>();
  /** May hold line breaks. */
  readonly description = input('');
  readonly actionType = input<SettingControlType>(SettingControlType.NO);
  readonly isChecked = input(false);

  /** The new position of the switch. */
  readonly toggleTrigger = output<boolean>();
  /** A tap anywhere on a row that opens something. */
  readonly clickTrigger = output();

  protected readonly controls = SettingControlType;

  constructor() {
    inject(IconRegistry).registerIcon([ChevronRightIcon]);
  }
}
