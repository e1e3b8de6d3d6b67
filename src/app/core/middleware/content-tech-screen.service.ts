import { Service } from '@angular/core';
import { BehaviorSubject, Observable, Subject } from 'rxjs';

/** Tells the page of a failed load that it shows the inline error, or that it may show its content again. */
export interface TechScreenKeyRequest {
  /** The profile of the load, or another name of it. */
  key: string;
  isActive: boolean;
}

/** Carries the inline error between the services that load and the pages that show. */
@Service()
export class ContentTechScreenService {
  private readonly keyRequest = new BehaviorSubject<TechScreenKeyRequest | null>(null);
  private readonly handleRefresh = new Subject<boolean>();

  setKeyRequest(request: TechScreenKeyRequest | null): void {
    this.keyRequest.next(request);
  }

  getKeyRequest(): Observable<TechScreenKeyRequest | null> {
    return this.keyRequest.asObservable();
  }

  setHandleRefresh(isRefreshing: boolean): void {
    this.handleRefresh.next(isRefreshing);
  }

  getHandleRefresh(): Observable<boolean> {
    return this.handleRefresh.asObservable();
  }
}
