/*
 * Lets the user narrow a list of personal accounts by typing digits and pick one of them. The
 * parent hands in the accounts and the loading and failure flags; the typed digits stay in a
 * private signal, and the computed list combines the two. A search also empties the two-way
 * account value, so the parent learns at once that nothing is chosen any more.
 */
import { Component, computed, inject, input, model, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BillingAccount } from '../../../core/account/personal-account.service';
import { MwProfile } from '../../../core/tables/mw-profile';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { ExpensesEvent } from '../../../device/analytics/tables/products-event';
import { RkRippleDirective } from '../../../kit/button/rk-ripple.directive';
import { RkCardComponent } from '../../../kit/card/rk-card.component';
import { ActivateIcon, SearchIcon } from '../../../kit/icons/app-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { RkImageComponent } from '../../../kit/image/rk-image.component';
import { maskDigits } from '../../../kit/input/digit-mask';
import { RkSkeletonComponent } from '../../../kit/layout/rk-skeleton.component';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { RkOutlinedInputComponent } from '../../../kit/outlined-input/rk-outlined-input.component';
import { ACCOUNT_MASK } from '../../../kit/pipes/format-personal-account.pipe';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { EntranceAnimations } from '../../../shell/motion/entrance-animations';

/** The personal account whose bill is wanted, found by its digits. */
@Component({
  selector: 'app-select-billing',
  imports: [
    ContentTechErrorComponent,
    RkCardComponent,
    RkIconComponent,
    RkImageComponent,
    RkMotionDirective,
    RkOutlinedInputComponent,
    RkRippleDirective,
    RkSkeletonComponent,
    TranslatePipe,
  ],
  templateUrl: './select-billing.component.html',
  styleUrl: './select-billing.component.scss',
})
export class SelectBillingComponent {
  readonly billings = input.required<readonly BillingAccount[]>();
  /** More accounts are being loaded. */
  readonly isLoading = input(false);
  /** Some accounts could not be loaded. */
  readonly isFailed = input(false);
  /**
   * Two-way value shared with the parent, holding the raw account id and not its masked text. An
   * empty string means that none is chosen, which EmailWizardService takes as a reason not to go
   * on.
   */
  readonly account = model.required<string>();
  readonly retry = output();

  private readonly analytics = inject(AnalyticsService);
  /**
   * Digits typed last. They start empty, and as every id includes the empty string, the whole list
   * shows before a search.
   */
  private readonly searched = signal('');

  protected readonly rise = EntranceAnimations.fadeInUp;
  protected readonly mask = ACCOUNT_MASK;
  protected readonly request = MwProfile.BILLING_LIST;
  /**
   * Matches anywhere in the unmasked id, so "23" finds "12345". The mask is applied after the
   * filter and only to the text, while the id stays raw for the choice.
   */
  protected readonly found = computed(() =>
    this.billings()
      .filter(({ id }) => id.includes(this.searched()))
      .map(({ id }) => ({ id, text: maskDigits(id, ACCOUNT_MASK) })),
  );

  constructor() {
    inject(IconRegistry).registerIcon([ActivateIcon, SearchIcon]);
  }

  /**
   * The chosen account is cleared on each call, because the new digits may filter it out of the
   * list and it would stay chosen unseen. Emptying the field brings back all accounts and is not
   * logged as a search.
   */
  protected search(digits: string): void {
    this.searched.set(digits);
    this.account.set('');
    if (digits) this.analytics.logEvent(ExpensesEvent.EXPENSES_USER_SEARCH_ACCOUNT);
  }
}
