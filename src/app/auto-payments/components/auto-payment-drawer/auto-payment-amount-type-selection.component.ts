/*
 * Offers two ways to set the amount of an automatic top-up and leads on to the settings step. The
 * texts are read once, while the component is built, and shown as cards. A tap stores the chosen
 * method in the shared wizard data, logs the step and runs three checks in a row. The drawer moves
 * forward only if all of them allow it.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { of, switchMap } from 'rxjs';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { RkRippleDirective } from '../../../kit/button/rk-ripple.directive';
import { CalendarIcon, TopUpIcon } from '../../../kit/icons/app-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { ChevronRightIcon } from '../../../kit/icons/kit-icons';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { AutoPaymentDataService } from '../../../payments/services/auto-payment-data.service';
import { AutoPaymentAmountType, AutoPaymentDrawerStep } from '../../../payments/tables/auto-payment';
import { AutoPaymentAnalyticsService } from '../../services/auto-payment-analytics.service';
import { AutoPaymentDrawerService } from '../../services/auto-payment-drawer.service';
import { AutoPaymentFacadeService } from '../../services/auto-payment-facade.service';
import { AutoPaymentWorkService } from '../../services/auto-payment-work.service';
import { AutoPaymentDrawerPages } from '../../tables/auto-payment-pages';
import { AutoPaymentReceiverComponent } from './auto-payment-receiver.component';

/** How much a prepaid number gets: what its plan costs, or always the same. */
@Component({
  selector: 'app-auto-payment-amount-type-selection',
  imports: [AutoPaymentReceiverComponent, RkIconComponent, RkRippleDirective, TranslatePipe],
  template: `
    <app-auto-payment-receiver />
    <h3>{{ 'auto-payment.choose-method' | translate }}</h3>
    @for (card of cards; track card.method) {
      <button type="button" rkRipple (click)="select(card.method)">
        <rk-icon size="32px" [name]="card.icon" />
        <span>
          <b [innerHTML]="card.title"></b>
          <small [innerHTML]="card.description"></small>
        </span>
        <rk-icon class="chevron" name="chevron_right" />
      </button>
    }
  `,
  styles: `
    h3 {
      margin: var(--space-16) 0 var(--space-12);
      font: var(--type-subheading);
    }

    button {
      display: flex;
      align-items: center;
      gap: var(--space-12);
      width: 100%;
      margin-bottom: var(--space-12);
      padding: var(--space-16);
      border-radius: var(--radius);
      background: var(--color-surface-muted);
      text-align: start;
    }

    span {
      display: grid;
      flex: 1;
      gap: 2px;
      min-width: 0;
    }

    b {
      font: var(--type-subheading);
    }

    small,
    .chevron {
      color: var(--color-text-muted);
      font: var(--type-small);
    }
  `,
})
export class AutoPaymentAmountTypeSelectionComponent {
  private readonly analytics = inject(AutoPaymentAnalyticsService);
  private readonly data = inject(AutoPaymentDataService);
  private readonly drawer = inject(AutoPaymentDrawerService);
  private readonly facade = inject(AutoPaymentFacadeService);
  private readonly wording = inject(WordingService);
  private readonly work = inject(AutoPaymentWorkService);

  /**
   * Built by card(), which reads the wording service, so this field has to stay below the injected
   * ones: initialisers run from top to bottom. The method also serves as the track key in the
   * template and must differ from card to card.
   */
  protected readonly cards = [
    this.card(AutoPaymentAmountType.RATE_PLAN, TopUpIcon.name, LinkKey.AUTO_PAYMENT_BY_TARIFF_LINK_CARD),
    this.card(AutoPaymentAmountType.FIXED, CalendarIcon.name, LinkKey.AUTO_PAYMENT_FIXED_PRICE_LINK_CARD),
  ];

  /**
   * The template names its icons by text alone, so they are registered here, before it is first
   * drawn.
   */
  constructor() {
    inject(IconRegistry).registerIcon([CalendarIcon, ChevronRightIcon, TopUpIcon]);
  }

  protected select(method: AutoPaymentAmountType): void {
    // Stored before the checks begin, and not taken back here when one of them refuses. A tap on
    // the other card simply overwrites it.
    this.data.amountType = method;
    this.analytics.logNextStepEvent(AutoPaymentDrawerStep.AMOUNT_TYPE_SELECTION);
    // The checks run one after another, and the first refusal ends the questions: if checkLimits
    // gives false, both later steps pass on false, and neither checkPPD nor checkGBA is called. A
    // new check belongs in this chain in the same form, or it would turn an earlier refusal into a
    // yes.
    const isAllowed$ = this.facade.checkLimits(true).pipe(
      switchMap((isAllowed) => (isAllowed ? this.facade.checkPPD() : of(false))),
      switchMap((isAllowed) => (isAllowed ? this.facade.checkGBA() : of(false))),
    );
    // A refusal is not handled in this callback: the drawer just does not go forward from here.
    this.work.ask(isAllowed$, (isAllowed) => {
      if (isAllowed) this.drawer.navigateForward(AutoPaymentDrawerPages[AutoPaymentDrawerStep.SETTINGS]);
    });
  }

  /**
   * The name of a wording becomes the title and its link the description. Both are bound as HTML,
   * so they may hold markup.
   */
  private card(method: AutoPaymentAmountType, icon: string, key: LinkKey) {
    const { name: title, link: description } = this.wording.getWording(key);
    return { method, icon, title, description };
  }
}
