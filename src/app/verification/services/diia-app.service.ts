import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, map, of, tap } from 'rxjs';
import { Environment } from '../../core/common/environment';
import { QuestionDrawerService } from '../../core/common/question-drawer.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { ModalRole } from '../../core/tables/modal-role';
import { VerificationFlow } from '../../core/tables/product-order';
import { AnalyticsService, EventParams } from '../../device/analytics/analytics.service';
import { DiiaEvent } from '../../device/analytics/tables/verification-event';
import { ThemeService } from '../../device/appearance/theme.service';
import { APP_LAUNCHER } from '../../device/plugins/app-launcher';
import { BRIDGE } from '../../device/plugins/bridge';
import { DrawerDismissResult } from '../../kit/drawer/drawer-options';

/** Addresses with these schemes would run code in this app instead of opening Diia. */
const OWN_SCHEMES = /^\s*(javascript|data|blob|file|about):/i;

/** Opens the state app Diia on this phone, or its page in the store. */
@Service()
export class DiiaAppService {
  private readonly analytics = inject(AnalyticsService);
  private readonly catalog = inject(CatalogService);
  private readonly isAndroid = inject(BRIDGE).platform === 'android';
  private readonly launcher = inject(APP_LAUNCHER);
  private readonly questions = inject(QuestionDrawerService);
  private readonly theme = inject(ThemeService);
  private readonly wording = inject(WordingService);

  /** Diia's picture for the current theme. */
  get picture(): string {
    return `/assets/images/others/diia-${this.theme.isDarkTheme ? 'dark' : 'white'}.svg`;
  }

  isDiiaAvailable(): Observable<boolean> {
    const url = this.isAndroid ? Environment.diiaAndroidId : Environment.diiaIosAddress;
    return defer(() => this.launcher.canOpenUrl({ url })).pipe(
      map(({ value }) => value),
      catchError(() => of(false)),
    );
  }

  /** Opens the address in Diia, or its page in the store if there is none. Answers whether that worked. */
  openDiia(address = this.storePage): Observable<boolean> {
    if (!address || OWN_SCHEMES.test(address)) return of(false);
    return defer(() => this.launcher.openUrl({ url: address })).pipe(
      map(({ completed }) => completed),
      catchError(() => of(false)),
    );
  }

  /** Explains that Diia is needed, and offers its page in the store. */
  handleDiiaInstallModal(
    flow: VerificationFlow,
    eventParams: EventParams,
  ): Observable<DrawerDismissResult | undefined> {
    const isRegistration = flow === VerificationFlow.NUMBER_REGISTRATION;
    const { name, link } = this.wording.getWording(
      isRegistration ? LinkKey.NO_DIIA : LinkKey.NO_DIIA_MIGRATION,
    );
    const step = {
      imageUrl: this.picture,
      title: name,
      description: link,
      primaryBtn: 'buttons.install-diia',
      secondaryBtn: 'buttons.close',
    };
    return this.questions.ask({ confirmationProperties: [step], isDismissible: true }).pipe(
      tap((result) => {
        const isWanted = result?.event === ModalRole.SUBMIT;
        const event = isWanted ? DiiaEvent.DIIA_DOWNLOAD : DiiaEvent.DIIA_DOWNLOAD_CANCEL;
        this.analytics.logEvent(event, eventParams);
        if (isWanted) this.openDiia().subscribe();
      }),
    );
  }

  /** Diia's page in the store. The operator can set another address. */
  private get storePage(): string {
    const links = this.catalog.links()[LinkKey.DIIA_APP_LINKS];
    return this.isAndroid
      ? links?.name || Environment.diiaAndroidStoreUrl
      : links?.link || Environment.diiaIosStoreUrl;
  }
}
