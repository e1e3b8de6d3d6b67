import { Service, inject } from '@angular/core';
import { Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { Observable, catchError, defaultIfEmpty, defer, finalize, of, switchMap, tap } from 'rxjs';
import { ON_DEMAND_FEATURES } from '../../core/common/module-injector.service';
import { fillText } from '../../core/common/placeholders';
import { Question, QuestionDrawerService } from '../../core/common/question-drawer.service';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { AskedNumberService } from '../../core/orders/asked-number.service';
import { OrderWordsService } from '../../core/orders/order-words.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { ConfirmationStep } from '../../core/tables/confirmation-step';
import { LinkKey } from '../../core/tables/link-key';
import { ConfirmationKind, ModalRole } from '../../core/tables/modal-role';
import { OrderKind } from '../../core/tables/orders';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { ConfirmEvent } from '../../device/analytics/tables/confirm-event';
import { SimChangeEvent } from '../../device/analytics/tables/sim-event';
import { ThemeService } from '../../device/appearance/theme.service';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { FormatPhonePipe } from '../../kit/pipes/format-phone.pipe';
import { Acceptance, costsOf, needsESimPage, needsSimNumber, toAcceptance, wordingsOf } from './acceptance';
import { AcceptanceEventsService } from './acceptance-events.service';
import { AcceptanceObstaclesService, AcceptanceResult } from './acceptance-obstacles.service';
import { AcceptanceRequest, CarryOut } from './acceptance-request';
import { orderSteps, warning } from './acceptance-steps';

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
  private readonly formatPhone = inject(FormatPhonePipe);
  private readonly obstacles = inject(AcceptanceObstaclesService);
  private readonly questions = inject(QuestionDrawerService);
  private readonly router = inject(Router);
  private readonly session = inject(SessionService);
  private readonly theme = inject(ThemeService);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);
  private readonly words = inject(OrderWordsService);

  private isUnderWay = false;

  /**
   * Shows what stands in the way of the change or asks for the final word, and then runs `carryOut` once. An order that
   * fails is explained here; one that answers false was explained by the page.
   *
   * Answers with how the last drawer was closed, and with "skip" when the page of the eSIM takes over. Nothing while
   * another acceptance is under way, when the page was left during the checks, and after the offer of a top-up.
   */
  handleAcceptance(...request: AcceptanceRequest): Observable<AcceptanceResult> {
    return defer(() => {
      // a second tap while the first one is still being checked
      if (this.isUnderWay) return of(undefined);
      const number = this.asked.current;
      this.isUnderWay = true;
      const { page } = this;
      const acceptance = toAcceptance(request, this.catalog.settings());
      this.events.log(ConfirmEvent.CONFIRM_BUTTON, acceptance);
      return this.obstacles.find(acceptance).pipe(
        defaultIfEmpty(() => this.askFinally(acceptance, number, this.onlyFor(number, request[3]))),
        // what was found out of one number says nothing of another, and who has gone on wants no question any more
        switchMap((show) => (this.asked.isOnView(number) && this.page === page ? show() : of(undefined))),
        catchError((failure: unknown) => {
          this.errors.explain(failure, this.wording.getWording(LinkKey.MW_SERVER_ERROR).link);
          return of(undefined);
        }),
        finalize(() => (this.isUnderWay = false)),
      );
    });
  }

  /** Something stands in the way; with an amount to top up, the primary button answers "submit". */
  handleWarningModal(title: string, description: string, amount?: number): Observable<AcceptanceResult> {
    return this.questions.ask(warning(title, description, !!amount));
  }

  /** What somebody looked for is not there. `secondaryBtn` is a translation key. */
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

  private get page(): string {
    return this.router.url.split('?')[0];
  }

  /** The app can change the number in use by itself while a drawer is open. The yes was not meant for the other one. */
  private onlyFor(number: string, carryOut: CarryOut): CarryOut {
    return (closed$) => (this.asked.isOnView(number) ? carryOut(closed$) : of(false));
  }

  private askFinally(
    acceptance: Acceptance,
    number: string,
    carryOut: CarryOut,
  ): Observable<AcceptanceResult> {
    if (needsESimPage(acceptance)) return of({ event: ModalRole.SKIP });
    const { kind, additions } = acceptance;
    const isDeactivation = !!additions.isDeactivation;
    if (kind === ConfirmationKind.ADD_ONS) {
      const action = isDeactivation ? 'deactivation' : 'activation';
      this.events.log(ConfirmEvent.ACTION_DRAWER, acceptance, { action });
    }
    const question: Question = {
      confirmationProperties: this.stepsOf(acceptance),
      type: kind,
      isDeactivation,
      isDismissible: true,
      isWanted: () => this.asked.isOnView(number),
      carryOut: (closed$) =>
        defer(() => carryOut(closed$)).pipe(
          // the ledger has explained whatever became of an order: this one never began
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
      // the drawer itself tells of all other answers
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

  private stepsOf(acceptance: Acceptance): ConfirmationStep[] {
    const { additions, product, price } = acceptance;
    const { question, success } = wordingsOf(acceptance, this.catalog.settings());
    const { name: title, link } = this.wording.getWording(question);
    const phone = `<span>${this.formatPhone.transform(this.session.getSession() ?? '')}</span>`;
    const description = fillText(link, { name: product.name, count: price, phone });
    const theme = this.theme.isDarkTheme ? 'dark' : 'light';
    const animation = additions.isPatriotic ? 'patriotic_check' : `check_${theme}`;
    return orderSteps(
      {
        title,
        description,
        costs: costsOf(acceptance, this.translate.instant('currency')),
        product,
        serviceAdditions: additions,
      },
      this.wording.getWording(success),
      `assets/jsons/${animation}.json`,
    );
  }
}
