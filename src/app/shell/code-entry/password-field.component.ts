import {
  Component,
  afterNextRender,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationStart, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { Subject, filter, switchMap, takeUntil, timer } from 'rxjs';
import { NetworkService } from '../../device/network.service';
import { RkButtonComponent } from '../../kit/button/rk-button.component';
import { RkMotionDirective } from '../../kit/motion/rk-motion.directive';
import { FloatButtonComponent } from '../float-button/float-button.component';
import { EntranceAnimations } from '../motion/entrance-animations';
import { clockText, secondsLeft } from './countdown';
import { RkSegmentedInputComponent } from './rk-segmented-input.component';

/** Milliseconds after which another SMS may be asked for. */
export const RESEND_TIME = 30_000;
/** Milliseconds before the code of an SMS is filled in: by then the page has arrived, and people see it. */
const FILL_DELAY = 500;
const STILL = { from: 0, duration: 0, delay: 0 };
const RISING = {
  boxes: { from: 10, duration: 500, delay: 50 },
  others: { from: 20, duration: 500, delay: 150 },
};
const LENGTHS = { otp: 4, puk: 8 } as const;
/** Codes that were filled in already: a field that is drawn anew after a failure must not send them again. */
const taken = new WeakSet<readonly string[]>();

/** An SMS code or the PUK of a SIM card. */
export type CodeType = keyof typeof LENGTHS;

export interface EnteredCode {
  readonly value: string;
  readonly type: CodeType;
}

/**
 * Takes a code and hands it over as soon as it is complete. Hints and links inside the element stand under the boxes.
 * `injectSmsCode` reads the SMS.
 */
@Component({
  selector: 'app-password-field',
  imports: [
    FloatButtonComponent,
    RkButtonComponent,
    RkMotionDirective,
    RkSegmentedInputComponent,
    TranslatePipe,
  ],
  templateUrl: './password-field.component.html',
  styleUrl: './password-field.component.scss',
})
export class PasswordFieldComponent {
  readonly type = input<CodeType>('otp');
  /** How many digits the code has, if not the usual number. */
  readonly codeLength = input<number>();
  /** Milliseconds until the first resend. */
  readonly smsTime = input<number>();
  /** The digits of an SMS; each new list fills the boxes. */
  readonly retrievedSms = input<readonly string[]>();
  /** Shows the button that sends another SMS, or the PUK. */
  readonly showFloatBtn = input(true);
  /** A translation key; the time until then takes the place of {{value}}. */
  readonly resendText = input('otp.receive-sms');
  /** The page asks for nothing but the code, so the button for another SMS stands right under the hints. */
  readonly isOtpPage = input(false, { transform: booleanAttribute });
  readonly showAnimation = input(false, { transform: booleanAttribute });
  /** Empties the boxes when it turns true. */
  readonly clearValue = input(false);
  /** Opens the keyboard when it turns true. */
  readonly isInputFocused = input(false, { transform: booleanAttribute });
  readonly isFloatingIgnored = input(false, { transform: booleanAttribute });

  readonly submitForm = output<EnteredCode>();
  readonly otpValue = output<string>();
  readonly resendOtp = output();
  readonly focusInput = output<boolean>();

  protected readonly code = signal('');
  protected readonly length = computed(() => this.codeLength() ?? LENGTHS[this.type()]);
  protected readonly remaining = signal<number | undefined>(undefined);
  protected readonly clock = computed(() => clockText(this.remaining()));
  protected readonly rise = EntranceAnimations.fadeInUp;
  protected readonly motion = computed(() =>
    this.showAnimation() ? RISING : { boxes: STILL, others: STILL },
  );

  private readonly network = inject(NetworkService);
  private readonly boxes = viewChild.required(RkSegmentedInputComponent);
  private readonly countdown = new Subject<number>();

  constructor() {
    // the focus comes late, and must not leave a page that was opened meanwhile
    const left$ = inject(Router).events.pipe(filter((event) => event instanceof NavigationStart));
    this.countdown
      .pipe(
        switchMap((time) => secondsLeft(time)),
        takeUntilDestroyed(),
      )
      .subscribe((remaining) => this.remaining.set(remaining));
    afterNextRender(() => {
      const time = this.smsTime();
      if (time !== undefined) this.countdown.next(time);
    });
    effect((onCleanup) => {
      const digits = this.retrievedSms();
      if (!digits || taken.has(digits) || untracked(this.type) !== 'otp') return;
      const filling = setTimeout(() => this.fill(digits), FILL_DELAY);
      onCleanup(() => clearTimeout(filling));
    });
    effect((onCleanup) => {
      if (!this.isInputFocused()) return;
      const opening = timer(FILL_DELAY)
        .pipe(takeUntil(left$))
        .subscribe(() => this.boxes().focus());
      onCleanup(() => opening.unsubscribe());
    });
    effect(() => {
      if (this.clearValue()) untracked(() => this.clear());
    });
  }

  protected onChange(code: string): void {
    this.code.set(code);
    if (code.length === this.length()) this.submit();
  }

  protected submit(): void {
    const value = this.code();
    this.otpValue.emit(value);
    this.submitForm.emit({ value, type: this.type() });
  }

  protected resend(): void {
    this.clear();
    // without a connection no SMS is sent: the subscriber can try again at once
    if (this.network.isNetworkConnected) this.countdown.next(RESEND_TIME);
    this.resendOtp.emit();
  }

  private clear(): void {
    if (this.code()) this.boxes().clear();
  }

  /** A longer text is filled in but not sent: the subscriber has to see whether it begins with the code. */
  private fill(digits: readonly string[]): void {
    taken.add(digits);
    const code = digits.join('').slice(0, this.length());
    if (code === this.code()) return;
    this.code.set(code);
    if (digits.length === this.length()) this.submit();
  }
}
