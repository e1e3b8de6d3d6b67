import { Service, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Observable, catchError, defaultIfEmpty, defer, finalize, map, of, switchMap, tap } from 'rxjs';
import { ON_DEMAND_FEATURES } from '../../core/common/module-injector.service';
import { Question, QuestionDrawerService } from '../../core/common/question-drawer.service';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { AskedNumberService } from '../../core/orders/asked-number.service';
import { OrderWordsService } from '../../core/orders/order-words.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { ConfirmationKind, ModalRole } from '../../core/tables/modal-role';
import { OrderKind } from '../../core/tables/orders';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { ConfirmEvent } from '../../device/analytics/tables/confirm-event';
import { SimChangeEvent } from '../../device/analytics/tables/sim-event';
import { DrawerService } from '../../kit/drawer/drawer.service';
import {
  Acceptance,
  AcceptanceChange,
  changeOf,
  needsESimPage,
  needsSimNumber,
  toAcceptance,
} from './acceptance';
import { AcceptanceEventsService } from './acceptance-events.service';
import { AcceptanceObstaclesService, AcceptanceResult } from './acceptance-obstacles.service';
import { AcceptanceQuestionService } from './acceptance-question.service';
import { AcceptanceRequest, CarryOut, toWish } from './acceptance-request';
import { warning } from './acceptance-steps';

/** The one road to every change of a plan or an add-on, and to every exchange of bonuses. */
@Service()
export class ConfirmationService {
  private readonly analytics = inject(AnalyticsService);
  private readonly asked = inject(AskedNumberService);
  private readonly catalog = inject(CatalogService);
  private readonly drawers = inject(DrawerService);
  private readonly errors = inject(ErrorToasterService);
  private readonly events = inject(AcceptanceEventsService);
  private readonly features = inject(ON_DEMAND_FEATURES);
  private readonly obstacles = inject(AcceptanceObstaclesService);
  private readonly questions = inject(QuestionDrawerService);
  private readonly router = inject(Router);
  private readonly steps = inject(AcceptanceQuestionService);
  private readonly wording = inject(WordingService);
  private readonly words = inject(OrderWordsService);

  private isUnderWay = false;

  /**
   * Explains why a change is not possible, or asks for the final yes and runs `carryOut` once. If the product
   * has changed meanwhile, it asks again. Failures are explained here, unless `carryOut` answers false.
   *
   * Emits how the last drawer was closed, or "skip" if the page of the eSIM has to open. Emits nothing while
   * another change is checked, if the page was left during the checks, and after the offer of a top-up.
   */
  handleAcceptance(...request: AcceptanceRequest): Observable<AcceptanceResult> {
    return defer(() => {
      // a second tap, while the first one is still being checked
      if (this.isUnderWay) return of(undefined);
      const number = this.asked.current;
      this.isUnderWay = true;
      const { page } = this;
      this.events.log(ConfirmEvent.CONFIRM_BUTTON, toAcceptance(request, this.catalog.settings()));
      return this.findChange(request, number).pipe(
        // if the product cannot be checked now, it is checked again after the yes
        catchError(() => of(null)),
        switchMap((change) => {
          if (this.page !== page) return of(undefined);
          return change ? change() : this.accept(request, number);
        }),
        catchError((failure: unknown) => {
          this.errors.explain(failure, this.wording.getWording(LinkKey.MW_SERVER_ERROR).link);
          return of(undefined);
        }),
        finalize(() => (this.isUnderWay = false)),
      );
    });
  }

  /** Says why something is not possible. With an amount to top up, the primary button answers "submit". */
  handleWarningModal(title: string, description: string, amount?: number): Observable<AcceptanceResult> {
    return this.questions.ask(warning(title, description, !!amount));
  }

  /** Says that something was not found. `secondaryBtn` is a translation key. */
  getConfirmationComponent(
    title: string,
    description: string,
    secondaryBtn: string,
  ): Observable<AcceptanceResult> {
    const [step] = warning(title, description).confirmationProperties;
    return this.questions.ask(
      { confirmationProperties: [{ ...step, secondaryBtn }], isFill: true },
      { isDismissible: true, isFill: true },
    );
  }

  private accept(
    request: AcceptanceRequest,
    number: string,
    change?: AcceptanceChange,
  ): Observable<AcceptanceResult> {
    const { page } = this;
    const acceptance = toAcceptance(request, this.catalog.settings());
    return this.obstacles.find(acceptance).pipe(
      defaultIfEmpty(() => this.askFinally(acceptance, number, request, change)),
      // not if the subscriber has switched to another number or page: the checks were not made for that
      switchMap((show) => (this.asked.isOnView(number) && this.page === page ? show() : of(undefined))),
    );
  }

  /** What to do if the product is no longer the one that was shown; null if it is. */
  private findChange(
    request: AcceptanceRequest,
    number: string,
  ): Observable<(() => Observable<AcceptanceResult>) | null> {
    return toWish(request)
      .renew()
      .pipe(
        map((renewed) => {
          const settings = this.catalog.settings();
          const shown = toAcceptance(request, settings);
          if (!renewed) return () => this.questions.ask(this.steps.gone(shown.product.name));
          const change = changeOf(shown, toAcceptance(renewed, settings));
          return change ? () => this.accept(renewed, number, change) : null;
        }),
      );
  }

  private get page(): string {
    return this.router.url.split('?')[0];
  }

  /** Orders only if the number is still the one that was asked, as it can change while the drawer is open. */
  private onlyFor(number: string, carryOut: CarryOut): CarryOut {
    return (closed$) => (this.asked.isOnView(number) ? carryOut(closed$) : of(false));
  }

  private askFinally(
    acceptance: Acceptance,
    number: string,
    request: AcceptanceRequest,
    change?: AcceptanceChange,
  ): Observable<AcceptanceResult> {
    if (needsESimPage(acceptance)) return of({ event: ModalRole.SKIP });
    const { kind, additions } = acceptance;
    const isDeactivation = !!additions.isDeactivation;
    const carryOut = this.onlyFor(number, toWish(request).order);
    if (kind === ConfirmationKind.ADD_ONS) {
      const action = isDeactivation ? 'deactivation' : 'activation';
      this.events.log(ConfirmEvent.ACTION_DRAWER, acceptance, { action });
    }
    const question: Question = {
      confirmationProperties: this.steps.of(acceptance, number, change),
      type: kind,
      isDeactivation,
      isDismissible: true,
      isWanted: () => this.asked.isOnView(number),
      findChange: () => this.words.explainUnknown(OrderKind.ADDON, this.findChange(request, number)),
      carryOut: (closed$) =>
        defer(() => carryOut(closed$)).pipe(
          // the ledger explains failed orders, so this one failed before it was sent
          catchError((failure: unknown) => {
            this.words.explain(OrderKind.ADDON, { state: 'refused', failure }).subscribe();
            return of(false);
          }),
        ),
    };
    const answer = needsSimNumber(acceptance)
      ? this.askForSim(question, number)
      : this.questions.ask(question);
    return answer.pipe(
      // the drawer reports all other answers itself
      tap((result) => result?.event === ModalRole.CANCEL && this.events.log(ConfirmEvent.CANCEL, acceptance)),
    );
  }

  private askForSim(question: Question, number: string): Observable<AcceptanceResult> {
    this.analytics.logEvent(SimChangeEvent.OPEN_ENTER_CHANGE_SIM);
    return defer(() => {
      const load = this.features.simSerialStepper;
      if (!load) throw new Error('SIM cards cannot be exchanged yet');
      return load();
    }).pipe(
      switchMap((component) =>
        this.asked.isOnView(number)
          ? this.drawers.init(component, { bindings: { ...question, isDismissible: false } })
          : of(undefined),
      ),
    );
  }
}
