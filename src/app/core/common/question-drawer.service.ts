import { Service, inject } from '@angular/core';
import { Observable, ReplaySubject, defaultIfEmpty, defer, filter, of, switchMap, take, tap } from 'rxjs';
import { DrawerDismissResult, DrawerOptions } from '../../kit/drawer/drawer-options';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { ConfirmationStep } from '../tables/confirmation-step';
import { ConfirmationKind } from '../tables/modal-role';
import { fetchOnce } from './fetch-once';

type Answer = Observable<DrawerDismissResult | undefined>;

export interface Question {
  /** The question; when its primary button orders something, also the card that tells of the success. */
  readonly confirmationProperties: readonly ConfirmationStep[];
  /**
   * Orders something once a question with `isStepper` is confirmed; true if it was accepted. It runs to its
   * end even if the drawer is closed, which `closed$` tells, and has to explain its own failures. What costs
   * money, a gift, a number or bonuses goes through `OrderLedgerService.carryOut`.
   */
  readonly carryOut?: (closed$?: Observable<unknown>) => Observable<boolean>;
  /**
   * Checks after the yes whether the question is still right, as it may have been open for hours: null if so,
   * else what to do instead. Nothing is ordered before; a failure reaches whoever asks.
   */
  readonly findChange?: () => Observable<(() => Answer) | null>;
  /** Whether the question may still open once its files have come; if not, it ends without an answer. */
  readonly isWanted?: () => boolean;
  /** There is nothing left to ask: the question closes without an answer. */
  readonly outdated$?: Observable<unknown>;
  /** What it is about, for the analytics. */
  readonly type?: ConfirmationKind;
  readonly isDeactivation?: boolean;
  readonly isFill?: boolean;
  /** Shows a close control that hides while the order is under way. */
  readonly isDismissible?: boolean;
  readonly isNoPaddingContent?: boolean;
}

/**
 * Asks one question in the shared confirmation drawer and gives its one answer, none when it was closed by the back
 * key or when what was ordered has failed.
 */
@Service()
export class QuestionDrawerService {
  private readonly drawers = inject(DrawerService);
  private readonly drawer$ = fetchOnce(() => import('../../shell/confirmation/confirmation.component'));

  ask({ isWanted, findChange, ...question }: Question, drawer: Omit<DrawerOptions, 'bindings'> = {}): Answer {
    return defer(() => {
      const look = findChange && new SecondLook(findChange);
      const { carryOut } = question;
      const bindings = look && carryOut ? { ...question, carryOut: look.before(carryOut) } : question;
      return this.drawer$.pipe(
        filter(() => !isWanted || isWanted()),
        switchMap(({ ConfirmationComponent }) =>
          this.drawers.init(ConfirmationComponent, { ...drawer, bindings }),
        ),
        defaultIfEmpty(undefined),
        switchMap((result) => look?.goOn(result) ?? of(result)),
      );
    });
  }
}

/** Looks after the yes whether the question still tells the truth. Only then its order is sent. */
class SecondLook {
  private readonly change$ = new ReplaySubject<(() => Answer) | null>(1);
  private readonly findChange: NonNullable<Question['findChange']>;
  private isBegun = false;

  constructor(findChange: NonNullable<Question['findChange']>) {
    this.findChange = findChange;
  }

  before(carryOut: NonNullable<Question['carryOut']>): Question['carryOut'] {
    return (closed$) => {
      this.isBegun = true;
      return defer(this.findChange).pipe(
        take(1),
        tap(this.change$),
        switchMap((change) => (change ? of(false) : carryOut(closed$))),
      );
    };
  }

  /** Goes on with what has changed, also if the drawer was closed meanwhile. */
  goOn(result: DrawerDismissResult | undefined): Answer {
    if (!this.isBegun) return of(result);
    return this.change$.pipe(switchMap((change) => (change ? change() : of(result))));
  }
}
