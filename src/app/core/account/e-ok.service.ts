import { Service } from '@angular/core';
import { BehaviorSubject, Observable, map } from 'rxjs';
import { EOkCheck, EOkState, EOkStateValue, EOkStatus, EOkTitleRequest } from '../tables/e-ok';

/** The checks of the active number with the issues that other services found. */
@Service()
export class EOkService {
  private readonly data$ = new BehaviorSubject<readonly EOkCheck[]>([]);
  /** Nothing is wrong with a number that nobody checks. */
  private readonly state$ = new BehaviorSubject<EOkStateValue>({ state: EOkState.OK, isIssueState: false });
  private readonly title$ = new BehaviorSubject<EOkTitleRequest>({ text: '', delay: 0 });

  getEOkState(): Observable<EOkStateValue> {
    return this.state$.asObservable();
  }

  /** An empty text shows the subscriber's name. */
  setEOkTitleOnHomePage(text: string, delay: number): void {
    this.title$.next({ text, delay });
  }

  getEOkTitleOnHomePage(): Observable<EOkTitleRequest> {
    return this.title$.asObservable();
  }

  getEOkData(): Observable<readonly EOkCheck[]> {
    return this.data$.pipe(map((checks) => [...checks].sort((one, other) => one.priority - other.priority)));
  }

  /** Adds what was found to its check; an issue with the same id is replaced. */
  putCategory(found: EOkCheck): void {
    const [issue] = found.items;
    const checks = this.data$.value.map((check) => {
      const items = check.items.filter((item) => !isSameIssue(item, issue));
      if (check.categoryID !== found.categoryID) return { ...check, items };
      return { ...check, status: found.status, items: [...items, ...found.items] };
    });
    const isKnown = checks.some(({ categoryID }) => categoryID === found.categoryID);
    this.data$.next(isKnown ? checks : [...checks, found]);
  }

  /** Forgets everything that was found. */
  resetEOkData(): void {
    this.data$.next([]);
  }

  isEOkValueIncludeErrors(): boolean {
    return this.data$.value.some(({ status }) => status === EOkStatus.ERROR);
  }
}

function isSameIssue(one: { issueID?: string; title: string }, other: typeof one): boolean {
  return other.issueID ? one.issueID === other.issueID : JSON.stringify(one) === JSON.stringify(other);
}
