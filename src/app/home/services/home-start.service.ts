import { DestroyRef, Service, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { EMPTY, catchError, exhaustMap } from 'rxjs';
import { SpamDefender } from '../../auth/services/spam-defender';
import { EOkService } from '../../core/account/e-ok.service';
import { PinPresentationService } from '../../core/account/pin-presentation.service';
import { SplashService } from '../../core/account/splash.service';
import { SharedService } from '../../core/bus/shared.service';
import { WordingService } from '../../core/settings/wording.service';
import { DbService } from '../../core/storage/db.service';
import { ConfirmationStep } from '../../core/tables/confirmation-step';
import { LinkKey } from '../../core/tables/link-key';
import { ModalRole } from '../../core/tables/modal-role';
import { PinOperation } from '../../core/tables/pin';
import { NATIVE_SETTINGS } from '../../device/plugins/native-settings';

/** What is settled once somebody has reached the home page. It lives as long as the page. */
@Service({ autoProvided: false })
export class HomeStartService {
  private readonly db = inject(DbService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly diagnostics = inject(EOkService);
  private readonly pin = inject(PinPresentationService);
  private readonly settings = inject(NATIVE_SETTINGS);
  private readonly shared = inject(SharedService);
  private readonly spam = inject(SpamDefender);
  private readonly splash = inject(SplashService);
  private readonly wording = inject(WordingService);

  /** The checks had enough time to find out what is wrong with the number. */
  readonly isDecided = signal(false);

  start(): void {
    this.splash.setSplashAnimationState(false);
    this.spam.clearBlockState().subscribe();
    this.pin.pinOperation = PinOperation.ENTER;
    this.shared.setWebsiteRedirection(null);
    this.diagnostics
      .countDefaultDelay()
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(() => this.isDecided.set(true));
    this.offerRoom();
  }

  /** Offers to delete stored data whenever the phone's storage is full. */
  private offerRoom(): void {
    this.db.clearCacheModal$
      .pipe(
        exhaustMap((failure) =>
          this.db.handleCleanStorageModal(this.getConfirmationProps(failure)).pipe(catchError(() => EMPTY)),
        ),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe((result) => {
        if (result?.event === ModalRole.CANCEL) void this.settings.openApp();
      });
  }

  private getConfirmationProps(failure: string): ConfirmationStep[] {
    const { name, link } = this.wording.getWording(failure);
    return [
      {
        icon: 'warning_hi_light',
        title: name,
        description: link,
        primaryBtn: 'buttons.clear-cache',
        secondaryBtn: 'buttons.go-to-settings',
        isStepper: true,
      },
      {
        icon: 'check_hi_light',
        title: this.wording.getWording(LinkKey.SQL_CACHE_CLEAN_SUCCESS).link,
        secondaryBtn: 'buttons.ok',
        isProcessing: true,
        isStepper: true,
      },
    ];
  }
}
