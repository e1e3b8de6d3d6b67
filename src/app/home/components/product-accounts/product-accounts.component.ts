/*
 * Lists the numbers of an account and turns taps into requests for the parent, which does the
 * switching and the editing itself. The list arrives through an input and feeds two paths: the
 * entries to draw, and a stream that fetches a picture for each new id and gathers the results in
 * one map. The edit mode is the state that the gestures share: a long press turns it on, and while
 * it lasts a tap no longer switches numbers. Who is the owner and who is active is asked of the
 * session at each call, not stored here.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { distinct, filter, map, mergeMap, take } from 'rxjs';
import { RelatedPartyEntry } from '../../../core/account/related-party';
import { RelatedPartyService } from '../../../core/account/related-party.service';
import { sameNumber } from '../../../core/common/phone-number';
import { SessionService } from '../../../core/session/session.service';
import { AutotestId } from '../../../core/tables/autotest-id';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { MyNumbersEvent } from '../../../device/analytics/tables/auth-event';
import { VibrationService } from '../../../device/vibration.service';
import { RkAvatarComponent } from '../../../kit/avatar/rk-avatar.component';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkCornerIconButtonComponent } from '../../../kit/button/rk-corner-icon-button.component';
import { EditIcon } from '../../../kit/icons/common-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { AppAnimations } from '../../../kit/motion/app-animations';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { FormatPhonePipe } from '../../../kit/pipes/format-phone.pipe';
import { RkTrayCardComponent } from '../../../kit/tray-card/rk-tray-card.component';
import { RkLongPressDirective } from '../../../shell/long-press/rk-long-press.directive';
import { PanelAnimations } from '../navigation-panel/panel-animations';

/** So many pictures load at a time. */
const PARALLEL_LOADS = 4;

/** The numbers of the account: a tap switches to one, a long press shows the way to their details. */
@Component({
  selector: 'app-product-accounts',
  imports: [
    FormatPhonePipe,
    RkAvatarComponent,
    RkButtonComponent,
    RkCornerIconButtonComponent,
    RkLongPressDirective,
    RkMotionDirective,
    RkTrayCardComponent,
    TranslatePipe,
  ],
  templateUrl: './product-accounts.component.html',
  styleUrls: ['../tray-list.scss', './product-accounts.component.scss'],
})
export class ProductAccountsComponent {
  /** The owner comes first. Entries without an id are still loading; null if the list cannot be loaded. */
  readonly phones = input.required<readonly RelatedPartyEntry[] | null>();

  /**
   * Emitted only for an entry that has an id and is not active yet, and never in edit mode. The
   * session is not changed here.
   */
  readonly changeSession = output<RelatedPartyEntry>();
  readonly editProfileTrigger = output<RelatedPartyEntry>();
  readonly addAccountTrigger = output();

  private readonly analytics = inject(AnalyticsService);
  private readonly relatedParty = inject(RelatedPartyService);
  private readonly session = inject(SessionService);
  private readonly translate = inject(TranslateService);
  private readonly vibration = inject(VibrationService);

  protected readonly motion = PanelAnimations;
  protected readonly closing = AppAnimations.fadeInOutFromBottom;
  protected readonly itemId = AutotestId.PRODUCT_ACCOUNT_ITEM;
  protected readonly editIcon = EditIcon.name;
  protected readonly isEditMode = signal(false);
  /** The pictures, by the id of their number. */
  protected readonly avatars = signal<Readonly<Record<string, string>>>({});
  /** Leaves out an entry without a role and a name: the active number, if it is not part of the account. */
  protected readonly entries = computed(() =>
    (this.phones() ?? [this.ownNumber]).filter(({ id, role, text }) => !id || role || text),
  );

  /** The owner's number, so that the way back to it is there even if the list fails. */
  private get ownNumber(): RelatedPartyEntry {
    // The text matters: entries drops whatever has an id but neither role nor text, and this entry
    // has no role.
    return {
      id: this.session.getParentSession() ?? '',
      text: this.translate.instant('my-numbers.my-number'),
    };
  }

  constructor() {
    inject(IconRegistry).registerIcon([EditIcon]);
    // Both toObservable and takeUntilDestroyed without an argument need an injection context, so
    // this has to stay in the constructor. Every new list is flattened into entries, and distinct
    // remembers the ids for as long as the component lives: if the list 1, 2 is followed by 1, 2,
    // 3, only 3 is requested. Entries without an id are skipped before distinct and get their turn
    // when a later list brings the id. Each answer is merged into a new map, so pictures may come
    // in any order.
    toObservable(this.phones)
      .pipe(
        mergeMap((phones) => phones ?? []),
        filter(({ id }) => !!id),
        distinct(({ id }) => id),
        mergeMap(
          ({ id }) =>
            this.relatedParty.getAvatar(id).pipe(
              take(1),
              map((avatar) => ({ [id]: avatar })),
            ),
          PARALLEL_LOADS,
        ),
        takeUntilDestroyed(),
      )
      .subscribe((avatar) => this.avatars.update((avatars) => ({ ...avatars, ...avatar })));
  }

  /**
   * Compares with the parent session, while isActive compares with the current one. Both hold for
   * the owner when the owner's number is in use.
   */
  protected isOwner({ id }: RelatedPartyEntry): boolean {
    return sameNumber(id, this.session.getParentSession());
  }

  protected isActive({ id }: RelatedPartyEntry): boolean {
    return sameNumber(id, this.session.getSession());
  }

  /**
   * Entries that are still loading, taps in edit mode and taps on the number in use are dropped
   * silently.
   */
  protected onChangeSession(entry: RelatedPartyEntry): void {
    if (entry.id && !this.isEditMode() && !this.isActive(entry)) this.changeSession.emit(entry);
  }

  /**
   * From here until onCloseEditMode, onChangeSession ignores taps.
   */
  protected onLongPress(): void {
    this.vibration.vibrate();
    this.isEditMode.set(true);
    this.analytics.logEvent(MyNumbersEvent.OPEN_EDIT);
  }

  protected onCloseEditMode(): void {
    this.isEditMode.set(false);
    this.analytics.logEvent(MyNumbersEvent.CLOSE_EDIT);
  }

  /**
   * The listener runs before the event is logged, since emit is synchronous. The edit mode stays
   * on, as only onCloseEditMode ends it.
   */
  protected onEditProfile(entry: RelatedPartyEntry): void {
    this.editProfileTrigger.emit(entry);
    this.analytics.logEvent(
      this.isOwner(entry) ? MyNumbersEvent.EDIT_PARENT : MyNumbersEvent.EDIT_SUB_NUMBER,
    );
  }
}
