import { Service, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import {
  AsyncSubject,
  Observable,
  Subject,
  catchError,
  defaultIfEmpty,
  defer,
  finalize,
  map,
  merge,
  of,
  skip,
  switchMap,
  take,
  takeUntil,
  tap,
} from 'rxjs';
import { TarnelloTvSubscriptionsService } from '../../addons/services/tarnello-tv-subscriptions.service';
import { TarnelloTvAction, TarnelloTvPlan } from '../../addons/tables/tarnello-tv';
import { RefillService } from '../../core/account/refill.service';
import { SharedService } from '../../core/bus/shared.service';
import { SpinnerService } from '../../core/bus/spinner.service';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { AskedNumberService } from '../../core/orders/asked-number.service';
import { OrderWordsService } from '../../core/orders/order-words.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { ModalRole } from '../../core/tables/modal-role';
import { OrderKind } from '../../core/tables/orders';
import { Routes } from '../../core/tables/routes';
import { TopUpInitializer } from '../../core/tables/top-up-initializer';
import { TvEvent, TvEventValue } from '../../device/analytics/tables/sim-event';
import { TarnelloTvLoggingService } from './tarnello-tv-logging.service';
import { TarnelloTvModalService } from './tarnello-tv-modal.service';
import { TarnelloTvMoneyService } from './tarnello-tv-money.service';
import { TarnelloTvOrderService } from './tarnello-tv-order.service';
import { TarnelloTvPresentationService } from './tarnello-tv-presentation.service';

const { ACTIVATE, DEACTIVATE } = TarnelloTvAction;
const { OK, NO, CLOSE, TOP_UP, DOWNLOAD, TARIFF_ACTIVATION, TARIFF_DEACTIVATION } = TvEventValue;
const { tarnelloTv } = Routes.main.pages.addons.pages;

/** Switches TV tariffs on and off. Every flow tells whether the tariff was changed, and explains its failures. */
@Service()
export class TarnelloTvFlowService {
  private readonly asked = inject(AskedNumberService);
  private readonly errors = inject(ErrorToasterService);
  private readonly logging = inject(TarnelloTvLoggingService);
  private readonly modals = inject(TarnelloTvModalService);
  private readonly money = inject(TarnelloTvMoneyService);
  private readonly orders = inject(TarnelloTvOrderService);
  private readonly refill = inject(RefillService);
  private readonly router = inject(Router);
  private readonly shared = inject(SharedService);
  private readonly spinner = inject(SpinnerService);
  private readonly subscriptions = inject(TarnelloTvSubscriptionsService);
  private readonly tariffs = inject(TarnelloTvPresentationService);
  private readonly wording = inject(WordingService);
  private readonly words = inject(OrderWordsService);

  private readonly busy = signal(false);
  /** From a tap until its last drawer has closed; other taps do nothing meanwhile. */
  readonly isBusy = this.busy.asReadonly();
  private readonly next$ = new Subject<void>();

  /** Activates the tariff, after a top-up where the balance does not cover it. */
  getBalanceInfo(tariff: TarnelloTvPlan): Observable<boolean> {
    return this.alone((number) =>
      this.findChange(tariff, number).pipe(
        // if the tariff cannot be checked now, it is checked again after the yes
        catchError(() => of(null)),
        switchMap((change) => change?.() ?? this.activate(tariff, number)),
      ),
    );
  }

  /** Brings a suspended tariff back: by a top-up, or at once where the money is there by now. */
  resume(tariff: TarnelloTvPlan): Observable<boolean> {
    return this.alone((number) =>
      this.money.findMissingForPeriod(tariff).pipe(
        switchMap((missing) => {
          if (!this.isAwaited(number)) return of(false);
          if (!missing) return this.ask(ACTIVATE, tariff, number);
          this.logging.logOnAcceptNotifyCard(tariff);
          return this.dismissAndSetTopUpState(tariff, missing, number);
        }),
      ),
    );
  }

  handleDeactivateTvTariffModal(tariff: TarnelloTvPlan): Observable<boolean> {
    return this.alone((number) => this.ask(DEACTIVATE, tariff, number));
  }

  private activate(tariff: TarnelloTvPlan, number: string, isNews = false): Observable<boolean> {
    return this.money.findMissing(tariff).pipe(
      switchMap((missing) => {
        if (!this.isAwaited(number)) return of(false);
        return missing
          ? this.offerTopUp(tariff, missing, number)
          : this.ask(ACTIVATE, tariff, number, isNews);
      }),
    );
  }

  /** How to go on where the tariff is no longer what the subscriber has seen; null where it is. */
  private findChange(shown: TarnelloTvPlan, number: string): Observable<(() => Observable<boolean>) | null> {
    return this.tariffs.renew(shown).pipe(
      map((now) => {
        if (now === shown) return null;
        const isSwitchedOn = !!now.state && !shown.state;
        return isSwitchedOn
          ? () => this.modals.tellGone(shown).pipe(map(() => false))
          : () => this.activate(now, number, true);
      }),
    );
  }

  /**
   * Opens the top-up, and activates the tariff once it is paid for, unless the subscriber has begun something
   * else.
   */
  private dismissAndSetTopUpState(tariff: TarnelloTvPlan, cost: number, number: string): Observable<boolean> {
    return defer(() => {
      // a payment may take long, and other tariffs can be used meanwhile
      this.busy.set(false);
      const isOther$ = this.refill.getTopUpState().pipe(skip(1));
      // the drawer that asked has to be gone before the next one opens
      setTimeout(() =>
        // the money must reach this number and no other
        this.refill.setTopUpState({ cost, initializer: TopUpInitializer.TARNELLO_TV, isPPMTopUp: true }),
      );
      return this.shared.getPaymentStatus().pipe(
        take(1),
        takeUntil(merge(this.next$, isOther$)),
        switchMap((isPaid) =>
          isPaid && this.isAwaited(number) ? this.activateTvTariffAfterTopUp(tariff) : of(false),
        ),
        defaultIfEmpty(false),
      );
    });
  }

  /** By paying, the subscriber has agreed to this tariff, but not to the end of another one. */
  private activateTvTariffAfterTopUp(tariff: TarnelloTvPlan): Observable<boolean> {
    return this.alone((number) => {
      const isReplacement = this.subscriptions.activeTarnelloTvSubscriptions.some(
        ({ moShortNumber }) => String(moShortNumber) !== String(tariff.id),
      );
      if (isReplacement) return this.ask(ACTIVATE, tariff, number);
      const [, success] = this.modals.getActivationSteps(tariff, number);
      this.spinner.spinner = true;
      return this.orders.setTarnelloTvAction(ACTIVATE, tariff, number, this.asked.whenLeft(number)).pipe(
        finalize(() => (this.spinner.spinner = false)),
        switchMap((isDone) => {
          if (!isDone) return of(false);
          return this.modals.openConfirmationModal([{ ...success, isProcessing: false }]).pipe(
            tap((result) => this.finish(ACTIVATE, tariff, result?.event)),
            map(() => true),
          );
        }),
      );
    });
  }

  private offerTopUp(tariff: TarnelloTvPlan, missing: number, number: string): Observable<boolean> {
    this.logging.logNoMoney(tariff);
    return this.modals
      .askForTopUp(missing, () => this.isAwaited(number))
      .pipe(
        switchMap((result) => {
          const isWanted = result?.event === ModalRole.SUBMIT;
          this.logging.logNoMoneyAction(tariff, isWanted ? TOP_UP : CLOSE);
          return isWanted ? this.dismissAndSetTopUpState(tariff, missing, number) : of(false);
        }),
      );
  }

  private ask(
    action: TarnelloTvAction,
    tariff: TarnelloTvPlan,
    number: string,
    isNews = false,
  ): Observable<boolean> {
    const isActivation = action === ACTIVATE;
    const outcome$ = new AsyncSubject<boolean>();
    let isOrdered = false;
    let change: (() => Observable<boolean>) | null = null;
    const findChange = () =>
      this.words.explainUnknown(
        OrderKind.TV,
        this.findChange(tariff, number).pipe(
          tap((found) => (change = found)),
          map((found) => found && (() => of(undefined))),
        ),
      );
    const carryOut = (closed$?: Observable<unknown>) => {
      isOrdered = true;
      this.log(TvEvent.TARNELLO_TV_TARIFF_FLOW_ACTION, action, tariff, OK);
      return this.orders.setTarnelloTvAction(action, tariff, number, closed$).pipe(tap(outcome$));
    };
    this.log(TvEvent.TARNELLO_TV_TARIFF_FLOW, action, tariff);
    const steps = isActivation
      ? this.modals.getActivationSteps(tariff, number, isNews)
      : this.modals.getDeactivationSteps(number);
    const order = { carryOut, ...(isActivation && { findChange }) };
    return this.modals
      .openConfirmationModal(steps, { ...order, isWanted: () => this.isAwaited(number) })
      .pipe(
        switchMap((result) => {
          if (change) return change();
          if (!isOrdered) {
            this.log(TvEvent.TARNELLO_TV_TARIFF_FLOW_ACTION, action, tariff, NO);
            return of(false);
          }
          return outcome$.pipe(tap((isDone) => isDone && this.finish(action, tariff, result?.event)));
        }),
      );
  }

  private finish(action: TarnelloTvAction, tariff: TarnelloTvPlan, answer: unknown): void {
    const isDownload = answer === ModalRole.SUBMIT;
    this.log(TvEvent.TARNELLO_TV_FLOW_DONE_ACTION, action, tariff, isDownload ? DOWNLOAD : OK);
    if (isDownload) this.modals.openStore();
  }

  private log(event: TvEvent, action: TarnelloTvAction, tariff: TarnelloTvPlan, answer?: TvEventValue): void {
    const flow = action === ACTIVATE ? TARIFF_ACTIVATION : TARIFF_DEACTIVATION;
    this.logging.logActivationDeactivationModal(event, tariff, flow, answer);
  }

  /** Whether the subscriber still looks at TV for this number. If not, no question opens. */
  private isAwaited(number: string): boolean {
    return this.asked.isOnView(number) && this.router.url.startsWith(tarnelloTv.url);
  }

  /** Runs one flow at a time, for the number that was on view at the tap. */
  private alone(flow: (number: string) => Observable<boolean>): Observable<boolean> {
    return defer(() => {
      if (this.busy()) return of(false);
      this.next$.next();
      this.busy.set(true);
      return flow(this.asked.current).pipe(
        defaultIfEmpty(false),
        catchError((failure: unknown) => {
          this.errors.explain(failure, this.wording.getWording(LinkKey.MW_SERVER_ERROR).link);
          return of(false);
        }),
        finalize(() => this.busy.set(false)),
      );
    });
  }
}
