import { Component, OnInit, inject, input, model, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { RkImageComponent } from '../../kit/image/rk-image.component';
import { RkMotionDirective } from '../../kit/motion/rk-motion.directive';
import { RkOutlinedInputComponent } from '../../kit/outlined-input/rk-outlined-input.component';
import { EntranceAnimations } from '../motion/entrance-animations';
import { isEmailAddress } from './email-address';

/** Asks for the e-mail address to which something is to be sent. */
@Component({
  selector: 'app-select-email',
  imports: [RkImageComponent, RkMotionDirective, RkOutlinedInputComponent, TranslatePipe],
  template: `
    <rk-image name="mail_hi_light" [rkMotion]="rise" [rkMotionParams]="{ from: 10, delay: 50 }" />
    <div
      class="title"
      [innerHTML]="titleText() | translate"
      [rkMotion]="rise"
      [rkMotionParams]="{ from: 20, delay: 150 }"
    ></div>
    <rk-outlined-input
      type="email"
      [maxLength]="64"
      [label]="'email.email-label' | translate"
      [value]="value()"
      [error]="errorText()"
      [rkMotion]="rise"
      [rkMotionParams]="{ from: 20, delay: 150 }"
      (valueChange)="check($event)"
      (triggerClear)="clear()"
    />
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--space-24);
      align-items: center;
    }

    .title {
      color: var(--color-text-muted);
      text-align: center;
      text-wrap: balance;
      overflow-wrap: anywhere;
    }

    rk-outlined-input {
      width: 100%;
    }
  `,
})
export class SelectEmailComponent implements OnInit {
  readonly value = model('');
  readonly errorText = model('');
  /** Translation key, or the text itself; it may hold markup. */
  readonly titleText = input.required<string>();

  /** True while the address is not complete, so that the screen locks its button. */
  readonly isDisabled = output<boolean>();

  private readonly wording = inject(WordingService);

  protected readonly rise = EntranceAnimations.fadeInUp;

  ngOnInit(): void {
    this.isDisabled.emit(!this.value());
  }

  protected check(text: string): void {
    const isAddress = isEmailAddress(text);
    this.value.set(text);
    this.errorText.set(isAddress ? '' : this.wording.getWording(LinkKey.EXPENSES_VALID_EMAIL).link);
    this.isDisabled.emit(!isAddress);
  }

  protected clear(): void {
    this.value.set('');
    this.errorText.set('');
    this.isDisabled.emit(true);
  }
}
