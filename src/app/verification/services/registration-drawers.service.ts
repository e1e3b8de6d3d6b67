/*
 * Picks and opens the drawer that fits the state of a number's registration, and reports the
 * subscriber's answers. The info entry point branches on whether the number is registered. The
 * offer first passes two checks, for Diia and for the limit on attempts, and only then asks for a
 * confirmation that leads to the registration page. Flow and event parameters are read from the
 * shared registration service at the moment of use, so that state has to be set before a drawer is
 * asked for.
 */
import { Service, inject } from '@angular/core';
import { Observable, switchMap, tap } from 'rxjs';
import { fetchOnce } from '../../core/common/fetch-once';
import { QuestionDrawerService } from '../../core/common/question-drawer.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { ModalRole } from '../../core/tables/modal-role';
import { SignatureKind } from '../../core/tables/one-time-password';
import { StatisticOperation } from '../../core/tables/statistic-operation';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { DiiaEvent } from '../../device/analytics/tables/verification-event';
import { DrawerDismissResult } from '../../kit/drawer/drawer-options';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { LoanIcon } from '../../kit/icons/app-icons';
import { IconRegistry } from '../../kit/icons/icon-registry';
import { DiiaAddon } from '../tables/diia';
import { DiiaAppService } from './diia-app.service';
import { DiiaTextsService } from './diia-texts.service';
import { NumberRegistrationService } from './number-registration.service';
import { OtpLimiterService } from './otp-limiter.service';
import { RegistrationSideWorkService } from './registration-side-work.service';

/** The drawers that explain and offer the registration of a number, wherever it is started. */
@Service()
export class RegistrationDrawersService {
  private readonly analytics = inject(AnalyticsService);
  private readonly app = inject(DiiaAppService);
  private readonly drawers = inject(DrawerService);
  private readonly icons = inject(IconRegistry);
  private readonly limiter = inject(OtpLimiterService);
  private readonly questions = inject(QuestionDrawerService);
  private readonly infoDrawer$ = fetchOnce(() => import('../../shell/info/info-drawer.component'));
  private readonly registration = inject(NumberRegistrationService);
  private readonly sideWork = inject(RegistrationSideWorkService);
  private readonly texts = inject(DiiaTextsService);
  private readonly wording = inject(WordingService);

  /** Explains what a registration is good for, or that the number has one. */
  handlePersonConfirmationInfoModal(): Observable<DrawerDismissResult | undefined> {
    // A number without a registration gets the detailed explanation; the short question drawer
    // below is only for a registered one.
    if (!this.registration.isRegistered) return this.explainRegistration();
    // A wording carries two texts: `name` serves as the title and `link` as the description, here
    // and in the confirmation below.
    const { name: title, link: description } = this.wording.getWording(LinkKey.PERSONAL_CONFIRM_INFO);
    const step = { icon: 'check_hi_light', title, description, secondaryBtn: 'buttons.ok' };
    // The result is not looked at, so the event is logged for whatever the drawer emits on
    // closing.
    return this.questions
      .ask({ confirmationProperties: [step], isDismissible: true })
      .pipe(tap(() => this.logEvent(DiiaEvent.PROFILE_REGISTER_INFO_OK)));
  }

  /** Offers the registration, if Diia is there and not too many codes were wrong. `place` is for reports. */
  offerRegistration(place: StatisticOperation, begun?: DiiaEvent): Observable<unknown> {
    return this.app.isDiiaAvailable().pipe(
      switchMap((isAvailable) => {
        // Read only once the availability is known, so a change made to the registration during
        // the wait still counts.
        const { eventParams, flow } = this.registration;
        if (!isAvailable) return this.app.handleDiiaInstallModal(flow, eventParams);
        // Comes after the check for Diia: without the app the subscriber sees the install drawer,
        // even if the limit is reached as well.
        if (this.limiter.isAttemptBarrier(SignatureKind.DIIA_SIGNATURE)) {
          return this.limiter.initAttemptBarrierModal();
        }
        // Logged only after both checks have passed, so a start that ends at the install or limit
        // drawer is not reported as begun.
        if (begun) this.logEvent(begun);
        // The statistic follows every result of the drawer, a refusal included. By then the `tap`
        // inside the called method has already logged the answer and, if wanted, started the
        // navigation.
        return this.handlePersonConfirmationModal().pipe(
          switchMap(() =>
            this.sideWork.setStatistic(StatisticOperation.DIIA_REGISTER, { serviceCode: place }),
          ),
        );
      }),
    );
  }

  logEvent(name: DiiaEvent, params = {}): void {
    // `params` is spread last, so a value given by the caller replaces one of the same name from
    // the registration.
    this.analytics.logEvent(name, { ...this.registration.eventParams, ...params });
  }

  private handlePersonConfirmationModal(): Observable<DrawerDismissResult | undefined> {
    const { name: title, link } = this.wording.getWording(LinkKey.ALMOST_DONE_DIIA);
    const step = {
      icon: 'info_hi_light',
      title,
      description: this.texts.withNumber(link),
      primaryBtn: 'buttons.next',
      secondaryBtn: 'buttons.cancel',
    };
    return this.questions.ask({ confirmationProperties: [step], isDismissible: true }).pipe(
      tap((result) => {
        // Only SUBMIT counts as consent. A drawer closed without a result gives undefined, which
        // is reported as ACTIVATION_CANCEL and leads nowhere.
        const isWanted = result?.event === ModalRole.SUBMIT;
        const event = isWanted ? DiiaEvent.ACTIVATION_CONFIRM : DiiaEvent.ACTIVATION_CANCEL;
        this.logEvent(event, { addons_name: DiiaAddon.DIIA });
        if (isWanted) this.registration.goToPersonRegistrationPage();
      }),
    );
  }

  private explainRegistration(): Observable<DrawerDismissResult | undefined> {
    // The first item refers to the icon only by its name, so the icon is registered before the
    // drawer is created.
    this.icons.registerIcon([LoanIcon]);
    const items = [
      { ...this.wording.getWording(LinkKey.PERSONAL_CONFIRM_DETAILED_INFO_1), iconName: LoanIcon.name },
      { ...this.wording.getWording(LinkKey.PERSONAL_CONFIRM_DETAILED_INFO_2), imageUrl: this.app.picture },
    ];
    return this.infoDrawer$.pipe(
      switchMap(({ InfoDrawerComponent }) =>
        this.drawers.init(InfoDrawerComponent, {
          title: this.wording.getTranslation('profile.unregister-info'),
          isDismissible: true,
          isBackdropDismissible: false,
          bindings: { items },
        }),
      ),
    );
  }
}
