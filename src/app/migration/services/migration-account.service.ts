import { DestroyRef, Service, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  EMPTY,
  Observable,
  Subscription,
  catchError,
  exhaustMap,
  interval,
  switchMap,
  takeWhile,
} from 'rxjs';
import { readPrice } from '../../core/common/readers';
import { SECOND_MS } from '../../core/common/times';
import { RefusalService } from '../../core/orders/refusal.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { PrpToPopMigrationStep } from '../../core/tables/migration';
import { SettingKey } from '../../core/tables/setting-key';
import { clockOf, secondsLeft } from '../../shell/code-entry/countdown';
import { MigrationContractService } from './migration-contract.service';
import { MigrationFlowService } from './migration-flow.service';
import { MigrationOrderService } from './migration-order.service';
import { MigrationProgress, MigrationProgressService } from './migration-progress.service';

const POLL_INTERVAL = 10 * SECOND_MS;
const RUN_SECONDS = 120;
/** After so many runs a failed question is told to the subscriber. */
const SILENT_RUNS = 3;

/** Waits on a page until the operator has opened the account of the new contract. */
@Service({ autoProvided: false })
export class MigrationAccountService {
  private readonly catalog = inject(CatalogService);
  private readonly contract = inject(MigrationContractService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly flow = inject(MigrationFlowService);
  private readonly orders = inject(MigrationOrderService);
  private readonly progress = inject(MigrationProgressService);
  private readonly refusals = inject(RefusalService);

  private readonly left = signal(0);
  /** The subscriber cannot ask for another look yet. */
  readonly isWaiting = computed(() => this.left() > 0);
  readonly clock = computed(() => clockOf(this.left()));

  private runs = 0;
  private run?: Subscription;

  /** How many seconds one run takes. */
  get time(): number {
    const seconds = readPrice(this.catalog.settings()[SettingKey.TIME_LIMIT_CREATE_ORDER_SPINNER_PRP_TO_POP]);
    return seconds || RUN_SECONDS;
  }

  /** Starts a run, in which the operator is asked again and again. */
  start(): void {
    this.runs++;
    this.run?.unsubscribe();
    this.run = new Subscription();
    this.run.add(
      secondsLeft(this.time * SECOND_MS)
        .pipe(takeUntilDestroyed(this.destroyRef))
        .subscribe((left) => this.left.set(left)),
    );
    this.run.add(
      this.ensureSubmission()
        .pipe(
          switchMap(() => interval(POLL_INTERVAL)),
          takeWhile(() => this.isWaiting() && this.isAwaited),
          exhaustMap(() => this.ask()),
          takeUntilDestroyed(this.destroyRef),
        )
        .subscribe(),
    );
  }

  private get isAwaited(): boolean {
    return this.flow.step() === PrpToPopMigrationStep.CREATE_ACCOUNT_NUMBER;
  }

  private get orderId(): string {
    return this.flow.data().orderId ?? '';
  }

  /** Hands the order over, if it was signed but never arrived. */
  private ensureSubmission(): Observable<unknown> {
    return this.progress.ask(this.orderId).pipe(
      switchMap((progress) => {
        if (progress === MigrationProgress.FAILED && this.isAwaited) this.flow.lose();
        return progress === MigrationProgress.OPEN ? this.contract.submit(this.orderId) : [progress];
      }),
      catchError((failure: unknown) => {
        // the operator has refused the order, so a new one can be begun
        const isOver = this.refusals.isRefusal(failure) && this.isAwaited;
        if (isOver) this.flow.lose(this.flow.wordingOf(failure));
        return [null];
      }),
    );
  }

  private ask(): Observable<unknown> {
    return this.orders.getAccountNumber(this.orderId).pipe(
      switchMap((accountNumber) => {
        if (accountNumber && this.isAwaited) {
          this.flow.setStep(PrpToPopMigrationStep.REFILL, { accountNumber });
        }
        return EMPTY;
      }),
      catchError((failure: unknown) => {
        if (this.runs > SILENT_RUNS) this.flow.fail(this.flow.wordingOf(failure));
        return EMPTY;
      }),
    );
  }
}
