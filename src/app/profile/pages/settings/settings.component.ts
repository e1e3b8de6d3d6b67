/*
 * Shows the settings page: the PIN, the language and theme, the terms, an app update and the
 * phone's permissions. The state is held in signals that start from the services and are read anew
 * by `read()` when a navigation ends or the app becomes active while the page is in view. A tap
 * moves its control first and then goes to a service. A language that cannot be loaded is turned
 * back at once, while the PIN switch is corrected by the next `read()`. The PIN itself is handled
 * on another page, which is opened with an operation and a flag set on the shared
 * `PinPresentationService`.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, merge } from 'rxjs';
import { PinPresentationService } from '../../../core/account/pin-presentation.service';
import { TermsAndConditionsService } from '../../../core/account/terms-and-conditions.service';
import { SharedService } from '../../../core/bus/shared.service';
import { Environment } from '../../../core/common/environment';
import { whileOnView } from '../../../core/common/on-view';
import { ErrorToasterService } from '../../../core/middleware/error-toaster.service';
import { SessionService } from '../../../core/session/session.service';
import { WordingService } from '../../../core/settings/wording.service';
import { ThemeMode, ToolbarType } from '../../../core/tables/appearance';
import { LinkKey } from '../../../core/tables/link-key';
import { PinOperation } from '../../../core/tables/pin';
import { Routes } from '../../../core/tables/routes';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { SettingsEvent } from '../../../device/analytics/tables/profile-event';
import { LanguageService, languages } from '../../../device/appearance/language.service';
import { ThemeService } from '../../../device/appearance/theme.service';
import { MarketService } from '../../../device/market.service';
import { SettingControlType } from '../../../device/tables/permission';
import { UpdateService } from '../../../device/update.service';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import {
  DarkModeIcon,
  GalleryIcon,
  LanguageIcon,
  LoanIcon,
  NotificationIcon,
  SecurityIcon,
} from '../../../kit/icons/app-icons';
import { BiometricIcon, CallsContactsIcon } from '../../../kit/icons/common-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { CameraIcon } from '../../../kit/icons/kit-icons';
import { FormatPhonePipe } from '../../../kit/pipes/format-phone.pipe';
import { RkSegmentComponent } from '../../../kit/segment/rk-segment.component';
import { PageComponent } from '../../../shell/page/page.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { PreferenceComponent } from '../../components/preference/preference.component';
import { SectionComponent } from '../../components/section/section.component';
import { LanguageChangeService } from '../../services/language-change.service';
import { PermissionPreferencesService } from '../../services/permission-preferences.service';

/** The languages in the order of their buttons, like the themes below. */
const LANGUAGES = [languages.UA, languages.EN] as const;
/**
 * The position in this list is what `selectedTheme` holds and what `selectTheme` receives, so the
 * buttons must keep this order. AUTO has to stay first, because a mode that is not found falls
 * back to position 0.
 */
const THEMES = [
  { mode: ThemeMode.AUTO, title: 'theme.auto', description: 'general-settings.theme.description.auto' },
  { mode: ThemeMode.LIGHT, title: 'theme.light', description: 'general-settings.theme.description.light' },
  { mode: ThemeMode.DARK, title: 'theme.dark', description: 'general-settings.theme.description.dark' },
] as const;

/** How the owner gets in, in which language and colours the app appears, and what of the phone it may use. */
@Component({
  selector: 'app-settings',
  imports: [
    PageComponent,
    PreferenceComponent,
    RkButtonComponent,
    RkSegmentComponent,
    SectionComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  providers: [PermissionPreferencesService],
  templateUrl: './settings.component.html',
  styleUrl: './settings.component.scss',
})
export class SettingsComponent {
  private readonly analytics = inject(AnalyticsService);
  private readonly errors = inject(ErrorToasterService);
  private readonly language = inject(LanguageChangeService);
  private readonly market = inject(MarketService);
  private readonly navigation = inject(NavController);
  private readonly pin = inject(PinPresentationService);
  private readonly terms = inject(TermsAndConditionsService);
  private readonly theme = inject(ThemeService);
  private readonly update = inject(UpdateService);
  private readonly wording = inject(WordingService);

  /**
   * Comes from the component's own `providers`, so each settings page has its own instance, which
   * goes away with the page.
   */
  protected readonly permissions = inject(PermissionPreferencesService);
  protected readonly toolbarType = ToolbarType.ACTIONS;
  /**
   * A template cannot reach an imported enum, so it is handed over as a field.
   */
  protected readonly controls = SettingControlType;
  protected readonly themes = THEMES;
  /** The app's version without its last number, which counts builds. */
  protected readonly currentVersion = Environment.version.slice(0, -2);
  /**
   * Formatted once, when the page is created; `read()` does not refresh it.
   */
  protected readonly phone = inject(FormatPhonePipe).inText(inject(SessionService).getParentSession());

  /**
   * What the PIN service last reported, as a plain boolean. Field initializers run from top to
   * bottom, so this has to stay below `pin` and above `isPinSwitchOn`.
   */
  protected readonly hasPin = signal(!!this.pin.isPinUsed);
  /** The position of the switch. It changes with the tap, `hasPin` only when the PIN page is done. */
  protected readonly isPinSwitchOn = signal(this.hasPin());
  /**
   * A position in `LANGUAGES`: 0 for UA, 1 for EN. Any other language would give -1, which selects
   * no entry.
   */
  protected readonly selectedLanguage = signal(LANGUAGES.indexOf(inject(LanguageService).getLanguage()));
  /**
   * `findIndex` gives -1 for a mode that is not in `THEMES`, and `Math.max` turns that into 0, the
   * AUTO entry. A stored DARK gives 2.
   */
  protected readonly selectedTheme = signal(
    Math.max(
      0,
      THEMES.findIndex(({ mode }) => mode === this.theme.theme),
    ),
  );
  /**
   * Stays false until the update information has arrived, and also when the request for it fails.
   */
  protected readonly isUpdateAvailable = signal(false);

  constructor() {
    inject(IconRegistry).registerIcon([
      BiometricIcon,
      CallsContactsIcon,
      CameraIcon,
      DarkModeIcon,
      GalleryIcon,
      LanguageIcon,
      LoanIcon,
      NotificationIcon,
      SecurityIcon,
    ]);
    // reads everything anew when somebody comes back from the PIN page or from the phone's settings
    merge(
      inject(Router).events.pipe(filter((event) => event instanceof NavigationEnd)),
      inject(SharedService)
        .getAppState()
        .pipe(filter(({ isActive }) => isActive)),
    )
      .pipe(whileOnView())
      .subscribe(() => this.read());
    // Asked once for each page, not on every return to it. The emitted value is ignored: it only
    // signals that `isUpdateAvailable` on the service can be read. The empty error handler keeps a
    // failure from being reported as an unhandled error.
    this.update.getAppUpdateInformation().subscribe({
      next: () => this.isUpdateAvailable.set(this.update.isUpdateAvailable),
      error: () => undefined,
    });
    // The service may outlive the page, so the flag is lowered here too, for a page that is
    // destroyed without another `read()`.
    inject(DestroyRef).onDestroy(() => (this.pin.isSettingInitializer = false));
  }

  /**
   * `isOn` only moves the switch and names the analytics event. Without a PIN, a tap to on and a
   * quick tap back to off both ask for ADD. If the PIN is left as it was, the next `read()` puts
   * the switch back in line with `hasPin`.
   */
  protected switchPin(isOn: boolean): void {
    this.isPinSwitchOn.set(isOn);
    this.analytics.logEvent(`${SettingsEvent.ACCESS_TO}SECURITY_${isOn ? 'on' : 'off'}`);
    // goes by the PIN, not by the switch, which a double tap has turned back before the page opens
    this.openPinPage(this.hasPin() ? PinOperation.DELETE : PinOperation.ADD);
  }

  protected changePin(): void {
    this.openPinPage(PinOperation.UPDATE);
  }

  /**
   * Selects the button before the texts are loaded, and keeps the former position in `spoken` to
   * return to on failure. The event is logged when the button is tapped, so it also counts changes
   * that fail. The subscription is not tied to the page, so leaving the page does not cancel the
   * change.
   */
  protected selectLanguage(index: number): void {
    const language = LANGUAGES[index];
    const spoken = this.selectedLanguage();
    this.selectedLanguage.set(index);
    this.analytics.logEvent(SettingsEvent.LANGUAGE_SELECTION + language);
    this.language.change(language).subscribe({
      error: (failure: unknown) => {
        this.selectedLanguage.set(spoken);
        this.errors.explain(failure, this.wording.getWording(LinkKey.MW_SERVER_ERROR).link);
      },
    });
  }

  /**
   * Unlike the language, the theme needs nothing loaded, so there is no former position to return
   * to.
   */
  protected selectTheme(index: number): void {
    const { mode, title } = THEMES[index];
    this.selectedTheme.set(index);
    this.analytics.logEvent(SettingsEvent.SETTING_THEME + title);
    this.theme.setThemeManually(mode);
  }

  protected openTerms(): void {
    this.terms.initUserAgreement().subscribe();
    this.analytics.logEvent(SettingsEvent.AGREEMENT);
  }

  /**
   * Tries the update inside the app first, and opens the market only if that ends in an error.
   */
  protected openMarket(): void {
    this.analytics.logEvent(SettingsEvent.NEW_VERSION_AVAILABLE);
    this.update.handleInAppUpdate().subscribe({ error: () => this.market.handleMarketOpening() });
  }

  /**
   * Brings the page in line with the services. `hasPin` is set before the switch, which copies it;
   * the other way round the switch would show the old state. Lowering the flag marks the visit to
   * the PIN page as over.
   */
  private read(): void {
    this.pin.isSettingInitializer = false;
    this.hasPin.set(!!this.pin.isPinUsed);
    this.isPinSwitchOn.set(this.hasPin());
    this.permissions.read();
  }

  /**
   * The operation and the flag are set before navigating, so that they are in place by the time
   * the PIN page is created. The next `read()` or the end of this page lowers the flag again, but
   * the operation stays.
   */
  private openPinPage(operation: PinOperation): void {
    this.pin.pinOperation = operation;
    this.pin.isSettingInitializer = true;
    void this.navigation.navigateForward(Routes.biometric.pages.pinTouch.url);
  }
}
