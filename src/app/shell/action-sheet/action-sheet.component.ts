import { Component, inject, input } from '@angular/core';
import { DrawerRef } from '../../kit/drawer/drawer-ref';
import { ActionButtonsComponent, ActionSheetButton } from './action-buttons.component';

/** Body of a drawer that offers actions and answers with the chosen one. */
@Component({
  selector: 'app-action-sheet',
  imports: [ActionButtonsComponent],
  template: `<app-action-buttons [buttons]="buttons()" (chooseAction)="drawer.dismiss({ event: $event })" />`,
  styles: `
    :host {
      display: block;
      padding-bottom: calc(var(--sab) + var(--space-16));
    }
  `,
})
export class ActionSheetComponent {
  readonly buttons = input<readonly ActionSheetButton[]>();

  protected readonly drawer: DrawerRef = inject(DrawerRef);
}
