import { Service, inject } from '@angular/core';
import { Observable, Subject, catchError, map, of, tap } from 'rxjs';
import { EOkService } from '../../core/account/e-ok.service';
import { CachedRowWriterService, EXPIRED } from '../../core/common/cached-row-writer.service';
import { FreshnessService } from '../../core/common/freshness.service';
import { formatInKyiv } from '../../core/common/kyiv-time';
import { fillText } from '../../core/common/placeholders';
import { readPrice } from '../../core/common/readers';
import { SharedLoad } from '../../core/common/shared-load';
import { HTTP_PATHS } from '../../core/middleware/http-paths';
import { noneIfEmpty } from '../../core/middleware/none-if-empty';
import { TransporterService } from '../../core/middleware/transporter.service';
import { segment } from '../../core/session/session-account';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { StorageService } from '../../core/storage/storage.service';
import { EOK_CATEGORY_BONUSES, EOkCategory, EOkAction, EOkDetailEvent } from '../../core/tables/e-ok';
import { HttpMethod } from '../../core/tables/http';
import { LinkKey } from '../../core/tables/link-key';
import { MwProfile } from '../../core/tables/mw-profile';
import { Routes } from '../../core/tables/routes';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { EokEvent } from '../../device/analytics/tables/eok-event';
import { BonusBalance, BonusSegment } from '../tables/bonus';
import { SpentBonusesService } from './spent-bonuses.service';

/** The storage key that is set while a new member of the programme waits for the first bonuses. */
export const pendingKeyOf = (number: string | null) => `${number}.isPending`;
const ISSUE = 'ending-bonuses';
/** Milliseconds for which the operator may still be counting what an exchange has cost. */
const COUNTING_TIME = 120_000;

const REQUEST = { url: `${HTTP_PATHS.PREPAY_BALANCE}/self`, headers: { profile: MwProfile.BONUS } };

interface Bucket {
  /** Only bonuses that end soon have one. */
  readonly name?: string;
  readonly relatedParty?: readonly { readonly name?: string }[];
  readonly remainingValue?: { readonly amount?: number | string };
  readonly validFor?: { readonly startDateTime?: string; readonly endDateTime?: string };
}

/** The bonuses of the active number. */
@Service()
export class BonusService {
  private readonly analytics = inject(AnalyticsService);
  private readonly diagnostics = inject(EOkService);
  private readonly freshness = inject(FreshnessService);
  private readonly rows = inject(CachedRowWriterService);
  private readonly session = inject(SessionService);
  private readonly spent = inject(SpentBonusesService);
  private readonly storage = inject(StorageService);
  private readonly transporter = inject(TransporterService);
  private readonly wording = inject(WordingService);

  private readonly loads = new SharedLoad<BonusBalance | null>();
  /** For each number the time until which its balance may still change because of an exchange. */
  private readonly unsettled = new Map<string, number>();
  private readonly lastBalances = new Map<string, number>();

  /** Emits when bonuses were spent, or may have been. Pages then load them again. */
  readonly writeOffBonuses = new Subject<void>();

  /** Null when the number has no bonuses of its own to show. */
  get(): Observable<BonusBalance | null> {
    return this.loads.getForCurrent(
      () => this.session.getSession(),
      (number) => this.load(number),
    );
  }

  /** The balance that was last loaded for the number. */
  lastBalanceOf(number: string): number | undefined {
    return this.lastBalances.get(number);
  }

  /** Asks the operator for the bonuses of any number. */
  ask(number: string): Observable<BonusBalance | null> {
    const isPostpaid = this.session.getSegment(number) === segment.POP;
    return this.transporter
      .of<Bucket[]>(HttpMethod.GET, { ...REQUEST, phone: number })
      .pipe(
        map((buckets) =>
          buckets?.length ? this.spent.countOff(number, toBonusBalance(buckets, isPostpaid)) : null,
        ),
      );
  }

  /** Adds an issue about bonuses that end soon, or removes it if there are none. */
  putDebitBonusesIssue({ debitBonusesCount, debitBonusesDate }: BonusBalance): void {
    if (!(debitBonusesCount > 0)) return this.withdrawIssue();
    const { name, link } = this.wording.getWording(LinkKey.E_OK_DEBIT_BONUSES);
    const endDateTime = formatInKyiv(debitBonusesDate);
    const issue = {
      issueID: ISSUE,
      icon: 'error',
      title: fillText(name, { quantity: debitBonusesCount }),
      description: fillText(link, { endDateTime }),
      action: EOkAction.REDIRECT,
      actionButtonText: 'buttons.more-details',
      validFor: debitBonusesDate || undefined,
      url: Routes.main.pages.bonuses.url,
      firebaseDetail: EOkDetailEvent.BONUSES,
    };
    const isNews = this.diagnostics.putCategory({ ...EOK_CATEGORY_BONUSES, items: [issue] });
    if (isNews) this.analytics.logEvent(EokEvent.BONUSES);
  }

  /** Takes the price of a gift off the stored balance, as the operator needs a while to do so. */
  writeOff(number: string): Observable<void> {
    return this.rows
      .change(rowOf(number), (buckets) => buckets, this.freshness.minutes())
      .pipe(
        map(() => this.announce()),
        catchError(() => of(this.askAnew(number))),
      );
  }

  /** Called before an exchange is sent: if the app is closed now, the next start asks for the balance. */
  distrust(number: string): void {
    this.rows.distrust(rowOf(number));
  }

  /** Asks for the balance at every look, until the operator must have counted the exchange. */
  askAnew(number: string): void {
    this.unsettled.set(number, Date.now() + COUNTING_TIME);
    this.rows.distrust(rowOf(number));
    this.announce();
  }

  private withdrawIssue(): void {
    const { diagnostics } = this;
    const isThere = diagnostics.eOkDataValue.some(({ items }) =>
      items.some(({ issueID }) => issueID === ISSUE),
    );
    if (!isThere) return;
    diagnostics.findAndCacheIssue(ISSUE, false);
    diagnostics.checkPresenceOfErrors();
  }

  private announce(): void {
    // a load that is on its way may bring the balance from before the exchange
    this.loads.outdate();
    this.writeOffBonuses.next();
  }

  private load(number: string): Observable<BonusBalance | null> {
    const key = MwProfile.BONUS;
    const isActive = () => this.session.getSession() === number;
    const isSettled = Date.now() >= (this.unsettled.get(number) ?? 0);
    return this.transporter
      .of<Bucket[]>(HttpMethod.GET, REQUEST, { key, expired: isSettled ? this.freshness.minutes() : EXPIRED })
      .pipe(
        noneIfEmpty([]),
        map((buckets) => (buckets?.length ? toBonusBalance(buckets, this.session.isPOP) : null)),
        tap((answer) => answer && this.spent.learn(number, answer)),
        map((answer) => answer && this.spent.countOff(number, answer)),
        tap((bonuses) => {
          if (bonuses) this.lastBalances.set(number, bonuses.balance);
          if (!isActive()) return;
          if (bonuses) this.putDebitBonusesIssue(bonuses);
          this.diagnostics.endCheck(EOkCategory.BONUSES);
          if (bonuses && bonuses.balance > 0) this.storage.remove(pendingKeyOf(number));
        }),
      );
  }
}

/**
 * The number's own bonuses, or those of its account if it is postpaid. If there are none, all bonuses count.
 */
export function toBonusBalance(buckets: readonly Bucket[], isPostpaid: boolean): BonusBalance {
  const own = buckets.filter((bucket) => isOwn(bucket, isPostpaid));
  const chosen = own.length ? own : buckets;
  const ending = chosen.find(({ name }) => name);
  return {
    balance: chosen.reduce((sum, bucket) => sum + amountOf(bucket), 0),
    debitBonusesCount: ending ? amountOf(ending) : 0,
    debitBonusesDate: ending?.validFor?.startDateTime ?? ending?.validFor?.endDateTime ?? '',
    isBonusPointsManager: !isPostpaid || own.length > 0,
  };
}

function isOwn({ relatedParty }: Bucket, isPostpaid: boolean): boolean {
  const owners: readonly string[] = isPostpaid ? [BonusSegment.PA, BonusSegment.CUST] : [BonusSegment.MSISDN];
  return owners.includes(relatedParty?.[0]?.name ?? '');
}

function rowOf(number: string): string {
  return `${number}.${MwProfile.BONUS}`;
}

function amountOf({ remainingValue }: Bucket): number {
  return readPrice(remainingValue?.amount) ?? 0;
}
