/*
 * Invites the subscriber to rate the app in the store of his platform, and tells the operator that
 * he likes it. A tap on the main button opens the store and then sends the answer; `isSending`
 * blocks the button meanwhile. Success asks the parent to close through `closeTrigger`, as the
 * "later" button does without sending anything.
 */
import { Component, computed, inject, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { finalize } from 'rxjs';
import { fillHtml } from '../../../core/common/placeholders';
import { ErrorToasterService } from '../../../core/middleware/error-toaster.service';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { MarketService } from '../../../device/market.service';
import { BRIDGE } from '../../../device/plugins/bridge';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RateAppService } from '../../services/rate-app.service';
import { RateAppAnswer } from '../../tables/rate-app';

/** Asks who likes the app to say so in the store. */
@Component({
  selector: 'app-rate-app-like',
  imports: [RkButtonComponent, TranslatePipe],
  template: `
    <p [innerHTML]="description()"></p>
    <img src="assets/images/nubo/happy.png" alt="" />
    <rk-button rk-primary [disabled]="isSending()" [isWorking]="isSending()" (triggerClick)="onLike()">{{
      'buttons.rate' | translate
    }}</rk-button>
    <rk-button rk-tertiary (triggerClick)="closeTrigger.emit()">{{ 'buttons.later' | translate }}</rk-button>
  `,
  styleUrl: './rate-app-like.component.scss',
})
export class RateAppLikeComponent {
  readonly closeTrigger = output();

  private readonly errors = inject(ErrorToasterService);
  private readonly market = inject(MarketService);
  private readonly rateApp = inject(RateAppService);
  private readonly wording = inject(WordingService);

  /**
   * Goes into the wording in place of its `store` placeholder. A platform other than iOS gets the
   * second name.
   */
  private readonly store = inject(BRIDGE).platform === 'ios' ? 'App Store' : 'Play Market';

  protected readonly isSending = signal(false);
  protected readonly description = computed(() =>
    fillHtml(this.wording.getWording(LinkKey.RATE_APP_LIKE).link, { store: this.store }),
  );

  protected onLike(): void {
    if (this.isSending()) return;
    // Comes before the request and does not depend on it: if sending fails, the store has been
    // called for all the same.
    this.market.handleMarketOpening();
    this.isSending.set(true);
    // `finalize` runs after success and after failure alike, so the button is released in both
    // cases. After a failure the card stays open, and the answer can be sent again.
    this.rateApp
      .set([{ name: RateAppAnswer.LIKE, value: null }])
      .pipe(finalize(() => this.isSending.set(false)))
      .subscribe({
        next: () => this.closeTrigger.emit(),
        error: (failure: unknown) =>
          this.errors.explain(failure, this.wording.getWording(LinkKey.MW_SERVER_ERROR).link),
      });
  }
}
