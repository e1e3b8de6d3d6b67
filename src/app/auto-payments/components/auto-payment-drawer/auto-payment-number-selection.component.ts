/*
 * Lets the subscriber choose the number to top up, and opens the next page once that number has
 * passed its checks. The list goes from load() to begin(), which marks a number, and confirm()
 * then asks for the number's category and limits. The choice is held twice: as an index for the
 * template and as selectedPhone in the data service for the pages that follow. With a single
 * number, begin() calls confirm() itself.
 */
import { Component, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { switchMap } from 'rxjs';
import { injectAvatars } from '../../../core/account/avatars';
import { RelatedPartyEntry } from '../../../core/account/related-party';
import { MwProfile } from '../../../core/tables/mw-profile';
import { RkAvatarComponent } from '../../../kit/avatar/rk-avatar.component';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { FormatPhonePipe } from '../../../kit/pipes/format-phone.pipe';
import { RkUserPickerComponent } from '../../../kit/user-picker/rk-user-picker.component';
import { AutoPaymentDataService } from '../../../payments/services/auto-payment-data.service';
import { AutoPaymentDrawerStep } from '../../../payments/tables/auto-payment';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { AutoPaymentAnalyticsService } from '../../services/auto-payment-analytics.service';
import { AutoPaymentDrawerService } from '../../services/auto-payment-drawer.service';
import { AutoPaymentFacadeService } from '../../services/auto-payment-facade.service';
import { AutoPaymentWorkService } from '../../services/auto-payment-work.service';
import { AutoPaymentDrawerPages } from '../../tables/auto-payment-pages';

/** Which number gets the money. Where there is nothing to choose the wizard goes on by itself. */
@Component({
  selector: 'app-auto-payment-number-selection',
  imports: [
    ContentTechErrorComponent,
    FormatPhonePipe,
    RkAvatarComponent,
    RkButtonComponent,
    RkUserPickerComponent,
    TranslatePipe,
  ],
  template: `
    @if (isFailed()) {
      <app-content-tech-error [requestName]="profile" (techErrorChange)="load()" />
    } @else {
      <h3>{{ 'auto-payment.drawer.titles.number-selection' | translate }}</h3>
      <div class="numbers">
        @for (phone of phones(); track phone.id; let index = $index) {
          <rk-user-picker
            [title]="phone.text"
            [subtitle]="phone.id | formatPhone"
            [isSelected]="index === selectedIndex()"
            (click)="select(index)"
          >
            <rk-avatar
              size="sm"
              [src]="avatars()[phone.id] || phone.imageUrl"
              [name]="data.isParentPhone(phone.id) ? undefined : phone.text"
            />
          </rk-user-picker>
        }
      </div>
      <rk-button rk-primary (triggerClick)="confirm()">{{ 'buttons.next' | translate }}</rk-button>
    }
  `,
  styles: `
    h3 {
      margin-bottom: var(--space-8);
      font: var(--type-subheading);
    }

    .numbers {
      display: flex;
      gap: var(--space-12);
      overflow: auto hidden;
      margin: 0 calc(-1 * var(--space-16)) var(--space-24);
      padding: 0 var(--space-16);
      scrollbar-width: none;
    }

    rk-user-picker {
      flex: none;
    }
  `,
})
export class AutoPaymentNumberSelectionComponent {
  private readonly analytics = inject(AutoPaymentAnalyticsService);
  private readonly drawer = inject(AutoPaymentDrawerService);
  private readonly facade = inject(AutoPaymentFacadeService);
  private readonly work = inject(AutoPaymentWorkService);
  protected readonly data = inject(AutoPaymentDataService);

  protected readonly profile = MwProfile.RELATED_PARTY;
  protected readonly phones = signal<readonly RelatedPartyEntry[]>([]);
  /**
   * Follows the list of numbers. Where it has no picture for one, the template takes the imageUrl
   * of the entry.
   */
  protected readonly avatars = injectAvatars(this.phones);
  /**
   * A position, not an id: it holds only for the present list, so begin() sets it anew for each
   * new one.
   */
  protected readonly selectedIndex = signal(0);
  /**
   * True if the request fails, and also if it brings an empty list, as there is nothing to go on
   * with in either case.
   */
  protected readonly isFailed = signal(false);

  constructor() {
    this.load();
  }

  /**
   * Also the retry of the error block, which has to disappear before the numbers are asked for
   * again.
   */
  protected load(): void {
    this.isFailed.set(false);
    this.work.ask(
      this.facade.getReceivers(),
      (phones) => this.begin(phones),
      () => this.isFailed.set(true),
    );
  }

  /**
   * Change the choice only through here, or the marked number and the one that is topped up come
   * apart.
   */
  protected select(index: number): void {
    this.selectedIndex.set(index);
    this.data.selectedPhone = this.phones()[index];
  }

  /** Without a choice there is no way back to this page. */
  protected confirm(isOnlyChoice = false): void {
    // The limits are asked for only when the category is known. An unknown category is thrown, so
    // it takes the way of a failed request, while a refusal by the limits is a plain false and
    // simply leaves the subscriber on this page.
    const isAllowed$ = this.facade.getMarketingCategory().pipe(
      switchMap((isKnown) => {
        if (!isKnown) throw new Error('Nobody knows whether the number is prepaid');
        return this.facade.checkLimits();
      }),
    );
    // No handler for failures is given, so the numbers stay on show and the button can be pressed
    // again.
    this.work.ask(isAllowed$, (isAllowed) => {
      if (!isAllowed) return;
      this.analytics.logNextStepEvent(AutoPaymentDrawerStep.NUMBER_SELECTION);
      // Read only here, after the category has been answered. Without isPRP the settings page asks
      // for no amount, so the choice of its type is left out.
      const step = this.data.isPRP
        ? AutoPaymentDrawerStep.AMOUNT_TYPE_SELECTION
        : AutoPaymentDrawerStep.SETTINGS;
      this.drawer.navigateForward(AutoPaymentDrawerPages[step], undefined, isOnlyChoice);
    });
  }

  private begin(phones: readonly RelatedPartyEntry[]): void {
    // Has to come before select(), which looks the number up in this list.
    this.phones.set(phones);
    this.isFailed.set(!phones.length);
    if (this.isFailed()) return;
    // Coming back keeps the earlier choice: if it is third in the list, known is 2. If it is
    // missing, or nothing was chosen, -1 becomes 0 and the first number is taken.
    const known = phones.findIndex(({ id }) => id === this.data.selectedPhone?.id);
    this.select(Math.max(known, 0));
    // By now select() has stored the number that the checks are about.
    if (phones.length === 1) this.confirm(true);
  }
}
