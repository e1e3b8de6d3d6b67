import { DestroyRef, Service, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  GuardsCheckStart,
  NavigationCancel,
  NavigationCancellationCode,
  NavigationEnd,
  NavigationError,
  Router,
} from '@angular/router';
import { BehaviorSubject, NEVER, Observable, distinctUntilChanged, switchMap, take } from 'rxjs';
import { injectOnView } from '../common/on-view';
import { SessionAccount } from './session-account';
import { SessionService } from './session.service';

/**
 * The number that calls act for while a page shows one that is not in use, such as a number of a personal account. The
 * page provides this service and takes the number on. By whatever road the page is left, calls act for the number in use
 * before the next page asks for anything, and a visit to another number is over; a page that was only covered acts for
 * its number again when it comes back.
 */
@Service({ autoProvided: false })
export class ActingNumber {
  private readonly isOnView = injectOnView();
  private readonly session = inject(SessionService);

  private readonly taken = signal<SessionAccount | null>(null);
  private isInForce = false;
  private readonly isShown$ = new BehaviorSubject(this.isOnView());

  /** Null while the page acts for the number in use. */
  readonly account = this.taken.asReadonly();

  constructor() {
    inject(Router)
      .events.pipe(takeUntilDestroyed())
      .subscribe((event) => {
        if (event instanceof GuardsCheckStart) this.turn(this.isOnView(event.state));
        // a refused navigation leads back to this page; one that another has replaced goes on
        const isOver =
          event instanceof NavigationCancel
            ? event.code !== NavigationCancellationCode.SupersededByNewNavigation
            : event instanceof NavigationEnd || event instanceof NavigationError;
        if (isOver) this.turn(this.isOnView());
      });
    inject(DestroyRef).onDestroy(() => this.end());
  }

  /** The role tells what the number is to the owner: "PA" for one of a personal account. */
  takeOn(account: SessionAccount & Required<Pick<SessionAccount, 'role'>>): void {
    this.taken.set(account);
    this.isInForce = false;
    this.follow(this.isOnView());
  }

  end(): void {
    this.follow(false);
    this.taken.set(null);
  }

  /**
   * The first answer of a load for the number of the page. Leaving the page drops the load, as the rest would
   * be asked for another number; it begins anew when the page is back.
   */
  whileShown<T>(load: Observable<T>): Observable<T> {
    return this.isShown$.pipe(
      distinctUntilChanged(),
      switchMap((isShown) => (isShown ? load : NEVER)),
      take(1),
    );
  }

  private turn(isShown: boolean): void {
    if (!isShown) this.isShown$.next(false);
    this.follow(isShown);
    if (isShown) this.isShown$.next(true);
    else this.session.endVisit();
  }

  private follow(isShown: boolean): void {
    const account = this.taken();
    if (!account) return;
    if (this.isInForce && !this.session.getHandPickedAccount()) {
      // another number was taken into use meanwhile, maybe this one
      this.isInForce = false;
      this.taken.set(null);
    } else if (isShown) {
      this.isInForce = true;
      this.session.setHandPickedAccount(account);
    } else if (this.isInForce) {
      this.isInForce = false;
      this.session.deleteHandPickedAccount();
    }
  }
}
