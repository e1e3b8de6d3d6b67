import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import {
  animationFrames,
  filter,
  map,
  mergeMap,
  pairwise,
  skip,
  startWith,
  takeUntil,
  takeWhile,
  timer,
} from 'rxjs';
import { SharedService } from '../../core/bus/shared.service';
import { SessionAccount } from '../../core/session/session-account';
import { AutotestId } from '../../core/tables/autotest-id';
import { ButtonSize } from '../../kit/button/button-size';
import { RkButtonComponent } from '../../kit/button/rk-button.component';
import { AppAnimations } from '../../kit/motion/app-animations';
import { RkMotionDirective } from '../../kit/motion/rk-motion.directive';
import { FormatPhonePipe } from '../../kit/pipes/format-phone.pipe';
import { CurrencyFormatterPipe } from '../money/currency-formatter.pipe';
import { SkeletonType } from '../skeleton/skeleton-type';
import { SkeletonComponent } from '../skeleton/skeleton.component';

const COUNT_UP_DELAY = 1000;
const COUNT_UP_DURATION = 2000;

/** The money on the active number. After a top-up it counts up to the new amount. */
@Component({
  selector: 'app-product-header',
  imports: [
    CurrencyFormatterPipe,
    FormatPhonePipe,
    RkButtonComponent,
    RkMotionDirective,
    SkeletonComponent,
    TranslatePipe,
  ],
  templateUrl: './product-header.component.html',
  styleUrl: './product-header.component.scss',
})
export class ProductHeaderComponent {
  /** Hryvnias; nothing while they are not known. */
  readonly balance = input<number | null>();
  readonly account = input<SessionAccount | null>();
  /** A translation key or the name itself. */
  readonly userName = input('');
  readonly topUp = output();

  protected readonly ids = AutotestId;
  protected readonly small = ButtonSize.SMALL;
  protected readonly skeleton = SkeletonType.BALANCE_HEADER;
  protected readonly fade = AppAnimations.confirmationSpinner;
  protected readonly shownBalance = linkedSignal(this.balance);
  protected readonly number = computed(() => this.account()?.id || this.account()?.msisdn);

  constructor() {
    // a balance that was loaded anew has the money already
    const loadedAnew$ = toObservable(this.balance).pipe(skip(1));
    inject(SharedService)
      .getTopUpValue()
      .pipe(
        filter((amount) => amount !== 0),
        mergeMap((amount) =>
          timer(COUNT_UP_DELAY).pipe(
            mergeMap(() => countUp(amount)),
            takeUntil(loadedAnew$),
          ),
        ),
        takeUntilDestroyed(),
      )
      .subscribe((step) =>
        this.shownBalance.update((balance) => (balance != null ? balance + step : balance)),
      );
  }
}

/** The steps, frame by frame, that together are the amount. */
function countUp(amount: number) {
  return animationFrames().pipe(
    map(({ elapsed }) => Math.min(elapsed / COUNT_UP_DURATION, 1)),
    takeWhile((progress) => progress < 1, true),
    startWith(0),
    pairwise(),
    map(([before, now]) => (now - before) * amount),
  );
}
