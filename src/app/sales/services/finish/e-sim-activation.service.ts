import { Service, computed, inject, signal } from '@angular/core';
import { Observable, Subscription, defer, map, of, switchMap, timer } from 'rxjs';
import { SharedLoad } from '../../../core/common/shared-load';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { OrderCharacteristic } from '../../../core/tables/product-order';
import { NewSaleEvent } from '../../../device/analytics/tables/sales-event';
import { EsimAnswer, isFromBrowser } from '../../../device/plugins/esim';
import { ESimStatusOptions } from '../../../shell/confirmation-esim/e-sim-status-options';
import { ESimService } from '../../../sim/services/e-sim.service';
import { installationScreen, phoneNeeded } from '../../../sim/services/installation-screen';
import { NewSalePresentationService } from '../order/new-sale-presentation.service';
import { ESimReminderService } from './e-sim-reminder.service';
import { NewSaleGreetingService } from './new-sale-greeting.service';

/**
 * Milliseconds after which the installation counts as failed. If the phone answers later, that still counts.
 */
const PATIENCE = 90_000;

export const ESimInstallation = {
  /** Not tried yet, or to be tried again. */
  DUE: 'due',
  RUNNING: 'running',
  FAILED: 'failed',
  /** Tried in a browser, which cannot install an eSIM. */
  PHONE_NEEDED: 'phone-needed',
  DONE: 'done',
  /** The buyer wants to install the eSIM with the e-mail. */
  POSTPONED: 'postponed',
} as const;
export type ESimInstallation = (typeof ESimInstallation)[keyof typeof ESimInstallation];

/**
 * Installs a bought eSIM. The sale ends only when that has worked, or if the buyer wants to use the e-mail.
 * Until then the sale leads back here, also after a restart, and a reminder is set.
 */
@Service()
export class ESimActivationService {
  private readonly eSim = inject(ESimService);
  private readonly greeting = inject(NewSaleGreetingService);
  private readonly reminder = inject(ESimReminderService);
  private readonly sale = inject(NewSalePresentationService);
  private readonly wording = inject(WordingService);

  private readonly attempts = new SharedLoad<EsimAnswer>();
  private readonly current = signal<ESimInstallation>(ESimInstallation.DUE);
  private limit?: Subscription;

  readonly state = this.current.asReadonly();
  /** The screen for a running or failed installation; else null. */
  readonly screen = computed<ESimStatusOptions | null>(() => {
    const byHand = { isSpinner: false, textButtonDecline: 'buttons.e-sim-install-manually' };
    if (this.current() === ESimInstallation.RUNNING) return installationScreen(this.wording);
    if (this.current() === ESimInstallation.PHONE_NEEDED) {
      return { ...byHand, ...phoneNeeded(this.wording), textButtonSubmit: '' };
    }
    if (this.current() !== ESimInstallation.FAILED) return null;
    const { name: title, link: description } = this.wording.getWording(LinkKey.E_SIM_ERROR_ACTIVATE_SCREEN);
    return { ...byHand, icon: 'warning_hi_light', title, description, textButtonSubmit: 'buttons.retry' };
  });

  /** Called when an eSIM was bought and has to be installed. */
  begin(): void {
    if (this.current() !== ESimInstallation.RUNNING) this.current.set(ESimInstallation.DUE);
    this.reminder.set();
  }

  install(activationCode: string): void {
    if (this.current() === ESimInstallation.RUNNING) return;
    this.current.set(ESimInstallation.RUNNING);
    this.log('open');
    this.limit = timer(PATIENCE).subscribe(() => this.fail());
    // shared with the last try, as the phone may still be working on it
    this.attempts
      .get('', () => this.attempt(activationCode))
      .subscribe({
        next: (answer) => {
          if (answer.success) this.succeed();
          else if (isFromBrowser(answer)) this.fail(ESimInstallation.PHONE_NEEDED);
        },
        error: () => this.fail(),
      });
  }

  postpone(): void {
    this.end(
      ESimInstallation.POSTPONED,
      this.current() === ESimInstallation.FAILED ? 'esim-complete-error' : 'complete',
    );
  }

  private attempt(activationCode: string): Observable<EsimAnswer> {
    return defer(() => (activationCode ? of(activationCode) : this.readCode())).pipe(
      switchMap((code) => this.eSim.activateEsim(code)),
    );
  }

  /** Loads the activation code, which the operator may add only after the order is done. */
  private readCode(): Observable<string | undefined> {
    return this.sale.getOrder().pipe(map(() => this.sale.values()[OrderCharacteristic.ESIM_LPA]));
  }

  private succeed(): void {
    if (this.current() === ESimInstallation.DONE) return;
    this.log('success');
    this.end(ESimInstallation.DONE, 'esim-complete-success');
  }

  private fail(state: ESimInstallation = ESimInstallation.FAILED): void {
    this.limit?.unsubscribe();
    if (this.current() !== ESimInstallation.RUNNING) return;
    this.current.set(state);
    this.sale.logEvent(NewSaleEvent.ERROR, { error_code: 'error_esim_activation' });
  }

  /** Shows the greeting for the number again. `action` is the result for the analytics. */
  private end(state: ESimInstallation, action: string): void {
    this.limit?.unsubscribe();
    this.sale.logEvent(NewSaleEvent.GREETING_ACTION, { action });
    this.sale.logEvent(NewSaleEvent.GREETING_INIT);
    this.current.set(state);
    this.reminder.forget();
    this.greeting.finish().subscribe();
  }

  private log(action: string): void {
    this.sale.logEvent(NewSaleEvent.GREETING_ESIM_ACTIVATION, { action });
  }
}
