import { Component, booleanAttribute, computed, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { sortByKey } from '../../../core/common/lists';
import { ModalRole } from '../../../core/tables/modal-role';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { DrawerRef } from '../../../kit/drawer/drawer-ref';
import { RkRadioComponent } from '../../../kit/radio/rk-radio.component';
import { AccessLevel, RoleEntry, UserRole } from '../../tables/role';

/** The roles of corporate numbers in a drawer: to read about them, or to pick one. */
@Component({
  selector: 'app-roles',
  imports: [RkButtonComponent, RkRadioComponent, TranslatePipe],
  templateUrl: './roles.component.html',
  styleUrl: './roles.component.scss',
})
export class RolesComponent {
  readonly roles = input<readonly RoleEntry[]>([]);
  readonly type = input<AccessLevel>();
  readonly currentRole = input<UserRole>();
  readonly sliceFromStart = input(true);
  readonly sliceCount = input(0);
  readonly selectable = input(false, { transform: booleanAttribute });
  readonly submitBtnText = input<string>();
  readonly cancelBtnText = input<string>();

  private readonly drawer: DrawerRef = inject(DrawerRef);

  protected readonly picked = signal<RoleEntry | null>(null);
  protected readonly shown = computed(() => {
    const roles = sortByKey(this.roles(), 'order', true);
    const count = this.sliceCount();
    const isWithoutHighest = this.sliceFromStart() && count > 0;
    return (isWithoutHighest ? roles.slice(0, -count) : roles.slice(-count)).reverse();
  });

  protected isMarked({ role }: RoleEntry): boolean {
    return role === (this.picked() ?? this.currentRole())?.role;
  }

  protected onSubmit(): void {
    const data = this.picked();
    if (data) this.drawer.dismiss({ event: ModalRole.SUBMIT, data });
  }

  protected onCancel(): void {
    this.drawer.dismiss();
  }
}
