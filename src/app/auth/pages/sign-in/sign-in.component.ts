/*
 * Takes a phone number, asks the server to send a code and opens the page where that code is
 * typed. The number may be filled in beforehand, from a web site redirection or from the address.
 * Each arrival on the page clears the earlier sessions and, after a delay, starts a check of
 * whether too many codes were requested; the app becoming active starts that check too. A request
 * that sends no code leaves the user here, with a reason unless one has already been given.
 */
import { Component, DOCUMENT, DestroyRef, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, NavigationEnd, Router } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { Subject, Subscription, filter, merge, switchMap, timer } from 'rxjs';
import { TermsAndConditionsService } from '../../../core/account/terms-and-conditions.service';
import { SharedService } from '../../../core/bus/shared.service';
import { SpinnerService } from '../../../core/bus/spinner.service';
import { whileOnView } from '../../../core/common/on-view';
import { getFormatPhone } from '../../../core/common/phone-number';
import { isExplained } from '../../../core/middleware/explained-failures';
import { SessionService } from '../../../core/session/session.service';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { Routes } from '../../../core/tables/routes';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { LoginEvent } from '../../../device/analytics/tables/auth-event';
import { KeyboardService } from '../../../device/keyboard.service';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { startAnimations } from '../../../kit/motion/start-animations';
import { ToasterService } from '../../../kit/toaster/toaster.service';
import { authPageTransition } from '../../../kit/transitions/auth-page.transition';
import { logoChangeTime } from '../../../kit/transitions/splash-timing';
import { focusHeadings } from '../../../shell/page/heading-focus';
import { PageComponent } from '../../../shell/page/page.component';
import { NewCustomerComponent } from '../../components/new-customer/new-customer.component';
import { PhoneNumberFieldComponent } from '../../components/phone-number-field/phone-number-field.component';
import { AuthService } from '../../services/auth.service';
import { SpamDefender } from '../../services/spam-defender';

/** Milliseconds before the page asks whether too many codes were sent: it has stopped moving by then. */
const LIMIT_CHECK_DELAY = 4000;
/**
 * A translation key, not a text; the failure signal holds such keys or an empty string.
 */
const NOT_SENT = 'sign-in.not-sent';

/** The door to the app: asks for the number and sends a code to it. */
@Component({
  selector: 'app-sign-in',
  imports: [NewCustomerComponent, PageComponent, PhoneNumberFieldComponent, RkMotionDirective, TranslatePipe],
  templateUrl: './sign-in.component.html',
  styleUrl: './sign-in.component.scss',
})
export class SignInComponent {
  private readonly analytics = inject(AnalyticsService);
  private readonly auth = inject(AuthService);
  private readonly constants = inject(CatalogConstants);
  private readonly keyboard = inject(KeyboardService);
  private readonly limiter = inject(SpamDefender);
  private readonly navigation = inject(NavController);
  private readonly session = inject(SessionService);
  private readonly shared = inject(SharedService);
  private readonly spinner = inject(SpinnerService);
  private readonly terms = inject(TermsAndConditionsService);
  private readonly toaster = inject(ToasterService);
  private readonly wordings = inject(WordingService);
  private readonly destroyRef = inject(DestroyRef);

  /**
   * Links enter() to the limit check; it keeps no past values, so the check must be subscribed
   * before the first arrival.
   */
  private readonly entry$ = new Subject<void>();
  private readonly query = toSignal(inject(ActivatedRoute).queryParamMap);
  /**
   * requireSync makes toSignal() throw if nothing is emitted on subscription, so the source must
   * hold a value from the start.
   */
  private readonly websiteRedirection = toSignal(this.shared.getWebsiteRedirection(), { requireSync: true });
  /** The request for a code. While it runs, a second tap does nothing. */
  private request = Subscription.EMPTY;

  /**
   * Read once when the page is created; later changes of the flag do not reach this page.
   */
  protected readonly appearance = startAnimations.showLogoAfterSplash;
  /** Fades the page in while the launch picture fades out. */
  protected readonly appearanceParams = { delay: logoChangeTime() - 100 };
  protected readonly operators = this.constants.operators;
  protected readonly isBlocked = signal(false);
  /** Translation key of why no code was sent. */
  protected readonly failure = signal('');

  /** The text for subscribers whom the operator's web site has sent here with their number. */
  protected readonly website = computed(
    () => this.websiteRedirection() && this.wordings.getWording(LinkKey.WEBSITE_REDIRECTION_PAGE_TEXT),
  );
  /**
   * The number from the web site comes first. An empty one counts as missing, because || goes on
   * to the address in that case.
   */
  protected readonly phoneNumber = computed(() =>
    getFormatPhone(this.websiteRedirection()?.params[2] || this.query()?.get('phoneNumber')),
  );

  constructor() {
    inject(DOCUMENT).body.classList.remove('issue');
    focusHeadings();
    // Has to run before the router subscription below, or an early entry$ would find no listener.
    this.followLimit();
    // The page listens to navigations because Ionic can keep it and show it again without running
    // the constructor.
    inject(Router)
      .events.pipe(
        filter((event) => event instanceof NavigationEnd),
        whileOnView(),
      )
      .subscribe(() => this.enter());
  }

  protected signIn(phone: string): void {
    // Subscription.EMPTY is closed from the start, so the first tap passes. Later taps pass once
    // the previous request has completed, failed or been cancelled.
    if (!this.request.closed) return;
    // The old reason and any open toast go first, so they cannot be taken for the outcome of the
    // new request.
    this.failure.set('');
    this.toaster.destroy();
    this.keyboard.close().subscribe();
    this.request = this.auth
      .login(phone)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe({
        // An answer without an id means that no code is on its way, so it is treated as a failure
        // even though the request went through.
        next: (record) => (record?.id ? this.askForCode() : this.failure.set(NOT_SENT)),
        // For a failure that has already been explained the page adds no text of its own, so the
        // user does not read two reasons.
        error: (failure: unknown) => this.failure.set(isExplained(failure) ? '' : NOT_SENT),
      });
  }

  protected openTerms(): void {
    this.terms.initUserAgreement().subscribe();
    this.analytics.logEvent(LoginEvent.OPEN_TERMS);
  }

  /** Forgets earlier numbers: the next one that gets a code is the one that signs in. */
  private enter(): void {
    this.session.clearSessions();
    // Emitted on every arrival, so each visit gets its own limit check.
    this.entry$.next();
  }

  private askForCode(): void {
    this.analytics.logEvent(LoginEvent.NEXT_ON_SIGN_IN);
    // Called only after a code was sent, so failed requests do not count. An error here is dropped
    // on purpose: the code is on its way and the user must still reach the next page.
    this.limiter.setBlockState(this.constants.loginBlockTime()).subscribe({ error: () => undefined });
    this.spinner.spinner = false;
    void this.navigation.navigateForward(Routes.auth.pages.otp.url, { animation: authPageTransition });
  }

  private followLimit(): void {
    // Either trigger leads to the same check. After an arrival it waits 4000 milliseconds, and
    // another arrival within that time starts the wait again; when the app becomes active it runs
    // at once. The limits are read at the moment of the check, so the current catalogue values
    // apply. A newer trigger also discards a check that is still running.
    merge(
      this.entry$.pipe(switchMap(() => timer(LIMIT_CHECK_DELAY))),
      this.shared.getAppState().pipe(filter(({ isActive }) => isActive)),
    )
      .pipe(
        whileOnView(),
        switchMap(() =>
          this.limiter.getBlockState({
            loginAttempts: this.constants.loginAttempts(),
            loginBlockTime: this.constants.loginBlockTime(),
            loginBlockMessage: this.constants.loginBlockMessage(),
          }),
        ),
      )
      .subscribe((isBlocked) => {
        // Set for both answers, so a later check can also lift the block.
        this.isBlocked.set(isBlocked);
        // Logged each time a check finds the user blocked, so one block can produce several
        // events.
        if (isBlocked) this.analytics.logEvent(LoginEvent.SPAM_DEFENDER);
      });
  }
}
