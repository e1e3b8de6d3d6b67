/*
 * Collects a phone number as the digits behind the leading zero, whether typed, preset or picked
 * from the phone book. Validity, the error text and the state of the button are all derived from
 * those digits. A tap on the field's suffix asks for access, opens the phone book drawer and feeds
 * the chosen contact into the same change handler as typing. On sending, the zero is put back, and
 * the name of the contact goes along if the number is still the one picked.
 */
import {
  Component,
  booleanAttribute,
  computed,
  inject,
  input,
  linkedSignal,
  output,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { EMPTY, Observable, Subject, exhaustMap, filter, map, switchMap } from 'rxjs';
import { TopUpContact } from '../../core/account/refill.service';
import { getFormatPhone } from '../../core/common/phone-number';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { AddNumberEvent } from '../../device/analytics/tables/auth-event';
import { TopUpEvent } from '../../device/analytics/tables/payments-event';
import { RkButtonComponent } from '../../kit/button/rk-button.component';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { CallsContactsIcon } from '../../kit/icons/common-icons';
import { IconRegistry } from '../../kit/icons/icon-registry';
import { RkOutlinedInputComponent } from '../../kit/outlined-input/rk-outlined-input.component';
import { PhonebookContact } from '../phone-book/phonebook-contact';
import { PhonebookService } from '../phone-book/phonebook.service';
import { ModalPhonebookComponent } from './modal-phonebook.component';

/**
 * Counts the digits without the leading zero: 0671234567 is held as 671234567.
 */
const LENGTH = 9;

/** Takes the number of somebody else, typed or out of the phone book. */
@Component({
  selector: 'app-other-number',
  imports: [RkButtonComponent, RkOutlinedInputComponent, TranslatePipe],
  template: `
    <rk-outlined-input
      type="tel"
      autocomplete="off"
      prefix="+380 |"
      mask="00 000 00 00"
      suffix="calls_contacts"
      [label]="'sign-in.enter-phone' | translate"
      [value]="digits()"
      [error]="errorMessage() | translate"
      (valueChange)="onChange($event)"
      (triggerClear)="onChange('')"
      (triggerBlur)="hasLeft.set(true)"
      (triggerSuffix)="phonebookOpenings.next()"
    />
    <rk-button rk-primary [disabled]="!isValid()" (triggerClick)="sendOtherNumber()">{{
      primaryButtonText() | translate
    }}</rk-button>
    @if (isCancelAllow()) {
      <rk-button rk-tertiary (triggerClick)="triggerCancel.emit()">{{
        'buttons.cancel' | translate
      }}</rk-button>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--space-16);
    }
  `,
})
export class OtherNumberComponent {
  /**
   * A translation key, not the text itself.
   */
  readonly primaryButtonText = input('buttons.next');
  /** A number to start with. */
  readonly value = input('');
  readonly isCancelAllow = input(true, { transform: booleanAttribute });
  /** The number is to be added to the account. Else money is sent to it. */
  readonly isAddAccountFlow = input(false, { transform: booleanAttribute });

  /**
   * The number goes out with its leading zero, ten digits in all.
   */
  readonly sendContact = output<TopUpContact>();
  readonly triggerCancel = output();

  private readonly analytics = inject(AnalyticsService);
  private readonly drawers = inject(DrawerService);
  private readonly phonebook = inject(PhonebookService);
  private readonly translate = inject(TranslateService);

  protected readonly phonebookOpenings = new Subject<void>();
  /**
   * Can be written by typing, yet a new `value` from the parent replaces whatever was typed.
   */
  protected readonly digits = linkedSignal(() => getFormatPhone(this.value()));
  /**
   * Each change of the digits sets it back, so an unfinished number is faulted only after the
   * field is left again.
   */
  protected readonly hasLeft = signal(false);
  /**
   * The operator is looked up only when all nine digits are there.
   */
  protected readonly isValid = computed(
    () => this.digits().length === LENGTH && this.phonebook.checkOperators(this.digits()),
  );
  /**
   * The order of the checks matters: at full length the only thing left to be wrong is the
   * operator, which is reported at once. A shorter number such as 67123 gives an error only after
   * the field was left.
   */
  protected readonly errorMessage = computed(() => {
    if (this.isValid() || !this.digits()) return '';
    if (this.digits().length === LENGTH) return 'errors.operator';
    return this.hasLeft() ? 'errors.incorrect' : '';
  });
  /**
   * Stays set when the digits change, so typing the picked number again brings its name back.
   */
  private contact?: PhonebookContact;

  constructor() {
    inject(IconRegistry).registerIcon([CallsContactsIcon]);
    // `exhaustMap` ignores further taps while the access request or the drawer is still open, so
    // two quick taps do not open two drawers.
    this.phonebookOpenings
      .pipe(
        exhaustMap(() => this.openPB()),
        takeUntilDestroyed(),
      )
      .subscribe((contact) => {
        this.contact = contact;
        this.onChange(getFormatPhone(contact.phoneNumber));
      });
  }

  protected onChange(digits: string): void {
    // many people begin with the zero, which the field shows already
    this.digits.set(digits.replace(/^0/, ''));
    this.hasLeft.set(false);
  }

  /**
   * Does not check the digits itself but relies on the button being disabled until `isValid`
   * holds. The name is sent only if the contact's number is written in the same form, a zero and
   * nine digits.
   */
  protected sendOtherNumber(): void {
    const phoneNumber = `0${this.digits()}`;
    // once its digits were changed, the number no longer belongs to the contact that was picked
    const isContact = this.contact?.phoneNumber === phoneNumber;
    this.sendContact.emit({ phoneNumber, displayName: isContact ? this.contact?.displayName : undefined });
  }

  /**
   * The event is logged before access is asked for, so refused attempts are counted too. A refusal
   * completes without a contact, which leaves the digits alone and lets the next tap try again. A
   * drawer closed without a choice gives undefined, which is filtered out.
   */
  private openPB(): Observable<PhonebookContact> {
    this.analytics.logEvent(
      this.isAddAccountFlow() ? AddNumberEvent.ADD_FROM_PHONEBOOK : TopUpEvent.NEW_ACCOUNT_FROM_PHONEBOOK,
    );
    return this.phonebook.requestAccess().pipe(
      switchMap((isGranted) => (isGranted ? this.openPBModal() : EMPTY)),
      filter((contact) => contact !== undefined),
    );
  }

  /**
   * The title is translated at the moment of opening and does not follow a later change of
   * language.
   */
  private openPBModal(): Observable<PhonebookContact | undefined> {
    return this.drawers
      .init<PhonebookContact>(ModalPhonebookComponent, {
        title: this.translate.instant('tabs.menu.numbers-subtitle'),
        isDismissible: true,
        isFill: true,
      })
      .pipe(map((result) => result?.data));
  }
}
