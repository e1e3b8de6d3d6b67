import { Service, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Observable, catchError, finalize, of } from 'rxjs';
import { EOkService } from '../../core/account/e-ok.service';
import { readPrice } from '../../core/common/readers';
import { WordingService } from '../../core/settings/wording.service';
import { StorageService } from '../../core/storage/storage.service';
import { LinkKey } from '../../core/tables/link-key';
import { StorageKey } from '../../core/tables/storage-key';
import { DashboardCardService } from '../../diagnostics/services/dashboard-card.service';
import { PackageActionsService } from '../../diagnostics/services/package-actions.service';
import { ServicePackageResult } from '../../diagnostics/tables/service-package';

/** Orders the monthly package after a top-up, and updates its card. */
@Service()
export class TopUpPackageService {
  private readonly actions = inject(PackageActionsService);
  private readonly card = inject(DashboardCardService);
  private readonly diagnostics = inject(EOkService);
  private readonly storage = inject(StorageService);
  private readonly wording = inject(WordingService);

  private readonly isActivating = toSignal(this.actions.getStartActivationPPM());

  /** The text that shows while the money or the package is awaited. */
  readonly progress = computed(() => {
    const key = this.isActivating() ? LinkKey.TARNELLO_VOICE_ACTIVATION_MESSAGE : LinkKey.PPM_BALANCE_COUNT;
    return this.wording.getWording(key).link;
  });

  /** Orders the package, if the top-up has covered what was missing. Null if it was not ordered. */
  activate(number: string, amount: number): Observable<ServicePackageResult | null> {
    const missing = readPrice(this.storage.get(StorageKey.PPM_COF_PAYMENT_COST)) ?? 0;
    const isReady =
      amount >= missing && this.actions.isNeedActivatePPM(this.diagnostics.dashboardCard?.issueID);
    if (!isReady) return of(null);
    return this.actions.callActivationPPM(null, number, false).pipe(
      catchError(() => of(null)),
      finalize(() => this.actions.setStartActivationPPM(false)),
    );
  }

  /** Updates the card of the home page. True if there is enough money for the package now. */
  updateCard(): boolean {
    if (!this.card.isPPMTopUpIssue() || this.card.getTimerStatus()) return false;
    if (this.card.ppmAmount > 0) {
      this.card.updatePPMDashboard();
      return false;
    }
    this.card.updatePPMCacheTime(LinkKey.TOP_UP_SPINNER_TEXT).subscribe();
    return true;
  }
}
