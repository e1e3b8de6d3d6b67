import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { EMPTY, Observable, catchError, defer, finalize, of, switchMap, throwIfEmpty } from 'rxjs';
import { readFailure } from '../../../core/common/failure-reader';
import { sameNumber } from '../../../core/common/phone-number';
import { ToolbarType } from '../../../core/tables/appearance';
import { RkAvatarComponent } from '../../../kit/avatar/rk-avatar.component';
import { RkBadgeComponent } from '../../../kit/button/rk-badge.component';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkCardComponent } from '../../../kit/card/rk-card.component';
import { CalendarIcon, CoinsIcon, SettingsIcon, TopUpIcon } from '../../../kit/icons/app-icons';
import { PaymentIcon } from '../../../kit/icons/first-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { RkStickyWrapperComponent } from '../../../kit/layout/rk-sticky-wrapper.component';
import { FormatPhonePipe } from '../../../kit/pipes/format-phone.pipe';
import { AutoPaymentDataService } from '../../../payments/services/auto-payment-data.service';
import { AutoPaymentPresentationService } from '../../../payments/services/auto-payment-presentation.service';
import {
  AutoPaymentAmountType,
  AutoPaymentDrawerStep as Step,
  AutoPaymentModalType as Kind,
  AutoPaymentParam,
  AutoPaymentRule,
  AutoPaymentStatus,
} from '../../../payments/tables/auto-payment';
import { PageComponent } from '../../../shell/page/page.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { AutoPaymentDrawerService } from '../../services/auto-payment-drawer.service';
import { AutoPaymentFacadeService } from '../../services/auto-payment-facade.service';
import { AutoPaymentStatusBadges } from '../auto-payment/status-badges';
import { toAllowedActions } from './allowed-actions';

const REFUSED = 400;

interface ShownRule {
  readonly param: AutoPaymentParam;
  readonly rule: AutoPaymentRule;
}

/** One automatic top-up, and what can be done with it. */
@Component({
  selector: 'app-auto-payment-details',
  imports: [
    FormatPhonePipe,
    PageComponent,
    RkAvatarComponent,
    RkBadgeComponent,
    RkButtonComponent,
    RkCardComponent,
    RkIconComponent,
    RkStickyWrapperComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './auto-payment-details.component.html',
  styleUrl: './auto-payment-details.component.scss',
})
export class AutoPaymentDetailsComponent {
  private readonly data = inject(AutoPaymentDataService);
  private readonly drawer = inject(AutoPaymentDrawerService);
  private readonly facade = inject(AutoPaymentFacadeService);
  private readonly presentation = inject(AutoPaymentPresentationService);

  protected readonly badges = AutoPaymentStatusBadges;
  protected readonly toolbarType = ToolbarType.ACTIONS;
  protected readonly isBusy = signal(false);
  protected readonly shown = signal(this.selected);

  private readonly isOnAccount = toSignal(
    this.facade.checkIfReceiverIsOnMA().pipe(catchError(() => of(false))),
  );
  protected readonly allowed = computed(() => {
    const [shown, isOnAccount] = [this.shown(), this.isOnAccount()];
    if (!shown || isOnAccount === undefined) return null;
    const isActiveNumber = this.data.isSessionPhone(shown.param.receiverMsisdn);
    return toAllowedActions(shown.param, shown.rule, { isActiveNumber, isOnAccount });
  });
  /** Makes "Send again" less prominent, while the rule can be changed or was just activated. */
  protected readonly isResendQuiet = computed(
    () => this.allowed()?.change || this.shown()?.rule.changeStatus === AutoPaymentStatus.ACTIVATION,
  );

  constructor() {
    inject(IconRegistry).registerIcon([CalendarIcon, CoinsIcon, PaymentIcon, SettingsIcon, TopUpIcon]);
    this.facade
      .observeOnUpdates()
      .pipe(
        // if the rule cannot be loaded again, the one on screen stays
        switchMap(() => this.facade.getAutoPayment(true).pipe(catchError(() => EMPTY))),
        takeUntilDestroyed(),
      )
      .subscribe((params) => this.update(params));
  }

  protected onChange(): void {
    this.run(this.facade.getPhones(), (phones) => {
      const { receiver } = this.data;
      this.data.selectedPhone = phones.find(({ id }) => sameNumber(id, receiver)) ?? { id: receiver };
      void this.drawer.open(Step.SETTINGS);
    });
  }

  protected onResend(): void {
    let visit = 0;
    const order$ = defer(() => this.drawer.open(Step.EMPTY)).pipe(
      switchMap(() => {
        ({ visit } = this.drawer);
        return this.facade.createAutoPayment(false, false);
      }),
      // empty if an earlier order is still under way
      throwIfEmpty(),
    );
    this.run(
      order$,
      () => {
        // with the drawer closed, no page opens: the subscriber does something else by now
        if (visit !== this.drawer.visit) return;
        this.presentation.redirectToAutoPayment();
        this.drawer.dismissDrawer();
      },
      (failure) => {
        this.facade.explain(failure);
        // a refusal is explained in the drawer
        const isOver = readFailure(failure).status !== REFUSED;
        if (isOver && visit === this.drawer.visit) this.drawer.dismissDrawer();
      },
    );
  }

  protected onDelete(): void {
    this.prepare();
    const isOne = this.isOnAccount() && this.shown()?.param.portalAccount?.id;
    void this.drawer.open(Step.CONFIRMATION, isOne ? Kind.DELETE_ONE : Kind.DELETE_ALL);
  }

  private run<T>(
    work$: Observable<T>,
    onAnswer: (answer: T) => void,
    onFailure: (failure: unknown) => void = (failure) => this.facade.explain(failure),
  ): void {
    if (this.isBusy()) return;
    this.prepare();
    this.isBusy.set(true);
    work$.pipe(finalize(() => this.isBusy.set(false))).subscribe({ next: onAnswer, error: onFailure });
  }

  /** Selects the rule of this page again, as a drawer above it may have selected another one. */
  private prepare(): void {
    const shown = this.shown();
    if (!shown) return;
    const { param, rule } = shown;
    this.data.resetData();
    this.data.selectedAutoPaymentParam = param;
    this.data.selectedAutoPaymentRule = rule;
    this.data.selectedPhone = { id: param.receiverMsisdn };
    this.data.setSegmentByRuleSignature(rule);
    this.data.amountType = rule.amount?.amountType ?? AutoPaymentAmountType.RATE_PLAN;
  }

  private update(params: readonly AutoPaymentParam[]): void {
    const { param: oldParam, rule: oldRule } = this.shown() ?? {};
    const param = params.find(({ id }) => id === oldParam?.id);
    const rule = param?.rules.find(({ id }) => id === oldRule?.id);
    if (param && rule) this.shown.set({ param, rule });
  }

  private get selected(): ShownRule | null {
    const { selectedAutoPaymentParam: param, selectedAutoPaymentRule: rule } = this.data;
    return param && rule ? { param, rule } : null;
  }
}
