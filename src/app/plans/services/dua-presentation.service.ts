import { Service, inject } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { TranslateService } from '@ngx-translate/core';
import { EMPTY, Observable, catchError, last, map, of, switchMap, tap } from 'rxjs';
import { AcceptanceQuestionService } from '../../addons/services/acceptance-question.service';
import { orderSteps } from '../../addons/services/acceptance-steps';
import { DuaService } from '../../bonuses/services/dua.service';
import { Plan } from '../../core/account/plan';
import { afterDone } from '../../core/common/after-done';
import { goBack } from '../../core/common/go-back';
import { writeAmount } from '../../core/common/numbers';
import { escapeHtml, fillText } from '../../core/common/placeholders';
import { Question, QuestionDrawerService } from '../../core/common/question-drawer.service';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { AskedNumberService } from '../../core/orders/asked-number.service';
import { Order } from '../../core/orders/order';
import { OrderLedgerService } from '../../core/orders/order-ledger.service';
import { OrderWordsService } from '../../core/orders/order-words.service';
import { segment } from '../../core/session/session-account';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { ConfirmationCost } from '../../core/tables/confirmation-step';
import { LinkKey } from '../../core/tables/link-key';
import { ConfirmationKind, ModalRole } from '../../core/tables/modal-role';
import { RtmButtonConfig } from '../../core/tables/offers';
import { OrderKind } from '../../core/tables/orders';
import { PlanSource } from '../../core/tables/plan';
import { Routes } from '../../core/tables/routes';
import { RtmContext, RtmResult } from '../../core/tables/rtm';
import { StatisticOperation } from '../../core/tables/statistic-operation';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { OfferEvent } from '../../device/analytics/tables/bonuses-event';
import { TariffsEvent } from '../../device/analytics/tables/plans-event';
import { FormatPhonePipe } from '../../kit/pipes/format-phone.pipe';
import { ToasterType } from '../../kit/toaster/toaster-options';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { offeredPlanCosts } from './plan-costs';
import { PlanService } from './plan.service';

const OPERATIONS: Readonly<Partial<Record<RtmResult, StatisticOperation>>> = {
  AGREE_DETAIL: StatisticOperation.DUA_PLAN_CONFIRMED,
  DISAGREE: StatisticOperation.DUA_PLAN_DISAGREE,
  PRE_AGREE: StatisticOperation.DUA_PLAN_AGREE,
  GO_TO_DETAIL: StatisticOperation.DUA_PLAN_ENTER,
  LEAVE_DETAIL: StatisticOperation.DUA_PLAN_LEAVE,
};

/**
 * The plan that is offered to one number alone is not ordered: the subscriber agrees to the offer or declines it, and
 * the operator does the rest.
 */
@Service()
export class DuaPresentationService {
  private readonly acceptance = inject(AcceptanceQuestionService);
  private readonly analytics = inject(AnalyticsService);
  private readonly asked = inject(AskedNumberService);
  private readonly dua = inject(DuaService);
  private readonly errors = inject(ErrorToasterService);
  private readonly formatPhone = inject(FormatPhonePipe);
  private readonly ledger = inject(OrderLedgerService);
  private readonly navigation = inject(NavController);
  private readonly plans = inject(PlanService);
  private readonly questions = inject(QuestionDrawerService);
  private readonly router = inject(Router);
  private readonly session = inject(SessionService);
  private readonly toaster = inject(ToasterService);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);
  private readonly words = inject(OrderWordsService);

  logRtmOfferEvent(event: OfferEvent): void {
    const { offerId, campaignId, duaContactPoints } = this.dua.planPromotion?.characteristic ?? {};
    this.analytics.logEvent(event, {
      CONTEXT_PARAM_1: RtmContext.TARIFF,
      templateId: this.textOf('templateId'),
      offerTitle: this.textOf('tariffName'),
      offerId,
      placement_object: duaContactPoints?.[0]?.templates?.[0]?.placementObject?.name,
      code: campaignId,
    });
  }

  /** Tells the operator how far the subscriber has come with the offer. Nobody waits for it. */
  report(result: RtmResult): void {
    this.send({ result }).subscribe({ error: () => undefined });
  }

  /** Asks for the final word on the offered plan, and passes it on. Ends when the drawer is closed. */
  handlePlanConfirmation(plan: Plan): Observable<unknown> {
    const number = this.asked.current;
    const event = {
      code: plan.id,
      type: PlanSource.RTM,
      tariff_class: this.session.isPOP ? segment.POP : segment.PRP,
    };
    this.analytics.logEvent(TariffsEvent.TARIFF_ACTIVATION, event);
    return this.ask(plan, number).pipe(
      switchMap((result) => {
        if (result?.event !== ModalRole.CANCEL) return of(null);
        this.analytics.logEvent(TariffsEvent.TARIFF_ACTIVATION_CANCEL, event);
        return this.decline(plan, number);
      }),
    );
  }

  /** Asks for the answer to the offer. With `isPricedAnew` it says that the price has changed meanwhile. */
  private ask(plan: Plan, number: string, isPricedAnew = false): ReturnType<QuestionDrawerService['ask']> {
    return this.questions.ask({
      confirmationProperties: this.stepsOf(plan, isPricedAnew),
      type: ConfirmationKind.RTM_PLAN,
      isDismissible: true,
      findChange: () => this.words.explainUnknown(OrderKind.PLAN, this.findChange(plan, number)),
      carryOut: (closed$) => this.agree(plan, number, closed$),
      isWanted: () => this.asked.isOnView(number),
    });
  }

  /** How to go on where the plan is no longer offered as it was shown; null where it is. */
  private findChange(shown: Plan, number: string): ReturnType<NonNullable<Question['findChange']>> {
    return this.plans.renewOffered(shown).pipe(
      map((now) => {
        if (now === shown) return null;
        return () =>
          now ? this.ask(now, number, true) : this.questions.ask(this.acceptance.gone(shown.name));
      }),
    );
  }

  /** Agreeing counts as an order of the plan, so that no other plan can be ordered meanwhile. */
  private agree(plan: Plan, number: string, closed$?: Observable<unknown>): Observable<boolean> {
    this.logRtmOfferEvent(OfferEvent.AGREE);
    const order: Order = {
      kind: OrderKind.PLAN,
      number,
      name: this.translate.instant('orders.plan', { name: plan.name }),
      item: plan.id,
      price: plan.transferCost,
      // any answer of the operator means that he has got the agreement
      send: () => this.answer(plan, 'okBtn', number).pipe(map(() => ({}))),
    };
    return this.ledger.carryOut(order, closed$);
  }

  private decline(plan: Plan, number: string): Observable<unknown> {
    const { offerCancelHeader, offerCancelText } = this.dua.planElements;
    this.logRtmOfferEvent(OfferEvent.NOT_INTERESTING);
    return this.answer(plan, 'cancelBtn', number).pipe(
      tap(() => {
        const content = [offerCancelHeader?.value, offerCancelText?.value].filter(Boolean).join('<br>');
        if (content) this.toaster.init({ type: ToasterType.INFO, isAnimated: true, content });
      }),
      catchError((failure: unknown) => {
        this.errors.explain(failure, this.wording.getWording(LinkKey.MW_SERVER_ERROR).link);
        return of(null);
      }),
    );
  }

  /** Sends the final answer, and removes the offer from all screens. */
  private answer(plan: Plan, button: 'okBtn' | 'cancelBtn', number: string): Observable<unknown> {
    // if the app is closed before the operator answers, the next start asks again what became of the offer
    this.dua.forgetPlanOffer().subscribe({ error: () => undefined });
    return this.send(this.dua.planElements[button] ?? {}, number).pipe(
      switchMap(() =>
        this.dua.hidePlanOffer(number).pipe(
          last(),
          catchError(() => of(null)),
        ),
      ),
      tap(() => {
        this.plans.refreshRtmPlan$.next(true);
        const details = `${Routes.main.pages.plans.url}/${encodeURIComponent(plan.id ?? '')}`;
        if (this.router.url.startsWith(details)) void goBack(this.navigation);
      }),
    );
  }

  private send(button: RtmButtonConfig, number?: string | null): Observable<unknown> {
    const { result } = button;
    return this.dua
      .handlePlanResponseSending(button, number)
      .pipe(afterDone(() => (result ? this.dua.setStatistic(result, OPERATIONS[result]) : EMPTY)));
  }

  private stepsOf(plan: Plan, isPricedAnew: boolean) {
    const { id, name, transferCost, isRTM } = plan;
    const { name: title, link } = this.wording.getWording(LinkKey.CHANGE_TP_QUESTION);
    const phone = `<span>${this.formatPhone.transform(this.session.getSession() ?? '')}</span>`;
    return orderSteps(
      {
        title: isPricedAnew ? 'acceptance.priced-anew' : title,
        description: fillText(link, { name: escapeHtml(name ?? ''), count: transferCost, phone }),
        costs: this.costsOf(plan),
        primaryBtn: this.textOf('okBtn'),
        secondaryBtn: this.textOf('cancelBtn'),
        product: { id, name, isRTM },
      },
      { name: this.textOf('offerAgreeHeader'), link: this.textOf('offerAgreeText') },
      'assets/jsons/patriotic_check.json',
    );
  }

  /** The first price and the later one. Both stand in the question, with the texts of the plan's card. */
  private costsOf(plan: Plan): ConfirmationCost[] {
    const costs = offeredPlanCosts({ plan, elements: this.dua.planElements });
    const lines = [
      { text: costs.transferCostMessage || 'costs.now', price: costs.transferCost },
      {
        text: costs.recurrentCostMessage || 'costs.later',
        price: costs.recurrentCost,
        // the offer's own words name the period
        period: costs.recurrentCostMessage ? '' : plan.recurringText?.toLowerCase(),
      },
    ];
    const currency = this.translate.instant('currency');
    return lines.flatMap(({ text, price, period }) =>
      price === undefined
        ? []
        : [{ text, amount: [writeAmount(price), currency, period].filter(Boolean).join(' ') }],
    );
  }

  private textOf(element: string): string {
    return this.dua.planElements[element]?.value ?? '';
  }
}
