import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { BehaviorSubject, Observable, catchError, defer, map, of, switchMap, tap } from 'rxjs';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { AddNumberEvent } from '../../device/analytics/tables/auth-event';
import { CachedRowWriterService } from '../common/cached-row-writer.service';
import { Environment } from '../common/environment';
import { FreshnessService } from '../common/freshness.service';
import { orderPhones } from '../common/lists';
import { phoneWithCountryCode, sameNumber } from '../common/phone-number';
import { SharedLoad } from '../common/shared-load';
import { OtpRecord } from '../session/mw-token';
import { SessionService } from '../session/session.service';
import { DbService } from '../storage/db.service';
import { PatchOp } from '../tables/customer';
import { MwProfile } from '../tables/mw-profile';
import { AccessType } from '../tables/related-party';
import { StatisticOperation } from '../tables/statistic-operation';
import { RefreshKey } from '../tables/storage-key';
import { PictureService } from './picture.service';
import { PhoneDataParams, RelatedPartyEntry, RelatedPartyRecord } from './related-party';
import { RelatedPartyApiService } from './related-party-api.service';
import { StatisticService } from './statistic.service';

type Entries = readonly RelatedPartyEntry[];

/** The numbers of the account that signed in. */
@Service()
export class RelatedPartyService {
  private readonly analytics = inject(AnalyticsService);
  private readonly api = inject(RelatedPartyApiService);
  private readonly db = inject(DbService);
  private readonly freshness = inject(FreshnessService);
  private readonly pictures = inject(PictureService);
  private readonly rows = inject(CachedRowWriterService);
  private readonly session = inject(SessionService);
  private readonly statistic = inject(StatisticService);
  private readonly translate = inject(TranslateService);

  /** Emits true after every change of the list. */
  readonly changes$ = new BehaviorSubject(false);
  private readonly relatedPartyUpdate$ = new BehaviorSubject(false);

  /** The accounts as the middleware sends them, by the number that signed in. */
  private records = new Map<string, RelatedPartyRecord>();
  private readonly loads = new SharedLoad<RelatedPartyRecord | null>();
  private newestEntry?: RelatedPartyEntry;

  /** The number that was added or renamed last. */
  get newPhoneData(): RelatedPartyEntry | undefined {
    return this.newestEntry;
  }

  /** The account with all its numbers, the own one first; null when it cannot be known. */
  getParentData(): Observable<RelatedPartyRecord | null> {
    return this.getRecord().pipe(
      map((record) => record && { ...record, relatedParty: this.toDisplayList(record) }),
    );
  }

  getPhoneData(record: RelatedPartyRecord, number: string): RelatedPartyEntry | undefined {
    return this.toDisplayList(record).find(({ id }) => sameNumber(id, number));
  }

  /** Sends a code to the number that shall join the account. */
  getPhoneOtp(number: string): Observable<OtpRecord | null> {
    return this.api.sendCode(number);
  }

  /** Adds, renames or removes a number. Answers with the account; fails when nothing has changed. */
  setPhoneData(op: PatchOp, params: PhoneDataParams): Observable<RelatedPartyRecord> {
    return defer(() => {
      this.resetMemory();
      return this.api.patch(op, params);
    }).pipe(
      switchMap((reply) => {
        if (op === PatchOp.ADD) return this.finishAdding(reply, params);
        if (op === PatchOp.REPLACE) return this.finishRenaming(reply, params);
        return of(reply);
      }),
    );
  }

  setPhoneName(entry: { id?: string; msisdn?: string; text?: string }): Observable<RelatedPartyRecord> {
    return this.setPhoneData(PatchOp.REPLACE, { phone: entry.msisdn ?? entry.id ?? '', name: entry.text });
  }

  /** Forgets a number that the middleware has removed already; null when nothing was stored. */
  deletePhoneData(entry: RelatedPartyEntry): Observable<RelatedPartyRecord | null> {
    return this.changeRow((entries) => entries.filter(({ id }) => !sameNumber(id, entry.id)));
  }

  /** The picture of a number as a data URL, or an empty text. */
  getAvatar(number: string): Observable<string> {
    const phone = phoneWithCountryCode(number);
    const isLinked = !sameNumber(phone, this.session.getParentSession());
    return phone ? this.pictures.get(phone, isLinked) : of('');
  }

  initChanges(isChanged: boolean): void {
    if (isChanged) this.resetMemory();
    this.changes$.next(isChanged);
  }

  /** Tells the home page to read the list again. */
  setRelatedPartyUpdate(isUpdated: boolean): void {
    if (isUpdated) this.resetMemory();
    this.relatedPartyUpdate$.next(isUpdated);
  }

  getRelatedPartyUpdate(): Observable<boolean> {
    return this.relatedPartyUpdate$.asObservable();
  }

  /** Lets the next read ask again, and ignores an answer that is still on its way. */
  resetMemory(): void {
    this.records = new Map();
    this.loads.outdate();
  }

  private getRecord(): Observable<RelatedPartyRecord | null> {
    return defer(() => {
      const { records } = this;
      const owner = this.session.getParentSession() ?? '';
      const known = records.get(owner);
      if (known) return of(known);
      const load = () =>
        this.api.read(this.minutes).pipe(tap((record) => record && records.set(owner, record)));
      return this.loads.get(owner, load);
    });
  }

  /** The numbers to show. The owner's is called "My number", and the active one is added if it is missing. */
  private toDisplayList({ id: owner, relatedParty }: RelatedPartyRecord): Entries {
    const active = this.session.getSession();
    const others = (relatedParty ?? []).filter(({ id }) => !sameNumber(id, owner));
    const entries = [
      { id: owner, text: this.translate.instant('my-numbers.my-number') },
      ...orderPhones(others, 'text'),
    ];
    const isListed = !active || entries.some(({ id }) => sameNumber(id, active));
    return isListed ? entries : [...entries, { id: active }];
  }

  private finishAdding(
    reply: RelatedPartyRecord,
    { phone, otp, type }: PhoneDataParams,
  ): Observable<RelatedPartyRecord> {
    const entry = toEntry(phone);
    this.newestEntry = entry;
    this.analytics.logEvent(otp ? AddNumberEvent.NEXT_FROM_OTP : AddNumberEvent.NEXT_FROM_PUK);
    this.statistic
      .set([
        {
          operationId: StatisticOperation.CHILD_LOGIN,
          pageId: StatisticOperation.MOB_APP,
          serviceCode: type,
          imei: Environment.version,
        },
      ])
      .subscribe();
    return this.changeRow((entries) => [...entries, entry]).pipe(
      catchError(() => of(null)),
      switchMap((record) => (record ? of(record) : this.readAgain(reply))),
    );
  }

  private finishRenaming(
    reply: RelatedPartyRecord,
    { phone, name }: PhoneDataParams,
  ): Observable<RelatedPartyRecord> {
    const entry = reply.relatedParty?.find(({ id }) => sameNumber(id, phone));
    this.newestEntry = entry ?? toEntry(phone, name?.trim());
    this.session.renameAccount({ ...this.newestEntry });
    if (!entry) return this.readAgain(reply);
    this.db.insert(this.rowKey, reply, this.minutes).subscribe({ error: () => undefined });
    this.initChanges(true);
    return of(reply);
  }

  /** Reads the account again after a change that could not be made in the stored list. */
  private readAgain(reply: RelatedPartyRecord): Observable<RelatedPartyRecord> {
    this.db.delete(this.rowKey).subscribe({ error: () => undefined });
    this.resetMemory();
    return this.getRecord().pipe(
      catchError(() => of(null)),
      map((record) => record ?? reply),
      tap(() => this.initChanges(true)),
    );
  }

  private changeRow(change: (entries: Entries) => Entries): Observable<RelatedPartyRecord | null> {
    return this.rows
      .change<RelatedPartyRecord>(this.rowKey, (record) => ({
        ...record,
        relatedParty: change(record.relatedParty ?? []),
      }))
      .pipe(tap((record) => record && this.initChanges(true)));
  }

  private get rowKey(): string {
    return `${this.session.getParentSession()}.${MwProfile.RELATED_PARTY}`;
  }

  private get minutes(): number {
    return this.freshness.minutes(RefreshKey.REFRESH_MAIN);
  }
}

function toEntry(phone: string, text = ''): RelatedPartyEntry {
  return { id: phoneWithCountryCode(phone), role: AccessType.MA, text };
}
