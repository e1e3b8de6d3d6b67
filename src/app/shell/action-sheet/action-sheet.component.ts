import { Component, inject, input } from '@angular/core';
import { ModalRole } from '../../core/tables/modal-role';
import { DrawerRef } from '../../kit/drawer/drawer-ref';
import { ActionButtonsComponent, ActionSheetButton } from './action-buttons.component';

/** A drawer with a list of things to do; it answers with the one that was chosen. */
@Component({
  selector: 'app-action-sheet',
  imports: [ActionButtonsComponent],
  template: '<app-action-buttons [buttons]="buttons()" (chooseAction)="handleChoose($event)" />',
})
export class ActionSheetComponent {
  readonly buttons = input<readonly ActionSheetButton[]>([]);

  private readonly drawer: DrawerRef = inject(DrawerRef);

  protected handleChoose(event: ModalRole): void {
    this.drawer.dismiss({ event });
  }
}
