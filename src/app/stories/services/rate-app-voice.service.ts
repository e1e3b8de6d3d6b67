import { Service, inject } from '@angular/core';
import { Observable, delay, filter, map } from 'rxjs';
import { SessionService } from '../../core/session/session.service';
import { CatalogConstants } from '../../core/settings/catalog-constants';
import { StorageService } from '../../core/storage/storage.service';
import { RateAppStorageKey } from '../tables/rate-app';
import { RateAppService } from './rate-app.service';

/** The home screen has settled by then. */
const ASKING_DELAY = 2000;

/** When the owner is asked how he likes the app. */
@Service()
export class RateAppVoiceService {
  private readonly catalog = inject(CatalogConstants);
  private readonly rateApp = inject(RateAppService);
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);

  /** How often the home screen was opened since the owner last had a say. */
  get appOpeningsAmount(): number {
    return Number(this.storage.get(this.keyOf(RateAppStorageKey.APP_OPENINGS_AMOUNT))) || 0;
  }

  get neverAskState(): boolean {
    return this.storage.get(this.keyOf(RateAppStorageKey.NEVER_ASK_STATE)) === true;
  }

  appOpeningsAmountUp(): void {
    this.storage.set(this.keyOf(RateAppStorageKey.APP_OPENINGS_AMOUNT), this.appOpeningsAmount + 1);
  }

  resetOpeningAmount(): void {
    this.storage.set(this.keyOf(RateAppStorageKey.APP_OPENINGS_AMOUNT), 0);
  }

  /** Counts that the home screen was opened, and emits when it is time for the question; else it only ends. */
  whenDue(): Observable<void> {
    return this.rateApp.get().pipe(
      filter(Boolean),
      delay(ASKING_DELAY),
      map(() => this.appOpeningsAmountUp()),
      filter(() => !this.neverAskState && this.appOpeningsAmount >= this.catalog.rateAppOpeningsMaxAmount()),
    );
  }

  private keyOf(key: RateAppStorageKey): string {
    return `${this.session.getParentSession()}.${key}`;
  }
}
