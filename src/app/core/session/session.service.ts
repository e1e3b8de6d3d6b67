import { Service } from '@angular/core';
import { BehaviorSubject, Observable, Subject, of } from 'rxjs';
import { Segment, SessionAccount, segment } from './session-account';

/** Which number signed in (the owner, "parent") and which one is being looked at. */
@Service()
export class SessionService {
  readonly selectedAccount$ = new BehaviorSubject<SessionAccount | null>(null);
  /** Screens that change the number announce the new account here. */
  readonly changeSessionTrigger$ = new Subject<SessionAccount | null>();

  /** The active number is the one that signed in. */
  get isParentSession(): boolean {
    return this.getSession() === this.getParentSession();
  }

  get isPOP(): boolean {
    return this.getSessionSegment() === segment.POP;
  }

  get isParenPOP(): boolean {
    return this.getParentSegment() === segment.POP;
  }

  get sessionAccessType(): string | null {
    return this.getAccessType();
  }

  get accountNumber(): string | null {
    return null;
  }

  set accountNumber(_number: string | null) {}

  getParentSession(): string | null {
    return null;
  }

  setParentSession(_number: string): void {}

  getSession(): string | null {
    return null;
  }

  setSession(_account: SessionAccount): void {}

  clearSessions(): void {}

  getParentSegment(): Segment | null {
    return null;
  }

  getSegment(): Segment | null {
    return null;
  }

  getSessionSegment(): Segment | null {
    return null;
  }

  setSegment(_segment: Segment): void {}

  setTariffPlan(_code: string): void {}

  getTariffPlan(_isParent = false): string | null {
    return null;
  }

  setSessionMarketingCategoryKey(_key: string): void {}

  getSessionMarketingCategoryKey(): string | null {
    return null;
  }

  setAccessType(_type: string): void {}

  getAccessType(): string | null {
    return null;
  }

  deleteAccessType(): void {}

  setHandPickedAccount(_account: SessionAccount): void {}

  getHandPickedAccount(): SessionAccount | null {
    return null;
  }

  deleteHandPickedAccount(): void {}

  getSelectedAccount(): Observable<SessionAccount | null> {
    return of(null);
  }

  getAccount(): Observable<SessionAccount | null> {
    return of(null);
  }
}
