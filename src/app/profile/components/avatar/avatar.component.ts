import { Component, booleanAttribute, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { RkAvatarComponent } from '../../../kit/avatar/rk-avatar.component';
import { EditIcon, PlusIcon } from '../../../kit/icons/common-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { RkSkeletonComponent } from '../../../kit/layout/rk-skeleton.component';

/** The picture of a number, which a tap changes. */
@Component({
  selector: 'app-avatar',
  imports: [RkAvatarComponent, RkIconComponent, RkSkeletonComponent, TranslatePipe],
  template: `
    <button
      type="button"
      [attr.aria-label]="(avatar() ? 'profile.change-avatar' : 'profile.add-avatar') | translate"
      [disabled]="isLoadProcess()"
      (click)="handleCamera.emit()"
    >
      @if (isLoadProcess()) {
        <rk-skeleton />
      } @else {
        <rk-avatar [src]="avatar()" [name]="name()" />
      }
      <span class="badge"><rk-icon size="16px" [name]="plusIcon()" /></span>
    </button>
  `,
  styleUrl: './avatar.component.scss',
})
export class AvatarComponent {
  readonly name = input<string>();
  /** A data URL, or nothing. */
  readonly avatar = input<string>();
  /** A new picture is being sent. */
  readonly isLoadProcess = input(false, { transform: booleanAttribute });

  readonly handleCamera = output();

  protected readonly plusIcon = computed(() => (this.avatar() ? EditIcon.name : PlusIcon.name));

  constructor() {
    inject(IconRegistry).registerIcon([EditIcon, PlusIcon]);
  }
}
