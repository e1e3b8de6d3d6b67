import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import {
  EMPTY,
  Observable,
  catchError,
  concat,
  defer,
  map,
  of,
  shareReplay,
  switchMap,
  take,
  tap,
} from 'rxjs';
import { RolesService } from '../../auth/services/roles.service';
import { BarringReportService } from '../../blocks/services/barring-report.service';
import { BlockService } from '../../blocks/services/block.service';
import { Blockers } from '../../blocks/tables/blockers';
import { BonusService } from '../../bonuses/services/bonus.service';
import { BalanceService } from '../../core/account/balance.service';
import { MarketingCategoryService } from '../../core/account/marketing-category.service';
import { RefillService } from '../../core/account/refill.service';
import { missingMoney } from '../../core/common/missing-money';
import { roundNumber, writeAmount } from '../../core/common/numbers';
import { fillText } from '../../core/common/placeholders';
import { QuestionDrawerService } from '../../core/common/question-drawer.service';
import { AskedNumberService } from '../../core/orders/asked-number.service';
import { segment } from '../../core/session/session-account';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { StorageService } from '../../core/storage/storage.service';
import { LinkEntry, LinkKey } from '../../core/tables/link-key';
import { ConfirmationKind, ModalRole } from '../../core/tables/modal-role';
import { AccessType, RelatedPartyRole } from '../../core/tables/related-party';
import { StorageKey } from '../../core/tables/storage-key';
import { TopUpInitializer } from '../../core/tables/top-up-initializer';
import { ConfirmEvent } from '../../device/analytics/tables/confirm-event';
import { DrawerDismissResult } from '../../kit/drawer/drawer-options';
import { Acceptance, BarringWarning, toBarringWarning, wordingsOf } from './acceptance';
import { AcceptanceEventsService } from './acceptance-events.service';
import { offer, warning } from './acceptance-steps';

export type AcceptanceResult = DrawerDismissResult | undefined;
/** Explains why the order is not possible and, where there is one, offers a way out. */
type Obstacle = () => Observable<AcceptanceResult>;

/** Milliseconds that a closed drawer needs before the top-up can open. */
const TOP_UP_DELAY = 200;
/** Names for the analytics of what has asked for the top-up. */
const initializers = {
  [ConfirmationKind.ADD_ONS]: 'add_ons',
  [ConfirmationKind.PLAN]: 'plan',
  [ConfirmationKind.BONUS]: 'bonus',
};

/** Knows what keeps a number from ordering. */
@Service()
export class AcceptanceObstaclesService {
  private readonly asked = inject(AskedNumberService);
  private readonly balance = inject(BalanceService);
  private readonly blocks = inject(BlockService);
  private readonly bonuses = inject(BonusService);
  private readonly catalog = inject(CatalogService);
  private readonly events = inject(AcceptanceEventsService);
  private readonly marketingCategory = inject(MarketingCategoryService);
  private readonly questions = inject(QuestionDrawerService);
  private readonly refill = inject(RefillService);
  private readonly reports = inject(BarringReportService);
  private readonly roles = inject(RolesService);
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);

  /**
   * The first reason why the number cannot order; emits nothing if there is none. Fails if that cannot be
   * found out.
   */
  find(acceptance: Acceptance): Observable<Obstacle> {
    return defer(() => {
      const blockers = this.blocks.getBlocks().pipe(take(1), map(known), shareReplay(1));
      return concat(
        this.checkConflicts(acceptance),
        blockers.pipe(switchMap((found) => this.checkBarring(acceptance, found))),
        this.checkRole(acceptance),
        this.checkMeans(acceptance, blockers),
      ).pipe(take(1));
    });
  }

  private checkConflicts({ exclusions }: Acceptance): Observable<Obstacle> {
    const { link } = this.wording.getWording(LinkKey.EXCEPTION_TEXT);
    const text = fillText(link, { name: exclusions.join(', ') });
    return exclusions.length ? of(() => this.questions.ask(warning('', text))) : EMPTY;
  }

  /** Looks for a block of the number, which does not keep an add-on from being switched off. */
  private checkBarring(acceptance: Acceptance, blockers: Blockers): Observable<Obstacle> {
    const isBarred = blockers.graceBarring && !this.blocks.isExcludedGraceBarring(blockers);
    if (!isBarred || acceptance.additions.isDeactivation) return EMPTY;
    const general = this.wording.getWording(LinkKey.GRACE_ACTIVATE_SERVICE_NOTIFICATION);
    const found = toBarringWarning(blockers, general, this.storedBalance);
    return of(() => this.explainBarring(acceptance, found, blockers));
  }

  /** On postpaid numbers, plain users change nothing. */
  private checkRole(acceptance: Acceptance): Observable<Obstacle> {
    return this.isPostpaid().pipe(
      switchMap((isPostpaid) => {
        if (!isPostpaid) return EMPTY;
        const isOwnerAsked = this.session.getAccessType() === AccessType.PA;
        return this.roles.getRoleByMSISDN(isOwnerAsked).pipe(take(1));
      }),
      switchMap((role) => {
        if (known(role).role !== RelatedPartyRole.USER) return EMPTY;
        const { PERMISSION_FORBIDDEN, PERMISSION_FORBIDDEN_OK } = ConfirmEvent;
        return of(() => this.refuse('role', acceptance, PERMISSION_FORBIDDEN, PERMISSION_FORBIDDEN_OK));
      }),
    );
  }

  /** Whether the number is postpaid. If its plan was not loaded yet, the marketing category tells. */
  private isPostpaid(): Observable<boolean> {
    return defer(() =>
      this.session.getSessionSegment() ? of(null) : this.marketingCategory.get().pipe(take(1)),
    ).pipe(map(() => known(this.session.getSessionSegment()) === segment.POP));
  }

  private checkMeans(acceptance: Acceptance, blockers: Observable<Blockers>): Observable<Obstacle> {
    if (acceptance.additions.isDeactivation || acceptance.isFree) return EMPTY;
    if (acceptance.kind !== ConfirmationKind.BONUS) return this.checkMoney(acceptance);
    return blockers.pipe(
      switchMap(({ bonusProgram }) => {
        if (bonusProgram) return this.checkBonuses(acceptance);
        const wording = this.wording.getWording(LinkKey.BONUS_NO_PROGRAM);
        return of(() => this.questions.ask(offer(wording, 'buttons.activate')));
      }),
    );
  }

  private checkMoney(acceptance: Acceptance): Observable<Obstacle> {
    return this.balance.getBalanceInfo(acceptance.purpose).pipe(
      take(1),
      switchMap((balance) => {
        const missing = roundNumber(acceptance.price - known(Number.isNaN(balance) ? null : balance));
        return missing > 0 ? of(() => this.offerTopUp(acceptance, missing)) : EMPTY;
      }),
    );
  }

  private checkBonuses(acceptance: Acceptance): Observable<Obstacle> {
    return this.bonuses.get().pipe(
      take(1),
      switchMap((bonuses) => {
        if (known(bonuses).balance >= acceptance.price) return EMPTY;
        const { NOT_ENOUGH_BONUS_POINTS, NOT_ENOUGH_BONUS_POINTS_OK } = ConfirmEvent;
        return of(() =>
          this.refuse('noMoney', acceptance, NOT_ENOUGH_BONUS_POINTS, NOT_ENOUGH_BONUS_POINTS_OK),
        );
      }),
    );
  }

  private refuse(
    reason: 'role' | 'noMoney',
    acceptance: Acceptance,
    event: ConfirmEvent,
    answer: ConfirmEvent,
  ): Observable<AcceptanceResult> {
    this.events.log(event, acceptance);
    const { name, link } = this.textsOf(acceptance, reason);
    return this.questions
      .ask(warning(name, link))
      .pipe(tap((result) => result?.event === ModalRole.OK && this.events.log(answer, acceptance)));
  }

  private explainBarring(
    acceptance: Acceptance,
    { title, text, isTopUpAsked }: BarringWarning,
    blockers: Blockers,
  ): Observable<AcceptanceResult> {
    const number = this.asked.current;
    this.events.log(ConfirmEvent.BLOCKED, acceptance);
    return this.balance.getMoney().pipe(
      catchError(() => of(null)),
      switchMap((balance) => {
        if (!this.asked.isOnView(number)) return of(undefined);
        const money = balance?.mma ?? this.storedBalance;
        if (this.reports.isPaid(blockers, money)) {
          const { link } = this.wording.getWording(LinkKey.E_OK_BARRING_AFTER_TOP_UP);
          return this.questions.ask(warning(title, link));
        }
        const cost = this.blocks.getAmount(money);
        const hasTopUp = isTopUpAsked || (text.includes('{{cost}}') && money !== 0);
        const question = warning(title, fillText(text, { cost: writeAmount(cost) }), hasTopUp);
        return this.questions.ask({ ...question, isWanted: () => this.asked.isOnView(number) }).pipe(
          tap((result) => {
            if (result?.event === ModalRole.OK) this.events.log(ConfirmEvent.BLOCKED_OK, acceptance);
            if (result?.event === ModalRole.SUBMIT) {
              this.topUp(acceptance, cost, TopUpInitializer.BARRING);
            }
          }),
        );
      }),
    );
  }

  private offerTopUp(acceptance: Acceptance, cost: number): Observable<undefined> {
    this.events.log(ConfirmEvent.NOT_ENOUGH_MONEY, acceptance);
    const number = this.asked.current;
    const missing = missingMoney(cost, this.translate);
    const question = offer(this.textsOf(acceptance, 'noMoney'), 'buttons.top-up', missing);
    return this.questions.ask({ ...question, isWanted: () => this.asked.isOnView(number) }).pipe(
      tap((result) => {
        if (result?.event === ModalRole.SUBMIT) this.topUp(acceptance, cost, initializers[acceptance.kind]);
        if (result?.event === ModalRole.CANCEL) {
          this.events.log(ConfirmEvent.NOT_ENOUGH_MONEY_CANCEL, acceptance);
        }
      }),
      map(() => undefined),
    );
  }

  private topUp(acceptance: Acceptance, cost: number, initializer: string): void {
    this.events.log(ConfirmEvent.TOP_UP, acceptance);
    const analyticsProperties = { code: acceptance.product.id ?? '' };
    setTimeout(() => this.refill.setTopUpState({ cost, initializer, analyticsProperties }), TOP_UP_DELAY);
  }

  private textsOf(acceptance: Acceptance, reason: 'role' | 'noMoney'): LinkEntry {
    return this.wording.getWording(wordingsOf(acceptance, this.catalog.settings())[reason]);
  }

  private get storedBalance(): number {
    return Number(this.storage.get(StorageKey.BALANCE));
  }
}

function known<T>(value: T | null | undefined): T {
  if (value === null || value === undefined) throw new Error('Too little is known of the number to order');
  return value;
}
