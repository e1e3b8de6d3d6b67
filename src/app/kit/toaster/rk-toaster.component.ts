import { Component, computed, inject, input } from '@angular/core';
import { IconRegistry } from '../icons/icon-registry';
import { ErrorIcon, NeutralIcon, SuccessIcon } from '../icons/kit-icons';
import { RkIconComponent } from '../icons/rk-icon.component';
import { ToasterHeaderPosition, ToasterType } from './toaster-options';

const icons: Readonly<Record<`${ToasterType}`, string>> = {
  [ToasterType.NEUTRAL]: NeutralIcon.name,
  [ToasterType.INFO]: NeutralIcon.name,
  [ToasterType.ERROR]: ErrorIcon.name,
  [ToasterType.SUCCESS]: SuccessIcon.name,
};

/** A notice with an icon band: a plain card in a page, or shown above everything by `ToasterService`. */
@Component({
  selector: 'rk-toaster',
  imports: [RkIconComponent],
  template: `
    <div class="band"><rk-icon [name]="iconName()" /></div>
    <div class="content" [innerHTML]="content()"></div>
  `,
  styleUrl: './rk-toaster.component.scss',
  host: {
    '[class]': 'type()',
    '[class.floating]': 'isAnimated()',
    '[class.top]': 'headerPosition() === "top"',
    '[style.max-width]': 'maxWidth()',
    '[attr.role]': 'role()',
  },
})
export class RkToasterComponent {
  readonly type = input<`${ToasterType}`>();
  readonly content = input.required<string>();
  readonly headerPosition = input<`${ToasterHeaderPosition}`>();
  readonly isAnimated = input(false);
  readonly maxWidth = input<string>();

  protected readonly iconName = computed(() => {
    const type = this.type();
    return type ? icons[type] : '';
  });
  /** Only a notice that appears by itself is announced. */
  protected readonly role = computed(() => {
    if (!this.isAnimated()) return null;
    return this.type() === ToasterType.ERROR ? 'alert' : 'status';
  });

  constructor() {
    inject(IconRegistry).registerIcon([ErrorIcon, NeutralIcon, SuccessIcon]);
  }
}
