import { Service, WritableSignal, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import {
  Observable,
  Subject,
  catchError,
  defer,
  filter,
  forkJoin,
  map,
  merge,
  of,
  switchMap,
  take,
  tap,
} from 'rxjs';
import { RolesService } from '../../auth/services/roles.service';
import { AccessLevel, UserRole } from '../../auth/tables/role';
import { BlockFollowerService } from '../../blocks/services/block-follower.service';
import { BlockService } from '../../blocks/services/block.service';
import { Blockers } from '../../blocks/tables/blockers';
import { BalanceService } from '../../core/account/balance.service';
import { MarketingCategoryService } from '../../core/account/marketing-category.service';
import { PinApiService } from '../../core/account/pin-api.service';
import { RelatedPartyRecord } from '../../core/account/related-party';
import { RelatedPartyService } from '../../core/account/related-party.service';
import { getFormatPhone, sameNumber } from '../../core/common/phone-number';
import { readPrice } from '../../core/common/readers';
import { injectRetries } from '../../core/common/retries';
import { ActingNumber } from '../../core/session/acting-number';
import { Segment, segment } from '../../core/session/session-account';
import { SessionService } from '../../core/session/session.service';
import { TokenService } from '../../core/session/token.service';
import { AccessType } from '../../core/tables/related-party';
import { Agreement, AgreementService } from './agreement.service';
import { blockingMessage } from './blocking-message';
import { ProfileService, ServiceDate } from './profile.service';
import { roleDrawerType } from './role-drawer-type';
import { NumberDetailsParams, ShownNumber, ShownNumberService } from './shown-number.service';

/** Rows that come together appear together; none waits longer than this for the last one. */
const PATIENCE = 1000;

/** What the page of a number knows about it, and what its actions change. */
@Service({ autoProvided: false })
export class NumberDetailsState {
  private readonly acting = inject(ActingNumber);
  private readonly agreements = inject(AgreementService);
  private readonly balances = inject(BalanceService);
  private readonly blocks = inject(BlockService);
  private readonly marketingCategory = inject(MarketingCategoryService);
  private readonly numbers = inject(ShownNumberService);
  private readonly pin = inject(PinApiService);
  private readonly profile = inject(ProfileService);
  private readonly relatedParty = inject(RelatedPartyService);
  private readonly rolesService = inject(RolesService);
  private readonly session = inject(SessionService);
  private readonly tokens = inject(TokenService);

  private readonly loads = new Subject<void>();
  private readonly activeAccount = toSignal(this.session.selectedAccount$);
  private params: NumberDetailsParams = {};

  /** The number belongs to a personal account; calls of this page act for it without its being in use. */
  readonly isPersonalAccount = signal(false);
  readonly selectedAccount = signal<ShownNumber | null>(null);
  /** The owner's numbers, the own one first. Null for a number of a personal account. */
  readonly phones = signal<RelatedPartyRecord | null>(null);
  readonly countOfRelatedParty = computed(() => this.phones()?.relatedParty?.length ?? 0);

  readonly userSegment = signal<Segment | undefined>(undefined);
  readonly limit = signal<number | null>(null);
  readonly serviceDates = signal<readonly ServiceDate[] | null>(null);
  readonly userRole = signal<UserRole | null | undefined>(null);
  readonly puk = signal<Readonly<Record<string, string>> | null>(null);
  readonly agreementInfo = signal<Agreement | null>(null);
  readonly blockers = signal<Blockers | null>(null);
  readonly handpickedUserBalance = signal<number | null>(null);

  /** The rows are on their way, and there are none yet. */
  readonly isSkeleton = signal(true);
  private patience?: ReturnType<typeof setTimeout>;
  readonly isAvatarLoading = signal(false);
  /** Covers the page while something is under way that must not be disturbed. */
  readonly isSpinnerEnabled = signal(false);
  /** Something that the page shows has not come. */
  readonly isFailed = signal(false);

  /** Nine digits. */
  readonly number = computed(() =>
    getFormatPhone(this.selectedAccount()?.msisdn || this.selectedAccount()?.id),
  );
  /** The owner's own number. */
  readonly isParent = computed(() => sameNumber(this.number(), this.session.getParentSession()));
  /** The number is in use, and not only looked at for as long as this page is open. */
  readonly isControlledNumber = computed(() => {
    this.activeAccount();
    return !this.session.originalAccount && sameNumber(this.number(), this.session.getSession());
  });
  readonly isPOP = computed(() => this.userSegment() === segment.POP);
  /** The subscriber has blocked the number and may lift that again. */
  readonly canUnblock = computed(() => !!this.blockers()?.barrings?.some(({ canUnblock }) => canUnblock));
  /** Null while it is not known. */
  readonly isBlocked = computed(() => {
    const blockers = this.blockers();
    return blockers && (!!blockers.graceBarring || this.canUnblock());
  });
  readonly blockingMessage = computed(() => blockingMessage(this.blockers(), this.handpickedUserBalance()));

  /** The role of the owner. */
  get sessionRole(): string | undefined {
    return this.tokens.parentToken.data?.role;
  }

  /** What the owner can do about the role of the number. */
  get modalRoleType(): AccessLevel {
    return roleDrawerType({
      owner: this.sessionRole,
      number: this.userRole(),
      isOwn: this.isParent(),
      isPersonalAccount: this.isPersonalAccount(),
    });
  }

  constructor() {
    const retries = injectRetries();
    merge(this.loads, retries)
      .pipe(
        switchMap(() => this.acting.whileShown(this.load())),
        takeUntilDestroyed(),
      )
      .subscribe();
    inject(BlockFollowerService)
      .found$.pipe(
        filter(({ number }) => sameNumber(number, this.number())),
        takeUntilDestroyed(),
      )
      .subscribe(({ blockers }) => this.blockers.set(blockers));
  }

  /** Shows the number that the address names. */
  open(params: NumberDetailsParams): void {
    this.params = params;
    this.acting.end();
    this.clear();
    // whoever uses a number of a personal account sees it as such
    this.isPersonalAccount.set(!!params.msisdn || this.session.getAccessType() === AccessType.PA);
    this.reload();
  }

  /** What is shown stays until the new answers have come. */
  reload(): void {
    this.loads.next();
  }

  private clear(): void {
    this.selectedAccount.set(null);
    this.phones.set(null);
    this.userSegment.set(undefined);
    this.limit.set(null);
    this.serviceDates.set(null);
    this.userRole.set(null);
    this.puk.set(null);
    this.agreementInfo.set(null);
    this.blockers.set(null);
    this.handpickedUserBalance.set(null);
    clearTimeout(this.patience);
    this.isSkeleton.set(true);
  }

  private load(): Observable<unknown> {
    return defer(() => {
      this.isFailed.set(false);
      if (!this.serviceDates()) this.isSkeleton.set(true);
      return this.isPersonalAccount()
        ? this.numbers.findInAccount(this.params)
        : this.numbers.findLinked(this.params);
    }).pipe(
      switchMap(({ account, phones }) => {
        this.phones.set(phones);
        // the way back may lead to a number that is only visited, or not even that any more
        const isInUse = !this.session.originalAccount && sameNumber(account.id, this.session.getSession());
        if (this.isPersonalAccount() || !isInUse) this.acting.takeOn(account);
        const { avatar } = this.selectedAccount() ?? {};
        this.selectedAccount.set({ avatar, ...account });
        return forkJoin([this.loadAvatar(), this.loadDetails()]);
      }),
      catchError(() => of(this.isFailed.set(true))),
      tap(() => this.isSkeleton.set(false)),
    );
  }

  private loadAvatar(): Observable<unknown> {
    return this.relatedParty.getAvatar(this.number()).pipe(
      take(1),
      tap((avatar) => this.selectedAccount.update((account) => account && { ...account, avatar })),
      // the initials stand in for it
      catchError(() => of(null)),
    );
  }

  private loadDetails(): Observable<unknown> {
    return this.marketingCategory.get().pipe(
      switchMap((record) => {
        if (!record) throw new Error('Nothing is known of the number');
        this.userSegment.set(record.schema);
        this.limit.set(readPrice(record.creditLimit) ?? null);
        const balance = this.balances.getMoney().pipe(map((answer) => answer && answer.mma));
        return forkJoin([
          this.fill(this.serviceDates, this.profile.getServiceDates(record.schema)).pipe(
            tap(() => this.uncoverSoon()),
          ),
          this.fill(this.handpickedUserBalance, balance),
          this.fill(this.blockers, this.blocks.getBlocks()),
          ...(this.isPOP() ? this.loadContract() : []),
        ]);
      }),
    );
  }

  /** What only postpaid numbers have. */
  private loadContract(): Observable<unknown>[] {
    return [
      this.fill(this.userRole, this.rolesService.getRoleByMSISDN()),
      // the drawer that explains the role lists them
      this.rolesService.getRoles().pipe(catchError(() => of(this.isFailed.set(true)))),
      this.fill(this.puk, this.readPuk()),
      // most numbers have none
      this.fill(this.agreementInfo, this.agreements.get(), false),
    ];
  }

  /** A number's token outlives its owner's session: who is no longer signed in must not read on. */
  private readPuk(): Observable<Record<string, string> | null> {
    const puk$ = this.profile.getPukByMSISDN();
    return this.isParent() ? puk$ : this.pin.getPinValidation().pipe(switchMap(() => puk$));
  }

  /** One answer that keeps silent must not hide the others. */
  private uncoverSoon(): void {
    clearTimeout(this.patience);
    this.patience = setTimeout(() => this.isSkeleton.set(false), PATIENCE);
  }

  /** What has not come leaves the rest on the page. */
  private fill<T>(
    target: WritableSignal<T | null>,
    load: Observable<T | null>,
    isNeeded = true,
  ): Observable<unknown> {
    return load.pipe(
      take(1),
      tap((answer) => {
        if (answer === null && isNeeded) throw new Error('No answer');
        target.set(answer);
      }),
      catchError(() => of(this.isFailed.set(true))),
    );
  }
}
