import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { UserIcon } from '../icons/first-icons';
import { IconRegistry } from '../icons/icon-registry';
import { IconSize } from '../icons/icon-size';
import { RkIconComponent } from '../icons/rk-icon.component';
import { isPictureMissing } from '../image/placeholder';
import { FirstLetterPipe } from '../pipes/first-letter.pipe';

export type AvatarSize = 'md' | 'sm';

/** Who a number belongs to: a picture, else the initials of a name, else a person. */
@Component({
  selector: 'rk-avatar',
  imports: [FirstLetterPipe, RkIconComponent],
  host: { '[class]': 'size()' },
  template: `
    @if (src()) {
      <!-- a new element for each: the old picture would stay until the next one has come -->
      @for (picture of [src()]; track picture) {
        <img
          alt="avatar"
          [hidden]="isMissing()"
          [src]="picture"
          (error)="onPicture($event)"
          (load)="onPicture($event)"
        />
      }
    }
    @if (isMissing()) {
      @if (name() | firstLetter; as initials) {
        <span aria-hidden="true">{{ initials }}</span>
      } @else {
        <rk-icon name="user" [size]="iconSize()" />
      }
    }
  `,
  styleUrl: './rk-avatar.component.scss',
})
export class RkAvatarComponent {
  readonly size = input<AvatarSize>('md');
  readonly src = input<string>();
  readonly name = input<string>();

  protected readonly iconSize = computed(() => (this.size() === 'md' ? IconSize.SIZE_48 : IconSize.SIZE_24));

  protected readonly isMissing = linkedSignal(() => !this.src());

  constructor() {
    inject(IconRegistry).registerIcon([UserIcon]);
  }

  protected onPicture(event: Event): void {
    this.isMissing.set(isPictureMissing(event));
  }
}
