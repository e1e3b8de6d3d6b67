/*
 * Takes a number through its steps: entry, proof by SMS code or PUK, name, photo, and the offer to
 * switch to it. A single step signal says where the panel is; the handlers send a request and move
 * that signal on the answer, or back when it fails. The number signal is set once the entry is
 * accepted and is then read by the code request, the proof and the final text. The proof must
 * succeed before the name is sent, because the name is joined to the new number's data held by the
 * related party service. From then on the number belongs to the account, even if the panel is
 * closed early.
 */
import { Component, ElementRef, OnDestroy, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { catchError, delay, of, switchMap, take, tap } from 'rxjs';
import { TopUpContact } from '../../../core/account/refill.service';
import { RelatedPartyService } from '../../../core/account/related-party.service';
import { ModuleInjectorService } from '../../../core/common/module-injector.service';
import { getFormatPhone, sameNumber } from '../../../core/common/phone-number';
import { fillHtml } from '../../../core/common/placeholders';
import { ErrorToasterService } from '../../../core/middleware/error-toaster.service';
import { SessionService } from '../../../core/session/session.service';
import { TokenService } from '../../../core/session/token.service';
import { WordingService } from '../../../core/settings/wording.service';
import { StorageService } from '../../../core/storage/storage.service';
import { PatchOp } from '../../../core/tables/customer';
import { LinkKey } from '../../../core/tables/link-key';
import { StorageKey } from '../../../core/tables/storage-key';
import { TabKey } from '../../../core/tables/tab-key';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { AddNumberEvent } from '../../../device/analytics/tables/auth-event';
import { KeyboardService } from '../../../device/keyboard.service';
import { WidgetsService } from '../../../device/widgets/widgets.service';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { FormatPhonePipe } from '../../../kit/pipes/format-phone.pipe';
import { RkSheetHeaderComponent } from '../../../kit/sheet-header/rk-sheet-header.component';
import { RkSpinnerComponent } from '../../../kit/spinner/rk-spinner.component';
import { ToasterService } from '../../../kit/toaster/toaster.service';
import { ActionCardComponent } from '../../../shell/action-card/action-card.component';
import {
  EnteredCode,
  PasswordFieldComponent,
  RESEND_TIME,
} from '../../../shell/code-entry/password-field.component';
import { injectSmsCode } from '../../../shell/code-entry/sms-code';
import { OtherNumberComponent } from '../../../shell/other-number/other-number.component';
import { PhoneNameComponent } from '../../../shell/phone-name/phone-name.component';
import { PhoneAvatarComponent } from '../phone-avatar/phone-avatar.component';

/** The steps of adding a number, with their titles. */
const TITLES = {
  'add-phone': 'profile.enter-phone',
  'otp-phone': 'profile.enter-otp',
  'puk-phone': 'profile.enter-puk',
  spinner: '',
  'add-name': 'profile.enter-name',
  'add-avatar': 'profile.add-avatar',
  switch: '',
} as const;
/**
 * Taken from the table, so a step cannot exist without a title there. An empty title belongs to
 * steps that have none.
 */
type AddAccountStep = keyof typeof TITLES;

/** Height of the panel's header in pixels, with all margins. */
const HEADER_HEIGHT = 76;
/**
 * Compared with the whole loaded list, the number in use included: with 20 entries the next one is
 * refused, with 19 it is let through.
 */
const MAXIMUM_NUMBERS = 20;
/** Milliseconds for which the spinner shows after a step has succeeded. */
const NEXT_STEP_DELAY = 2000;

/** Adds a number to the account: which one, the proof that it is at hand, a name and a photo. */
@Component({
  selector: 'app-add-account',
  imports: [
    ActionCardComponent,
    FormatPhonePipe,
    OtherNumberComponent,
    RkSheetHeaderComponent,
    PasswordFieldComponent,
    PhoneAvatarComponent,
    PhoneNameComponent,
    RkButtonComponent,
    RkSpinnerComponent,
    TranslatePipe,
  ],
  templateUrl: './add-account.component.html',
  styleUrl: './add-account.component.scss',
})
export class AddAccountComponent implements OnDestroy {
  private readonly errors = inject(ErrorToasterService);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly analytics = inject(AnalyticsService);
  private readonly formatPhone = inject(FormatPhonePipe);
  private readonly keyboard = inject(KeyboardService);
  private readonly modules = inject(ModuleInjectorService);
  private readonly relatedParty = inject(RelatedPartyService);
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);
  private readonly toaster = inject(ToasterService);
  private readonly tokens = inject(TokenService);
  private readonly translate = inject(TranslateService);
  private readonly widgets = inject(WidgetsService);
  private readonly wording = inject(WordingService);

  protected readonly resendTime = RESEND_TIME;
  protected readonly sms = injectSmsCode();

  protected readonly step = signal<AddAccountStep>('add-phone');
  protected readonly title = computed(() => TITLES[this.step()]);
  /** The nine digits of the number to add. A number that was just bought is filled in from the start. */
  protected readonly number = signal(
    getFormatPhone(this.storage.get<string>(StorageKey.NEW_SALE_CHILD_PHONE)),
  );
  /**
   * True only while the name is being stored.
   */
  protected readonly isSaving = signal(false);
  /**
   * A plain field, not a signal: it is set right before the step changes, and that change makes
   * the view read it.
   */
  protected spinnerHeight = 0;
  /**
   * The code steps can lead back to the number whoever opened the panel. The first step can only
   * lead out of it, and does so unless the panel was opened from the profile. The caller is no
   * signal, so it is read again only when the step changes.
   */
  protected readonly isBackButtonAvailable = computed(() => {
    const step = this.step();
    const isFromHome = this.modules.addAccountCaller$.value !== 'profile';
    return step === 'otp-phone' || step === 'puk-phone' || (step === 'add-phone' && isFromHome);
  });
  /**
   * The wording's name is a template for the title, into which the formatted number is filled; its
   * link serves as the description.
   */
  protected readonly success = computed(() => {
    const { name, link } = this.wording.getWording(LinkKey.ACCOUNT_NUMBER_ADDED);
    const number = this.formatPhone.inText(this.number());
    return { title: fillHtml(name, { number }), description: link };
  });

  /**
   * Undefined until the answer comes, and null if it failed. The number check takes both for an
   * empty list, so it then refuses nothing and leaves the decision to the request.
   */
  private readonly account = toSignal(
    this.relatedParty.getParentData().pipe(
      take(1),
      catchError(() => of(null)),
    ),
  );

  ngOnDestroy(): void {
    // In these steps the proof has been accepted, so the account has a number more than the
    // widgets know of, however the panel was left.
    if (['add-name', 'add-avatar', 'switch'].includes(this.step())) this.widgets.changeNumberMA();
    // The prefilled number serves one opening of the panel; the next one starts empty.
    this.storage.remove(StorageKey.NEW_SALE_CHILD_PHONE);
  }

  protected onBack(): void {
    // The number signal is kept, so the field comes back filled in.
    if (this.step() !== 'add-phone') return this.step.set('add-phone');
    this.modules.openNavPanel$.next(TabKey.NUMBERS);
    this.modules.handleAllModuleRefsDestruction();
  }

  protected onClose(): void {
    this.analytics.logEvent(AddNumberEvent.SKIP_ACCOUNT_SWITCHING);
    this.modules.handleAllModuleRefsDestruction();
  }

  /**
   * Checks the number against the loaded list before any SMS is requested. The limit comes first,
   * so a full account gets that message even for a number it already holds.
   */
  protected onNumber({ phoneNumber }: TopUpContact): void {
    const number = getFormatPhone(phoneNumber);
    const entries = this.account()?.relatedParty ?? [];
    if (entries.length >= MAXIMUM_NUMBERS) return this.warn('multi-account.error');
    this.analytics.logEvent(AddNumberEvent.NEXT_ON_PHONE_NUMBER);
    // the list also holds the number in use, even if it does not belong to the account yet and can be added
    const isListed = entries.some(({ id }) => id !== number && sameNumber(id, number));
    if (isListed) return this.warn('multi-account.number-exist');
    // What was kept under this number from earlier is dropped before a new proof is asked for.
    this.tokens.removeToken(number);
    this.number.set(number);
    this.showSpinner();
    // Listening starts before the request, or an SMS that arrives quickly could be missed.
    this.sms.listen();
    this.relatedParty
      .getPhoneOtp(number)
      .pipe(delay(NEXT_STEP_DELAY))
      .subscribe({
        // An answer without an id counts as no code sent, and leads back to the number just as an
        // error does.
        next: (record) => this.step.set(record?.id ? 'otp-phone' : 'add-phone'),
        // The delay does not hold back errors, so this happens as soon as the request fails.
        error: () => this.step.set('add-phone'),
      });
  }

  /**
   * Stays on the code step, unlike the first request, so the field remains in place while the new
   * SMS is on its way.
   */
  protected onResend(): void {
    const number = this.formatPhone.inText(this.number());
    this.sms
      .send(this.relatedParty.getPhoneOtp(this.number()), this.translate.instant('otp.message', { number }))
      // the toaster has already said why no SMS was sent
      .subscribe({ error: () => undefined });
  }

  protected onChangeNumber(): void {
    // Logged only from the SMS step; coming from the PUK step leaves no such event.
    if (this.step() === 'otp-phone') this.analytics.logEvent(AddNumberEvent.CHANGE_NUMBER);
    this.step.set('add-phone');
  }

  protected onPuk(): void {
    this.analytics.logEvent(AddNumberEvent.ENTER_WITH_PUK);
    this.step.set('puk-phone');
  }

  /**
   * Serves both kinds of proof. The spinner comes first, because it takes its height from the step
   * that is still on view.
   */
  protected onCode({ value, type }: EnteredCode): void {
    this.showSpinner();
    // The kind that was not used becomes false: an SMS code 1234 gives otp '1234', puk false and
    // type 'otp'.
    const proof = { otp: type === 'otp' && value, puk: type === 'puk' && value, type };
    this.keyboard
      .close()
      .pipe(
        switchMap(() => this.relatedParty.setPhoneData(PatchOp.ADD, { phone: this.number(), ...proof })),
        delay(NEXT_STEP_DELAY),
      )
      .subscribe({
        next: () => this.step.set('add-name'),
        // Returns to the step the code was typed in, so another one can be tried without asking
        // for the number again.
        error: () => this.step.set(type === 'otp' ? 'otp-phone' : 'puk-phone'),
      });
  }

  /**
   * A failure leaves the step as it is, so the name can be sent again. The saving flag is reset in
   * finalize, which runs after success, after failure and when the subscription is dropped.
   */
  protected onName(text: string): void {
    this.analytics.logEvent(AddNumberEvent.NEXT_ADD_NAME);
    this.isSaving.set(true);
    this.toaster.destroy();
    this.relatedParty
      .setPhoneName({ ...this.relatedParty.newPhoneData, text })
      .pipe(take(1), tap({ finalize: () => this.isSaving.set(false) }))
      .subscribe({ next: () => this.step.set('add-avatar'), error: () => undefined });
  }

  protected onSwitch(): void {
    const { newPhoneData } = this.relatedParty;
    // A copy is sent, so whoever receives it does not share the object that the service keeps. It
    // goes out before the panel is destroyed.
    if (newPhoneData) this.session.changeSessionTrigger$.next({ ...newPhoneData });
    this.analytics.logEvent(AddNumberEvent.SWITCH_ACCOUNT);
    this.modules.handleAllModuleRefsDestruction();
  }

  /** Shows a spinner as high as the step before it, so that the panel does not move. */
  private showSpinner(): void {
    // Must be measured before the step changes, while the old content still gives the host its
    // height: a host of 476 pixels leaves 400 for the spinner.
    this.spinnerHeight = this.host.clientHeight - HEADER_HEIGHT;
    this.step.set('spinner');
    // a toaster about the last try would seem to speak of this one
    this.toaster.destroy();
  }

  private warn(key: string): void {
    this.errors.show(this.translate.instant(key));
  }
}
