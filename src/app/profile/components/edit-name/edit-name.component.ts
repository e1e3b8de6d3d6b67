import { Component, inject, input, linkedSignal, signal } from '@angular/core';
import { Observable, defer } from 'rxjs';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { DrawerRef } from '../../../kit/drawer/drawer-ref';
import { RkSpinnerComponent } from '../../../kit/spinner/rk-spinner.component';
import { ActionCardComponent } from '../../../shell/action-card/action-card.component';
import { PhoneNameComponent } from '../../../shell/phone-name/phone-name.component';

/** Body of the drawer in which a number gets another name. */
@Component({
  selector: 'app-edit-name',
  imports: [ActionCardComponent, PhoneNameComponent, RkSpinnerComponent],
  template: `
    @switch (state()) {
      @case ('saving') {
        <rk-spinner />
      }
      @case ('saved') {
        <app-action-card
          [imagesRoot]="['check_hi_light']"
          [title]="success.name"
          [description]="success.link"
          cancelBtnText="buttons.ok"
          (cancelBtnEvent)="drawer.dismiss()"
        />
      }
      @default {
        <app-phone-name [editValue]="name()" (handleSubmit)="save($event)" />
      }
    }
  `,
  styleUrl: './edit-name.component.scss',
})
export class EditNameComponent {
  readonly account = input<{ readonly text?: string }>({});
  /** Stores the name. Runs to its end even if the drawer is closed, and shows its failures itself. */
  readonly carryOut = input.required<(name: string) => Observable<unknown>>();

  protected readonly drawer: DrawerRef = inject(DrawerRef);
  protected readonly success = inject(WordingService).getWording(LinkKey.CHANGE_NAME_SUCCESS);

  /** The name in the field. It stays there if it could not be stored. */
  protected readonly name = linkedSignal(() => this.account().text ?? '');
  protected readonly state = signal<'editing' | 'saving' | 'saved'>('editing');

  protected save(name: string): void {
    this.name.set(name);
    this.state.set('saving');
    defer(() => this.carryOut()(name)).subscribe({
      complete: () => this.state.set('saved'),
      error: () => this.state.set('editing'),
    });
  }
}
