import { Service, signal } from '@angular/core';
import { BehaviorSubject, Observable, Subject } from 'rxjs';
import { roundNumber } from '../common/numbers';
import { TopUpInitializer } from '../tables/top-up-initializer';

/** A number to pay that may not be among the account's numbers. */
export interface TopUpContact {
  readonly phoneNumber: string;
  readonly avatar?: string;
  readonly displayName?: string;
  /** The number comes from a link or a notification, which anybody may have written. */
  readonly isFromLink?: boolean;
}

/** What the top-up drawer is opened with. */
export interface OpenTopUp {
  /** Hryvnias to prefill. */
  readonly cost: number | null;
  /** An account to pay instead of a number. */
  readonly accountNumber: string;
  /** A `TopUpInitializer`, or another short text for the analytics. */
  readonly initializer: string;
  /** The recipient cannot be changed. */
  readonly isPPMTopUp: boolean;
  readonly analyticsProperties?: Readonly<Record<string, string | number>>;
  readonly contact?: TopUpContact;
}

export interface TopUpRequest extends Partial<OpenTopUp> {
  /** False only prefills the amount of the next top-up. */
  readonly isOpenTopUp?: boolean;
}

/** Any screen may ask for a top-up here; the shell of the signed-in area opens the drawer. */
@Service()
export class RefillService {
  private readonly topUpState$ = new Subject<OpenTopUp>();
  private readonly topUpValue$ = new BehaviorSubject(0);

  /** A top-up was asked for, and is loading. */
  readonly isOpening = signal(false);

  setTopUpState({ isOpenTopUp = true, ...request }: TopUpRequest = {}): void {
    const { cost = null } = request;
    if (isOpenTopUp) {
      const defaults = { accountNumber: '', initializer: TopUpInitializer.DEFAULT, isPPMTopUp: false };
      this.topUpState$.next({ ...defaults, ...request, cost });
    }
    // a difference of two amounts may be a hair too much, and the drawer rounds up to the next hryvnia
    if (cost && cost > 0) this.topUpValue$.next(roundNumber(cost));
  }

  getTopUpState(): Observable<OpenTopUp> {
    return this.topUpState$.asObservable();
  }

  /** The amount with which the drawer begins. */
  getTopUpValue(): Observable<number> {
    return this.topUpValue$.asObservable();
  }

  clearTopUpValue(): void {
    this.topUpValue$.next(0);
  }
}
