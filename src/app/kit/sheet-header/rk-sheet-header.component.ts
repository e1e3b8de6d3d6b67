/*
 * Lays out the optional parts of a sheet's head: back button, title, close button and subtitle.
 * Each part depends on its own input, and the two buttons merely emit, so closing or going back is
 * up to the parent. The icons are registered in the constructor and then drawn by name.
 */
import { Component, booleanAttribute, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { RkIconButtonComponent } from '../button/rk-icon-button.component';
import { IconRegistry } from '../icons/icon-registry';
import { ChevronRightIcon, CloseIcon } from '../icons/kit-icons';
import { RkIconComponent } from '../icons/rk-icon.component';

/** The first line of every sheet that rises from the bottom: the way back, what it is, and the way out. */
@Component({
  selector: 'rk-sheet-header',
  imports: [RkIconButtonComponent, RkIconComponent, TranslatePipe],
  template: `
    @if (isBackShown()) {
      <button type="button" [attr.aria-label]="'kit.back' | translate" (click)="back.emit()">
        <rk-icon [name]="chevronIcon" />
        @if (!title()) {
          {{ 'kit.back' | translate }}
        }
      </button>
    }
    @if (title()) {
      <h2>{{ title() }}</h2>
    }
    @if (isClosable()) {
      <rk-icon-button
        rk-basic
        [id]="closeId()"
        [iconName]="closeIcon"
        [aria-label]="'kit.close' | translate"
        (triggerClick)="closeTrigger.emit()"
      />
    }
    @if (subtitle()) {
      <p>{{ subtitle() }}</p>
    }
  `,
  styleUrl: './rk-sheet-header.component.scss',
})
export class RkSheetHeaderComponent {
  readonly isBackShown = input(false, { transform: booleanAttribute });
  /**
   * Shown unless switched off. It has no transform, unlike isBackShown, so it takes a bound
   * boolean and not a bare attribute.
   */
  readonly isClosable = input(true);
  /**
   * Without a title the back button writes its own label beside the chevron; with one, the label
   * is left to screen readers.
   */
  readonly title = input<string>();
  readonly subtitle = input<string>();
  readonly closeId = input('');

  readonly back = output();
  readonly closeTrigger = output();

  /**
   * Both names are read from the same icons that the constructor registers, so name and
   * registration cannot drift apart.
   */
  protected readonly closeIcon = CloseIcon.name;
  protected readonly chevronIcon = ChevronRightIcon.name;

  constructor() {
    // The constructor runs before the template is first drawn, so the icons are registered by the
    // time rk-icon is given their names.
    inject(IconRegistry).registerIcon([ChevronRightIcon, CloseIcon]);
  }
}
