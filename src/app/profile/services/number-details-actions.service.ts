/*
 * Turns the taps on a number's page into drawers, requests, session changes and analytics events.
 * The handlers that act on a number read it from the signals of NumberDetailsState at the moment
 * of the tap and keep it, because an answer may come when the page already shows another number.
 * `isShown` then decides whether that answer may still change the page, which happens by writing
 * to the same signals. Removing, blocking and opening the home page are left to
 * NumberOrdersService. Failures of the role drawer, the camera and the renaming end in `explain`.
 */
import { Service, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import { Observable, filter, of, share, switchMap, take, takeUntil, tap, timer } from 'rxjs';
import { RolesService } from '../../auth/services/roles.service';
import { AccessLevel, ChosenRole } from '../../auth/tables/role';
import { RelatedPartyService } from '../../core/account/related-party.service';
import { StatisticService } from '../../core/account/statistic.service';
import { sameNumber } from '../../core/common/phone-number';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { StorageService } from '../../core/storage/storage.service';
import { LinkKey } from '../../core/tables/link-key';
import { ModalRole } from '../../core/tables/modal-role';
import { RelatedPartyRole } from '../../core/tables/related-party';
import { StatisticOperation } from '../../core/tables/statistic-operation';
import { StorageKey } from '../../core/tables/storage-key';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { AccountDetailsEvent } from '../../device/analytics/tables/profile-event';
import { CameraService } from '../../device/camera/camera.service';
import { WidgetsService } from '../../device/widgets/widgets.service';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { TermsAndConditionsComponent } from '../../shell/terms/terms-and-conditions.component';
import { AddAccountDrawerComponent } from '../components/add-account-drawer/add-account-drawer.component';
import { EditNameComponent } from '../components/edit-name/edit-name.component';
import { B2bCharacteristicsService } from './b2b-characteristics.service';
import { NumberDetailsState } from './number-details-state';
import { NumberOrdersService } from './number-orders.service';
import { PanelActionsService } from './panel-actions.service';
import { ShownNumber } from './shown-number.service';

/** With this many numbers, the own one included, no other can be added. */
const MAXIMUM_NUMBERS = 19;
/** Milliseconds for which the spinner shows while another number is taken into use. */
const SWITCHING_TIME = 3000;
/**
 * Key of the wording whose name becomes the title, and whose link becomes the text, of the drawer
 * about the activation date.
 */
const NUMBER_VALIDITY = 'NumberValidityPeriod';

/**
 * The event that is logged when a role is chosen. A role without an entry here is still sent to
 * the statistic, but logs no event.
 */
const ROLE_EVENTS: Readonly<Record<string, AccountDetailsEvent>> = {
  [RelatedPartyRole.NUMBER_ADMINISTRATOR]: AccountDetailsEvent.ADMIN_NUMBER,
  [RelatedPartyRole.USER]: AccountDetailsEvent.USER,
  [RelatedPartyRole.NO_ACCESS]: AccountDetailsEvent.NO_RK,
};

/** What the taps on the page of a number do. It lives as long as the page. */
@Service({ autoProvided: false })
export class NumberDetailsActionsService {
  private readonly analytics = inject(AnalyticsService);
  private readonly b2b = inject(B2bCharacteristicsService);
  private readonly camera = inject(CameraService);
  private readonly details = inject(NumberDetailsState);
  private readonly drawers = inject(DrawerService);
  private readonly errors = inject(ErrorToasterService);
  private readonly orders = inject(NumberOrdersService);
  private readonly panel = inject(PanelActionsService);
  private readonly relatedParty = inject(RelatedPartyService);
  private readonly roles = inject(RolesService);
  private readonly session = inject(SessionService);
  private readonly statistic = inject(StatisticService);
  private readonly storage = inject(StorageService);
  private readonly translate = inject(TranslateService);
  private readonly widgets = inject(WidgetsService);
  private readonly wording = inject(WordingService);

  /**
   * The subscription is made here because takeUntilDestroyed() without an argument needs an
   * injection context. It ends together with the page.
   */
  constructor() {
    this.camera
      .loadingPictureProcess()
      .pipe(takeUntilDestroyed())
      .subscribe((isLoading) => this.details.isAvatarLoading.set(isLoading));
  }

  handleOpenRoleInformation(): void {
    this.roles.handleRoleInformationModal().subscribe();
  }

  /**
   * Opens the list of roles. What can be done there follows from `modalRoleType`: with CHANGE the
   * owner picks a new role for the number, and with the other types the chosen role is not written
   * to the page.
   */
  handleOpenRoleRequest(): void {
    const { modalRoleType: type, sessionRole } = this.details;
    const account = this.details.selectedAccount();
    // Kept for the comparison after the drawer, when `details.number()` may already give another
    // number.
    const number = this.details.number();
    const currentRole = this.details.userRole() ?? undefined;
    const isChange = type === AccessLevel.CHANGE;
    // The cut through the list of roles depends on the type: for CHANGE it is counted from the
    // start and by the owner's role, otherwise by the role that the number has now.
    const params = {
      type,
      currentRole,
      sliceFromStart: isChange,
      sliceCount: this.roles.getRoleIndex(isChange ? sessionRole : currentRole?.role),
      selectable: true,
      submitBtnText: 'buttons.confirm',
      offset: account?.offset,
    };
    this.roles.handleRoleInformationModal(params, account?.msisdn).subscribe({
      // Without a chosen role nothing happens. The second argument is worked out only now, so it
      // tells what the page shows after the drawer, not before it.
      next: (role) => role && this.onRole(role, isChange && this.isShown(number)),
      error: (failure: unknown) => this.explain(failure),
    });
  }

  handleOpenActivationDate(): void {
    const { name, link } = this.wording.getWording(NUMBER_VALIDITY);
    const bindings = { terms: link, isShowButton: true };
    this.drawers.init(TermsAndConditionsComponent, { title: name, isDismissible: true, bindings });
  }

  /**
   * Opens the drawer for a new number, unless the limit is reached: with 18 numbers it still
   * opens, with 19 the limit is explained instead. While the drawer is open, the first change of
   * session leads to the home page. It must be only the first, since `openHome` itself triggers
   * `changeSessionTrigger$` again and would otherwise be called in a circle.
   */
  handleNumberAdding(): void {
    if (this.details.countOfRelatedParty() >= MAXIMUM_NUMBERS) return this.panel.explainLimit();
    // Two subscriptions below depend on the closing: one reloads the page, the other stops waiting
    // for a change of session. `share` lets both hang on a single subscription to the drawer.
    const closed$ = this.drawers
      .init(AddAccountDrawerComponent, { isAdaptiveHeightAvailable: true })
      .pipe(share());
    this.analytics.logEvent(AccountDetailsEvent.ADD_NUMBER);
    // Reloads on closing whether or not a number was added, as the drawer's result is not looked
    // at.
    closed$.subscribe(() => this.details.reload());
    // a subscriber who changes to the new number is led to its home page
    this.session.changeSessionTrigger$
      .pipe(filter(Boolean), take(1), takeUntil(closed$))
      .subscribe((account) => void this.orders.openHome(account));
  }

  /**
   * Takes the shown number into use. The session changes at once, but the home page opens only
   * after SWITCHING_TIME, with the spinner covering the page until then. The account is held from
   * the tap on, so the later steps concern the same number whatever the page shows by then.
   */
  handleSwitchingAccount(): void {
    const account = this.details.selectedAccount();
    // The spinner doubles as a lock: a second tap during the wait, or while an order is under way,
    // does nothing.
    if (!account || this.details.isSpinnerEnabled()) return;
    this.details.isSpinnerEnabled.set(true);
    this.session.setSession(account);
    this.storage.set(StorageKey.ACCOUNT_DB_OFFSET, account.offset ?? 0);
    this.analytics.logEvent(AccountDetailsEvent.SWITCH_ACCOUNT);
    const { SWITCH_TO_PARENT, SWITCH_TO_CHILD } = AccountDetailsEvent;
    // Asked after `setSession`, so that the event tells which kind of number was switched to, not
    // which one was left.
    this.analytics.logEvent(this.session.isParentSession ? SWITCH_TO_PARENT : SWITCH_TO_CHILD);
    // The timer is not bound to the page and fires even when the page is gone. That is why the
    // session and the view are both checked again afterwards.
    timer(SWITCHING_TIME).subscribe(() => {
      this.details.isSpinnerEnabled.set(false);
      // by now the subscriber may use another number, or have signed out
      if (!sameNumber(account.id || account.msisdn, this.session.getSession())) return;
      this.relatedParty.initChanges(true);
      // whoever has opened another page meanwhile stays there
      if (this.orders.isOnView()) void this.orders.openHome(account);
    });
  }

  /**
   * Starts the removal of a linked number. It stops for the owner's own number and for one of a
   * personal account, where `phones` is null.
   */
  handleNumberDeletion(): void {
    const account = this.details.selectedAccount();
    const phones = this.details.phones();
    if (!account?.id || !phones || this.details.isParent()) return;
    // After the removal the owner's number is taken into use, so its data are gathered from the
    // list now, while the list is at hand.
    const id = this.session.getParentSession() ?? '';
    this.orders.remove(account.id, { id, ...this.relatedParty.getPhoneData(phones, id) });
    // Counts the tap: the question is only being shown at this point, and the subscriber may still
    // say no.
    this.analytics.logEvent(AccountDetailsEvent.DELETE_NUMBER);
  }

  /**
   * Blocks the number or lifts the block. The direction is decided in `changeBlock` from the
   * blockers handed over; `canUnblock` here only picks the event.
   */
  handleControlBlockState(): void {
    const { msisdn } = this.details.selectedAccount() ?? {};
    if (!msisdn) return;
    const { UNBLOCK_NUMBER, BLOCK_NUMBER } = AccountDetailsEvent;
    this.analytics.logEvent(this.details.canUnblock() ? UNBLOCK_NUMBER : BLOCK_NUMBER);
    this.orders.changeBlock(this.details.blockers() ?? { id: '' }, msisdn, (blockers) => {
      // Runs once the order is accepted, which may be after the page has moved on to another
      // number. That number's blockers must not be overwritten.
      if (this.isShown(msisdn)) this.details.blockers.set(blockers);
    });
  }

  /** Opens the drawer for a new name. The owner's own number cannot be renamed. */
  handleNameEdition(): void {
    const account = this.details.selectedAccount();
    if (!account || this.details.isParent()) return;
    const title = this.translate.instant('profile.personal-details');
    // The drawer gets the renaming as a function tied to this account, so a name saved later still
    // goes to the number for which the drawer was opened.
    const bindings = { account, carryOut: (name: string) => this.rename(account, name) };
    const look = { title, isDismissible: true, isAdaptiveHeightAvailable: true };
    this.drawers.init(EditNameComponent, { ...look, bindings });
    this.analytics.logEvent(AccountDetailsEvent.EDIT_NAME);
  }

  /**
   * Offers the choice of a picture, with deletion only where there is an avatar. Of the results,
   * null leaves the page as it is, an empty text fetches the avatar anew, and another text is
   * shown directly.
   */
  handleCamera(): void {
    const number = this.details.number();
    const { avatar } = this.details.selectedAccount() ?? {};
    this.camera
      .handleActionSheet(avatar ? ModalRole.DELETE : ModalRole.CANCEL)
      .pipe(
        // an empty text means that the picture was deleted, or the camera not allowed
        switchMap((picture) => (picture === '' ? this.relatedParty.getAvatar(number) : of(picture))),
      )
      .subscribe({
        next: (picture) => picture !== null && this.update(number, { avatar: picture }),
        error: (failure: unknown) => this.explain(failure),
      });
  }

  /**
   * Records the choice, and shows it if `isShown` is true. The order is turned into text because
   * `userRole` holds it as text; once the signal is set, `modalRoleType` gives its next answer for
   * the new role.
   */
  private onRole(role: ChosenRole, isShown: boolean): void {
    const operationId = StatisticOperation.OPERATION_CHANGE_ROLE;
    this.statistic.set([{ operationId, serviceCode: role.role }]).subscribe();
    const event = ROLE_EVENTS[role.role];
    if (event) this.analytics.logEvent(event);
    // a role that was only asked for by e-mail does not show yet
    if (isShown) this.details.userRole.set({ ...role, order: String(role.order) });
  }

  /**
   * Saves a new name and returns the request to the drawer, which thus learns of its end. Spaces
   * around the name are dropped: ' Склад ' is saved as 'Склад'.
   */
  private rename(account: ShownNumber, name: string): Observable<unknown> {
    const text = name.trim();
    // A copy, so that `account.text` still holds the previous name. `updateName` needs it, as a
    // first name is added while an existing one is replaced.
    const renamed = { ...account, text };
    this.analytics.logEvent(AccountDetailsEvent.SAVE_NAME);
    const isOfPersonalAccount = !!account.accountNumber;
    return (
      isOfPersonalAccount
        ? this.b2b.updateName(renamed, account.text)
        : this.relatedParty.setPhoneName({ id: account.id, text })
    ).pipe(
      tap({
        // Page, session and widgets change only after success, so a refused name appears nowhere.
        next: () => {
          this.update(account.msisdn ?? account.id, { text });
          if (isOfPersonalAccount) this.session.renameAccount(renamed);
          else this.widgets.changeNumberMA();
        },
        // `tap` does not swallow the failure: it is explained here and still reaches the drawer.
        error: (failure: unknown) => this.explain(failure),
      }),
    );
  }

  /** Changes the page only if it still shows this number. */
  private update(number: string | undefined, changes: Partial<ShownNumber>): void {
    // Covers the case that the answer belongs to a number the page has left. Below, an account
    // that is null stays null, and otherwise a new object is set so that the signal notifies its
    // readers.
    if (!this.isShown(number)) return;
    this.details.selectedAccount.update((account) => account && { ...account, ...changes });
  }

  private isShown(number: string | undefined): boolean {
    return sameNumber(number, this.details.number());
  }

  private explain(failure: unknown): void {
    this.errors.explain(failure, this.wording.getWording(LinkKey.MW_SERVER_ERROR).link);
  }
}
