import { Service, inject } from '@angular/core';
import { EMPTY, Observable, catchError, defer, map, of, switchMap, tap } from 'rxjs';
import { BalanceService } from '../../core/account/balance.service';
import { EOkService } from '../../core/account/e-ok.service';
import { EventStatus, EventStatusService } from '../../core/account/event-status.service';
import { MarketingCategoryService } from '../../core/account/marketing-category.service';
import { afterDone } from '../../core/common/after-done';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { Environment } from '../../core/common/environment';
import { FreshnessService } from '../../core/common/freshness.service';
import { writeAmount } from '../../core/common/numbers';
import { getFormatPhone, sameNumber } from '../../core/common/phone-number';
import { fillHtml } from '../../core/common/placeholders';
import { SharedLoad } from '../../core/common/shared-load';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { ErrorHandlerService } from '../../core/middleware/error-handler.service';
import { HTTP_PATHS } from '../../core/middleware/http-paths';
import { TransporterService } from '../../core/middleware/transporter.service';
import { Segment, segment } from '../../core/session/session-account';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { CustomErrorCode } from '../../core/tables/api-error-key';
import { rowOf } from '../../core/tables/cached-rows';
import { EOkIssue } from '../../core/tables/e-ok';
import { HttpMethod } from '../../core/tables/http';
import { LinkKey } from '../../core/tables/link-key';
import { MwProfile } from '../../core/tables/mw-profile';
import { SettingKey } from '../../core/tables/setting-key';
import { OperationResultEvent } from '../../device/analytics/tables/common-event';
import { BarringCode, BarringState, Blockers, GraceBarring } from '../tables/blockers';
import { amountToLift } from './barring-issue';
import { BarringReportService } from './barring-report.service';

const PROFILE = MwProfile.PRODUCT_BASED_DATA;

/** The customer record, as far as it tells of blocks. */
interface CustomerRecord {
  readonly id: string;
  readonly characteristics?: Omit<Blockers, 'id'>;
}

/** What blocks a number, and the way to set and lift a block. */
@Service()
export class BlockService {
  private readonly balance = inject(BalanceService);
  private readonly callNumber = inject(CallNumberService);
  private readonly catalog = inject(CatalogService);
  private readonly diagnostics = inject(EOkService);
  private readonly errors = inject(ErrorHandlerService);
  private readonly events = inject(EventStatusService);
  private readonly freshness = inject(FreshnessService);
  private readonly marketingCategory = inject(MarketingCategoryService);
  private readonly reports = inject(BarringReportService);
  private readonly rows = inject(CachedRowWriterService);
  private readonly session = inject(SessionService);
  private readonly transporter = inject(TransporterService);
  private readonly wording = inject(WordingService);

  private readonly loads = new SharedLoad<Blockers | null>();

  /** The number and the blocks that the diagnostics were told of last. */
  private reported?: { readonly number: string | null; readonly blockers: Blockers };

  /** The blocks of the active number, as last loaded. */
  blockers: Blockers | null = null;

  /** The blocks of the active number, or of another one. Null when nothing could be asked. */
  getBlocks(phone?: string): Observable<Blockers | null> {
    return defer(() => {
      const number = this.callNumber.of({ phone });
      return this.loads.get(number ?? '', () => this.load(phone, number));
    });
  }

  /** Reports the blocks again after a change of the balance, which decides what lifts them. */
  reportAnew(): Observable<unknown> {
    return defer(() => {
      const { number, blockers } = this.reported ?? {};
      const isOnView = number === this.session.getSession() && !this.session.getHandPickedAccount();
      return blockers && isOnView ? this.reports.report(blockers) : EMPTY;
    });
  }

  /** Marks the stored blocks of the active number as old, so that the next page asks the operator. */
  outdate(): void {
    this.rows.distrust(rowOf(this.session.getSession(), PROFILE));
  }

  /** Asks the operator for the present blocks: after a change whose answer was lost, only he knows. */
  getBlocksAnew(phone: string): Observable<Blockers | null> {
    return this.rows.askOperator(rowOf(getFormatPhone(phone), PROFILE), () => this.getBlocks(phone));
  }

  /** Whole hryvnias that bring the balance above zero, and with that the number back. */
  getAmount(balance: number): number {
    return amountToLift(balance);
  }

  /** The only block of the number is one that does not prevent orders. */
  isExcludedGraceBarring({ graceBarring, graceBarrings = [] }: Blockers): boolean {
    const [barring, ...others] = graceBarrings;
    return !!graceBarring && !others.length && barring?.serviceCode === BarringCode.ivrBlock;
  }

  /** Sets or lifts a block; answers what has become of it, and null when nothing was sent. */
  changeBarringService(code: string, state: BarringState, number: string): Observable<EventStatus | null> {
    return this.transporter.of<{ id?: string }>(HttpMethod.POST, toChange(code, state, number)).pipe(
      switchMap((answer) => {
        if (!answer) return of(null);
        const isBlocked = state === BarringState.BLOCK;
        const { BLOCKING_ACTIVATION, BLOCKING_DEACTIVATION } = OperationResultEvent;
        const kind = isBlocked ? BLOCKING_ACTIVATION : BLOCKING_DEACTIVATION;
        return this.events.follow(answer.id, kind, undefined, number);
      }),
    );
  }

  /** Marks a barring that the subscriber has just lifted. Its text, by this key, says that it ends soon. */
  updateBlockingDBData({ serviceCode, issueID }: EOkIssue, key: LinkKey): Observable<unknown> {
    const description = this.wording.getWording(key).link;
    const mark = (barring: GraceBarring) =>
      barring.serviceCode === serviceCode ? { ...barring, description, isActionDone: true } : barring;
    return defer(() =>
      this.rows.change<CustomerRecord>(
        `${this.session.getSession()}.${PROFILE}`,
        ({ characteristics, ...record }) => ({
          ...record,
          characteristics: { ...characteristics, graceBarrings: characteristics?.graceBarrings?.map(mark) },
        }),
        // stored as fresh, as the operator still sends the barring for a while
        this.freshness.minutes(),
      ),
    ).pipe(
      switchMap((record) => {
        if (!record) return of(null);
        this.diagnostics.findAndCacheIssue(issueID);
        return this.report(toBlockers(record));
      }),
    );
  }

  private load(phone: string | undefined, number: string | null): Observable<Blockers | null> {
    const isActive = () => sameNumber(number, this.session.getSession());
    return this.segmentOf(phone, number).pipe(
      // with the number from above, as calls may act for another one by now
      switchMap((paymentMethod) => this.ask(paymentMethod, number ?? undefined)),
      map((record) => record && toBlockers(record)),
      tap((blockers) => {
        if (isActive()) this.blockers = blockers;
      }),
      afterDone((blockers) => {
        // whoever looks at another number must not be sent out of the app for its blocks
        if (!blockers || !isActive() || this.session.getHandPickedAccount()) return;
        if (blockers.graceBarring) this.leaveIfBarred(blockers);
        return this.report(blockers);
      }),
    );
  }

  private report(blockers: Blockers): Observable<unknown> {
    this.reported = { number: this.session.getSession(), blockers };
    return this.reports.report(blockers);
  }

  private ask(paymentMethod: Segment, phone?: string): Observable<CustomerRecord | null> {
    const request = {
      url: `${HTTP_PATHS.CUSTOMER}/self`,
      params: { paymentMethod },
      headers: { profile: PROFILE },
      phone,
    };
    const cache = { key: PROFILE, expired: this.freshness.minutes() };
    return this.transporter.of<CustomerRecord>(HttpMethod.GET, request, cache);
  }

  /** Whether the number is prepaid. Right after the sign-in only the marketing category tells. */
  private segmentOf(phone: string | undefined, number: string | null): Observable<Segment> {
    const known = () => this.session.getSegment(number);
    return (known() ? of(null) : this.marketingCategory.get(phone)).pipe(
      catchError(() => of(null)),
      map(() => known() ?? segment.PRP),
    );
  }

  /** Some blocks also keep the number out of the app. */
  private leaveIfBarred({ graceBarrings = [] }: Blockers): void {
    const [barring] = graceBarrings;
    const barred = String(this.catalog.settings()[SettingKey.BLOCK_APP] ?? '');
    if (!barring || !barred.includes(barring.serviceCode)) return;
    this.errors.handleError(CustomErrorCode.BLOCKER_GRACE_BARRING, this.explain(barring));
  }

  private explain({ name, description = '' }: GraceBarring): string | undefined {
    const balance = this.balance.lastSeen;
    if (balance) return fillHtml(description, { cost: writeAmount(amountToLift(balance.amount)) });
    return description.includes('{{cost}}') ? name : description;
  }
}

function toBlockers({ id, characteristics }: CustomerRecord): Blockers {
  return { id, ...characteristics };
}

function toChange(code: string, state: BarringState, number: string) {
  const profile = MwProfile.CHANGE_BARRING;
  return {
    url: `${Environment.rkUrl}/activation/tmf-api/ServiceActivationAndConfiguration/v4/service`,
    headers: { profile },
    xDevMode: true,
    body: {
      serviceSpecification: { id: profile },
      state,
      relatedParty: [{ id: number, '@referredType': 'msisdn' }],
      serviceCharacteristic: [{ name: 'serviceCode', value: code }],
    },
    // named here, as the page that acts for this number may have been closed
    phone: number,
  };
}
