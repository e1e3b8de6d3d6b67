import { Component, computed, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { OWN_NUMBER, SessionAccount } from '../../core/session/session-account';
import { AutotestId } from '../../core/tables/autotest-id';
import { RkButtonComponent } from '../../kit/button/rk-button.component';
import { AppAnimations } from '../../kit/motion/app-animations';
import { RkMotionDirective } from '../../kit/motion/rk-motion.directive';
import { FormatPhonePipe } from '../../kit/pipes/format-phone.pipe';
import { injectCountedBalance } from '../money/counted-balance';
import { CurrencyFormatterPipe } from '../money/currency-formatter.pipe';
import { SkeletonType } from '../skeleton/skeleton-type';
import { SkeletonComponent } from '../skeleton/skeleton.component';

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
  /** Hryvnias. Undefined while the balance loads, null if it could not be loaded. */
  readonly balance = input<number | null>();
  readonly account = input<SessionAccount | null>();
  /** `OWN_NUMBER` or the name itself. */
  readonly userName = input('');
  /** The top-up drawer is being loaded. */
  readonly isTopUpOpening = input(false);
  readonly topUp = output();

  protected readonly ids = AutotestId;
  protected readonly ownNumber = OWN_NUMBER;
  protected readonly skeleton = SkeletonType.BALANCE_HEADER;
  protected readonly fade = AppAnimations.confirmationSpinner;
  protected readonly shownBalance = injectCountedBalance(this.balance);
  protected readonly number = computed(() => this.account()?.id || this.account()?.msisdn);
}
