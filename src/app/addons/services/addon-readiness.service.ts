import { Service, inject } from '@angular/core';
import { Observable, endWith, map, of, startWith, switchMap, takeWhile } from 'rxjs';
import { TimerService } from '../../core/common/timer.service';
import { WordingService } from '../../core/settings/wording.service';
import { ServiceState } from '../../core/tables/addon';
import { AddonItem } from '../../core/tables/addon-item';
import { LinkKey } from '../../core/tables/link-key';
import { OperationPurpose } from '../../core/tables/process';
import { SimChangeStartService } from '../../sim/services/sim-change-start.service';
import { SimChangeService } from '../../sim/services/sim-change.service';
import { isESimAddon } from '../../sim/tables/sim-product-code';
import { AddonInclusionService } from './addon-inclusion.service';
import { PackageStep } from './package-step';

/** Whether an add-on can be ordered right now. */
export interface AddonReadiness {
  /** Why it has to wait; markup, empty for no reason. */
  readonly notification: string;
  /** How long it still has to wait, in words. */
  readonly countdown: string;
  /** What the subscriber can do about it. */
  readonly packageStep: PackageStep | null;
  /** It has to wait, or the app does not know yet. */
  readonly isPending?: boolean;
  /** The wait is over, so the add-on has to be loaded again. */
  readonly isOver?: boolean;
}

export const READY: AddonReadiness = { notification: '', countdown: '', packageStep: null };

/** Whether the add-on can be ordered only while the monthly package is in use. */
export function needsPackage({ inclusions, qualificationItemResult }: AddonItem): boolean {
  return !!inclusions?.some(({ category }) => category) && qualificationItemResult !== ServiceState.ACTIVE;
}

/** Knows what makes an add-on wait: a sign-in of a moment ago, or a monthly package that has ended. */
@Service()
export class AddonReadinessService {
  private readonly inclusions = inject(AddonInclusionService);
  private readonly simChange = inject(SimChangeService);
  private readonly simStart = inject(SimChangeStartService);
  private readonly timer = inject(TimerService);
  private readonly wording = inject(WordingService);

  /** Goes on telling for as long as a countdown runs. */
  watch(addon: AddonItem): Observable<AddonReadiness> {
    const { id } = addon;
    const isPlasticSim = isESimAddon(id, true);
    if (isPlasticSim && this.simChange.isAllowedForPA) return this.checkEmail();
    // the administrator may have begun to exchange the SIM of this number before
    if (isPlasticSim) this.simChange.forgetSelfCareEmail();
    const isSim = isPlasticSim || isESimAddon(id);
    if (isSim && !this.simStart.loginTimePassed) {
      const notification = this.wording.getWording(LinkKey.CHANGE_SIM_BUTTON_TEXT).link;
      return this.countDown(this.simStart.startTimer(), notification);
    }
    if (!needsPackage(addon)) return of(READY);
    return this.inclusions.watchStep().pipe(
      switchMap((step) => this.toReadiness(step)),
      startWith({ ...READY, isPending: true }),
    );
  }

  /** The code for a number of a contract is sent to the address of its customer. */
  private checkEmail(): Observable<AddonReadiness> {
    const notification = this.wording.getWording(LinkKey.SIM_EMAIL_DESCRIPTION).link;
    return this.simChange.getSelfCareEmail().pipe(
      map((hasEmail) => (hasEmail ? READY : { ...READY, notification })),
      startWith({ ...READY, isPending: true }),
    );
  }

  private toReadiness(packageStep: PackageStep | null): Observable<AddonReadiness> {
    switch (packageStep?.step) {
      case 'wait': {
        const text$ = this.timer.startTimer(
          packageStep.remaining,
          'z-ez.ppm-timer',
          OperationPurpose.ACTIVATE_PPM,
        );
        return this.countDown(text$, this.wording.getWording(LinkKey.TOP_UP_SPINNER_TEXT).link);
      }
      case 'late':
        return of({ ...READY, notification: this.wording.getWording(LinkKey.PPM_LONG_ACT).link });
      case 'night':
        return of({ ...READY, notification: this.wording.getWording(LinkKey.PPM_ACT_NIGHT).link });
      default:
        return of({ ...READY, packageStep });
    }
  }

  private countDown(text$: Observable<string | 0>, notification: string): Observable<AddonReadiness> {
    const waiting = { ...READY, notification, isPending: true };
    return text$.pipe(
      // a phone that slept misses the last second
      endWith(0 as const),
      map((countdown) => (countdown ? { ...waiting, countdown } : { ...READY, isOver: true })),
      takeWhile(({ isOver }) => !isOver, true),
      // the first text takes a second, and until then the button must not work
      startWith(waiting),
    );
  }
}
