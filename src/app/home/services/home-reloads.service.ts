import { Service, inject } from '@angular/core';
import {
  Event,
  NavigationCancel,
  NavigationCancellationCode,
  NavigationEnd,
  NavigationError,
  Router,
} from '@angular/router';
import {
  BehaviorSubject,
  MonoTypeOperatorFunction,
  Observable,
  Subject,
  distinctUntilChanged,
  filter,
  first,
  map,
  merge,
  of,
  skip,
  startWith,
  takeUntil,
  tap,
  timeout,
} from 'rxjs';
import { MessengerService } from '../../core/bus/messenger.service';
import { SharedService } from '../../core/bus/shared.service';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { injectOnView } from '../../core/common/on-view';
import { injectRetries } from '../../core/common/retries';
import { SessionService } from '../../core/session/session.service';
import { PLAN_ROWS, rowsOf } from '../../core/tables/cached-rows';
import { ProcessStatus } from '../../core/tables/process';
import { NetworkService } from '../../device/network.service';
import { STATUS_BAR } from '../../device/plugins/status-bar';
import { NetworkStatus } from '../../device/tables/network';
import { HomePresentationService } from './home-presentation.service';

/** Milliseconds for which a pull shows its spinner, before the page loads. */
export const REFRESH_DURATION = 4000;
const RESET_DURATION = 500;
/** Milliseconds after the first load in which a return to the page loads nothing. */
const FIRST_LOAD_WINDOW = 10_000;
const PACKAGE_PATIENCE = 5000;

export interface Reload {
  /** Shows placeholders until the new figures are there. */
  readonly isReset?: boolean;
  /** Something has changed the number on view: it is checked anew, and its figures stay until the new ones are there. */
  readonly isChanged?: boolean;
  readonly delay?: number;
  readonly isNewNumber?: boolean;
  /** The subscriber has pulled the page. Running checks of the number go on. */
  readonly isPull?: boolean;
}

/** Every reason for the dashboard to load again. It lives as long as the page. */
@Service({ autoProvided: false })
export class HomeReloadsService {
  private readonly messenger = inject(MessengerService);
  private readonly network = inject(NetworkService);
  private readonly presentation = inject(HomePresentationService);
  private readonly router = inject(Router);
  private readonly rows = inject(CachedRowWriterService);
  private readonly session = inject(SessionService);
  private readonly shared = inject(SharedService);
  private readonly statusBar = inject(STATUS_BAR);

  private readonly isOnView = injectOnView();
  private readonly pulled$ = new Subject<void>();
  private readonly retried$ = injectRetries();
  private readonly isPackageKnown$ = new BehaviorSubject(false);
  private windowEnd = Infinity;
  /** The last load was broken off. */
  private isBroken = false;

  /** Waits for the present state of the package, as it decides what a tap on its card does. */
  whenPackageKnown(): Observable<unknown> {
    return this.isPackageKnown$.pipe(
      first(Boolean),
      timeout({ first: PACKAGE_PATIENCE, with: () => of(true) }),
    );
  }

  tellPackage(isKnown: boolean): void {
    this.isPackageKnown$.next(isKnown);
  }

  /** Whether the first load began so long ago that what the page shows may be old. */
  get isWindowOver(): boolean {
    return Date.now() >= this.windowEnd;
  }

  getReloads(): Observable<Reload> {
    this.returnToOriginal();
    return merge(
      of({}),
      this.getReturns(),
      this.getAwakenings(),
      this.retried$.pipe(map(() => ({}))),
      this.pulled$.pipe(map(() => ({ isReset: true, isPull: true, delay: REFRESH_DURATION }))),
      this.getNumberChanges(),
      this.getNumberOrders(),
      this.getPlanChanges(),
    );
  }

  pull(): void {
    this.pulled$.next();
  }

  /**
   * Breaks a load off when calls begin to act for another number, whose figures must not show here. The page loads again
   * when it is back.
   */
  untilAnotherNumberActs<T>(): MonoTypeOperatorFunction<T> {
    return takeUntil(
      this.session.handPickedAccount$.pipe(
        filter(Boolean),
        tap(() => (this.isBroken = true)),
      ),
    );
  }

  /** Tells that a load begins. */
  openWindow(): void {
    this.isBroken = false;
    this.tellPackage(false);
    if (this.windowEnd === Infinity) this.windowEnd = Date.now() + FIRST_LOAD_WINDOW;
  }

  /** Loads again when the subscriber comes back to the page. Fresh figures come from the cache. */
  private getReturns(): Observable<Reload> {
    return this.router.events.pipe(
      filter(isOver),
      map(() => this.isOnView()),
      // also ends the look at another number if the page with its details did not open
      tap((isShown) => isShown && this.returnToOriginal()),
      startWith(true),
      distinctUntilChanged(),
      skip(1),
      tap((isShown) => !isShown && this.leave()),
      filter((isShown) => isShown && (this.isBroken || this.isWindowOver)),
      map(() => ({})),
    );
  }

  /** The figures may be old by the time the phone is online again, or the subscriber back from another app. */
  private getAwakenings(): Observable<Reload> {
    return merge(
      this.network.getDisconnectionState().pipe(filter((state) => state === NetworkStatus.CONNECTED)),
      this.shared.getAppState().pipe(filter(({ isActive }) => isActive && this.isWindowOver)),
    ).pipe(
      filter(() => this.isOnView()),
      map(() => ({})),
    );
  }

  /**
   * Loads again for a new active number, and also after a look at the details of another one: what came
   * during that look was not for the number on view.
   */
  private getNumberChanges(): Observable<Reload> {
    const { isSilentSwitchingAccounts$ } = this.shared;
    let shown = this.session.getSession();
    return merge(this.session.selectedAccount$, isSilentSwitchingAccounts$).pipe(
      map(() => (isSilentSwitchingAccounts$.value ? 'a look at another one' : this.session.getSession())),
      distinctUntilChanged(),
      skip(1),
      filter(() => !isSilentSwitchingAccounts$.value),
      map((number) => {
        const isNewNumber = number !== shown;
        shown = number;
        return isNewNumber ? { isReset: true, isNewNumber } : {};
      }),
    );
  }

  /** Other pages ask for a switch to a number. Without one they ask to load the active number again. */
  private getNumberOrders(): Observable<Reload> {
    return this.session.changeSessionTrigger$.pipe(
      tap((account) => {
        if (!account) return;
        this.presentation.sessionChangingNotification(account);
        this.session.setSession(account);
        this.shared.isSilentSwitchingAccounts$.next(false);
      }),
      filter((account) => !account),
      map(() => ({ isChanged: true })),
    );
  }

  private getPlanChanges(): Observable<Reload> {
    return this.shared.getChangePlanStatus().pipe(
      filter((status) => status === ProcessStatus.FINISHED),
      tap(() => this.rows.distrust(...rowsOf(this.session.getSession(), PLAN_ROWS))),
      map(() => ({ isReset: true, delay: RESET_DURATION })),
    );
  }

  /** Ends the look at the details of another number, as home only shows the active one. */
  private returnToOriginal(): void {
    this.session.endVisit();
    this.shared.isSilentSwitchingAccounts$.next(false);
  }

  private leave(): void {
    this.messenger.setMessageView('');
    this.statusBar.show().catch(() => undefined);
  }
}

/** Whether a navigation has ended, successfully or not. */
function isOver(event: Event): boolean {
  return (
    event instanceof NavigationEnd ||
    event instanceof NavigationError ||
    (event instanceof NavigationCancel && event.code === NavigationCancellationCode.GuardRejected)
  );
}
