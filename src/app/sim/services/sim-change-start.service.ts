import { Service, inject } from '@angular/core';
import { Observable, defer, map } from 'rxjs';
import { isAhead } from '../../core/common/dates';
import { formatInKyiv } from '../../core/common/kyiv-time';
import { QuestionDrawerService } from '../../core/common/question-drawer.service';
import { TimerService } from '../../core/common/timer.service';
import { MINUTE_MS } from '../../core/common/times';
import { WordingService } from '../../core/settings/wording.service';
import { StorageService } from '../../core/storage/storage.service';
import { LinkKey } from '../../core/tables/link-key';
import { ModalRole } from '../../core/tables/modal-role';
import { OperationPurpose } from '../../core/tables/process';
import { StorageKey } from '../../core/tables/storage-key';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { EsimEvent } from '../../device/analytics/tables/sim-event';

const LOCK_MINUTES = 120;

/** What stands before the exchange of a SIM. */
@Service()
export class SimChangeStartService {
  private readonly analytics = inject(AnalyticsService);
  private readonly questions = inject(QuestionDrawerService);
  private readonly storage = inject(StorageService);
  private readonly timer = inject(TimerService);
  private readonly wording = inject(WordingService);

  /**
   * Whether the wait after a sign-in is over, two hours or until the next day. It keeps thieves from taking
   * the number.
   */
  get loginTimePassed(): boolean {
    const login = this.timeOfLogin;
    if (!login || formatInKyiv(login) !== formatInKyiv(new Date())) return true;
    return Date.now() - login.getTime() > LOCK_MINUTES * MINUTE_MS;
  }

  /** How long it still takes, in words, once a second; empty or 0 when it is over. */
  startTimer(): Observable<string | 0> {
    return defer(() =>
      this.timer.startTimer(
        Math.max(this.minutesLeft, 0) * MINUTE_MS,
        'buttons.e-sim-counter',
        OperationPurpose.CHANGE_SIM,
      ),
    );
  }

  /**
   * Warns that the SIM does not work during the exchange, so that the phone needs another way to the
   * internet.
   */
  showWarningOfNetwork(): Observable<boolean> {
    return defer(() => {
      this.analytics.logEvent(EsimEvent.E_SIM_MODAL_CHANGE_WIFI_OK);
      const { name: title, link: description } = this.wording.getWording(LinkKey.NO_WIFI_CONNECTION);
      const step = { icon: 'warning_hi_light', title, description, primaryBtn: 'buttons.ok' };
      return this.questions.ask(
        { confirmationProperties: [step], isDismissible: true },
        { isBackdropDismissible: false },
      );
    }).pipe(map((result) => result?.event === ModalRole.SUBMIT));
  }

  private get minutesLeft(): number {
    const elapsed = Date.now() - (this.timeOfLogin?.getTime() ?? 0);
    return LOCK_MINUTES - Math.floor(elapsed / MINUTE_MS);
  }

  private get timeOfLogin(): Date | null {
    const time = this.storage.get<string>(StorageKey.TIME_OF_LOGIN);
    if (!time) return null;
    const login = new Date(time);
    return isAhead(login.getTime()) ? this.clockChange : login;
  }

  /** When it was first seen that the clock had been put back since the login: the wait begins then. */
  private get clockChange(): Date {
    const seen = this.storage.get<number>(StorageKey.LOGIN_CLOCK_CHANGE);
    if (seen && !isAhead(seen)) return new Date(seen);
    this.storage.set(StorageKey.LOGIN_CLOCK_CHANGE, Date.now());
    return new Date();
  }
}
