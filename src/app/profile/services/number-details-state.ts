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

/** Milliseconds that the rows wait for one another, so that they appear together. */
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

  /** The number belongs to a personal account: the page's requests are for it, though it is not in use. */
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

  /** Shows placeholders until the first rows are there. */
  readonly isSkeleton = signal(true);
  private patience?: ReturnType<typeof setTimeout>;
  readonly isAvatarLoading = signal(false);
  /** Covers the page while a change is under way that another tap could disturb. */
  readonly isSpinnerEnabled = signal(false);
  /** Some of the page's data could not be loaded. */
  readonly isFailed = signal(false);

  /** The number as nine digits. */
  readonly number = computed(() =>
    getFormatPhone(this.selectedAccount()?.msisdn || this.selectedAccount()?.id),
  );
  /** Whether the number is the owner's own. */
  readonly isParent = computed(() => sameNumber(this.number(), this.session.getParentSession()));
  /** Whether the number is really in use, and not only for as long as this page shows it. */
  readonly isControlledNumber = computed(() => {
    this.activeAccount();
    return !this.session.originalAccount && sameNumber(this.number(), this.session.getSession());
  });
  readonly isPOP = computed(() => this.userSegment() === segment.POP);
  /** The subscriber has blocked the number and may lift that again. */
  readonly canUnblock = computed(() => !!this.blockers()?.barrings?.some(({ canUnblock }) => canUnblock));
  /** Whether the number is blocked; null while that is not known. */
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
    // a number in use that belongs to a personal account has that account's page, too
    this.isPersonalAccount.set(!!params.msisdn || this.session.getAccessType() === AccessType.PA);
    this.reload();
  }

  /** Loads everything again. Until the answers come, the old data stay on the page. */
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
        // on the way back to this page, its number may no longer be the one in use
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
      // without a picture the page shows the initials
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

  /** Loads what only numbers with a contract have. */
  private loadContract(): Observable<unknown>[] {
    return [
      this.fill(this.userRole, this.rolesService.getRoleByMSISDN()),
      // the drawer that explains the role needs the list of all roles
      this.rolesService.getRoles().pipe(catchError(() => of(this.isFailed.set(true)))),
      this.fill(this.puk, this.readPuk()),
      // most numbers have no agreement: an empty answer is no error here
      this.fill(this.agreementInfo, this.agreements.get(), false),
    ];
  }

  /** Asks with the owner's token first: another number's own one works even after the owner's session. */
  private readPuk(): Observable<Record<string, string> | null> {
    const puk$ = this.profile.getPukByMSISDN();
    return this.isParent() ? puk$ : this.pin.getPinValidation().pipe(switchMap(() => puk$));
  }

  /** Shows the rows after a while even if one answer is still missing. */
  private uncoverSoon(): void {
    clearTimeout(this.patience);
    this.patience = setTimeout(() => this.isSkeleton.set(false), PATIENCE);
  }

  /** Puts the answer on the page. If it fails, the rest of the page still shows. */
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
