import { Service, signal } from '@angular/core';
import { Observable, Subject } from 'rxjs';

/** Carries the inline error between the services that load and the pages that show. */
@Service()
export class ContentTechScreenService {
  private readonly handleRefresh = new Subject<boolean>();

  /** The money and the allowances of the number could not be loaded. A new try or another number ends that. */
  readonly areFiguresMissing = signal(false);

  setHandleRefresh(isRefreshing: boolean): void {
    this.handleRefresh.next(isRefreshing);
  }

  getHandleRefresh(): Observable<boolean> {
    return this.handleRefresh.asObservable();
  }
}
