/*
 * Decides what the chat's window shows, and leads from the choice of a number to the end of the
 * chat or its survey. Once a number is selected, `gates` asks whether the chat is open for it, and
 * a good answer starts the chat through `begin`. `view` is derived from the signals that these
 * steps set, so methods change the signals and not the view. The window is removed through the
 * module injector, and `ngOnDestroy` then leaves word in the store whether the chat goes on.
 */
import {
  Component,
  ElementRef,
  OnDestroy,
  afterRenderEffect,
  computed,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, tap } from 'rxjs';
import { RelatedPartyEntry } from '../../../core/account/related-party';
import { RelatedPartyService } from '../../../core/account/related-party.service';
import { ChatStoreService } from '../../../core/bus/chat-store.service';
import { SharedService } from '../../../core/bus/shared.service';
import { ModuleInjectorService } from '../../../core/common/module-injector.service';
import { sameNumber } from '../../../core/common/phone-number';
import { rxResource } from '../../../core/common/rx-resource';
import { SessionService } from '../../../core/session/session.service';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { ModalRole } from '../../../core/tables/modal-role';
import { MwProfile } from '../../../core/tables/mw-profile';
import { SupportEvent } from '../../../device/analytics/tables/chat-event';
import { DeepLinkPath } from '../../../device/links/tables/deep-link-path';
import { onNetworkReturn } from '../../../device/on-network-return';
import { RkConfirmationCardComponent } from '../../../kit/confirmation-card/rk-confirmation-card.component';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { ChevronRightIcon } from '../../../kit/icons/kit-icons';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { KitAnimations } from '../../../kit/motion/kit-animations';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { AssistantSheetComponent, SheetExit } from '../../../shell/assistant-sheet/assistant-sheet.component';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { SkeletonComponent } from '../../../shell/skeleton/skeleton.component';
import { ChatApiService } from '../../services/chat-api.service';
import { ChatBayeuxService } from '../../services/chat-bayeux.service';
import { ChatMenuService } from '../../services/chat-menu.service';
import { ChatOpeningService } from '../../services/chat-opening.service';
import { ChatPartiesService } from '../../services/chat-parties.service';
import { ChatReportService } from '../../services/chat-report.service';
import { ChatTraceService } from '../../services/chat-trace.service';
import { ChatConversationComponent } from '../chat-conversation/chat-conversation.component';
import { ChatPhonesComponent } from '../chat-phones/chat-phones.component';
import { RkRateChatComponent } from '../rate-chat/rk-rate-chat.component';

/**
 * 'closed' stands for the tech screen and 'blocked' for a number that the check has refused.
 */
type View = 'loading' | 'numbers' | 'failed' | 'closed' | 'blocked' | 'conversation' | 'survey';

/** The window of the support chat. The conversation itself goes on without it. */
@Component({
  selector: 'app-chat',
  imports: [
    AssistantSheetComponent,
    ChatConversationComponent,
    ChatPhonesComponent,
    ContentTechErrorComponent,
    RkConfirmationCardComponent,
    RkIconComponent,
    RkMotionDirective,
    RkRateChatComponent,
    SkeletonComponent,
    TranslatePipe,
  ],
  templateUrl: './chat.component.html',
  styleUrl: './chat.component.scss',
})
export class ChatComponent implements OnDestroy {
  private readonly api = inject(ChatApiService);
  private readonly chat = inject(ChatBayeuxService);
  private readonly menu = inject(ChatMenuService);
  private readonly modules = inject(ModuleInjectorService);
  private readonly opening = inject(ChatOpeningService);
  private readonly relatedParty = inject(RelatedPartyService);
  private readonly report = inject(ChatReportService);
  private readonly session = inject(SessionService);
  private readonly store = inject(ChatStoreService);

  private readonly sheet = viewChild.required<unknown, ElementRef<HTMLElement>>(AssistantSheetComponent, {
    read: ElementRef,
  });
  private readonly account = rxResource({ stream: () => this.relatedParty.getParentData() });
  /** The account's numbers. If they cannot be loaded, the number in use can still be asked about. */
  protected readonly phones = computed<readonly RelatedPartyEntry[] | null>(() => {
    // `null` means that the numbers are still loading. The view then stays at 'loading' and does
    // not show an empty list.
    if (this.account.isLoading()) return null;
    const known = this.account.value()?.relatedParty ?? [];
    const phones = known.length ? known : [{ id: this.session.getSession() ?? '' }];
    // Keeps an entry only if it is the first that matches its number: of A, B, A the third finds
    // index 0 instead of 2 and is dropped. The order stays as it was, which matters to `choose`.
    return phones.filter(({ id }, index) => phones.findIndex((other) => sameNumber(other.id, id)) === index);
  });
  private readonly selection = signal<RelatedPartyEntry | null>(null);
  /**
   * An explicit choice comes first. A single number counts as chosen, so the list is shown only if
   * there is something to choose.
   */
  private readonly selected = computed(() => {
    const phones = this.phones();
    return this.selection() ?? (phones?.length === 1 ? phones[0] : null);
  });
  /**
   * Runs for each newly selected number. The params are `undefined` while none is selected, and
   * also once the chat is on, so that it is not checked and begun a second time.
   */
  protected readonly gates = rxResource({
    params: () => (this.isTalking() ? undefined : (this.selected() ?? undefined)),
    stream: ({ params: phone }) =>
      this.api.getTechScreenAndHooligan(phone.id).pipe(
        tap(({ isTechScreen, isHooligan }) => {
          // The chat starts as a side effect of the answer. This is why `view` has no case for a
          // passed check: `isTalking` already leads to the conversation.
          if (!isTechScreen && !isHooligan) this.begin(phone);
        }),
      ),
  });
  /** True from the start if the window opens on a chat that is still running. */
  private readonly isTalking = signal(inject(ChatPartiesService).phone() !== null);
  /**
   * Nothing here sets it back, so the survey is the last view of this window.
   */
  private readonly isRating = signal(false);

  /**
   * The order of the checks matters. The survey comes before the conversation because `isTalking`
   * can still be true while rating. A tech screen comes before a block, so if the answer has both,
   * the view is 'closed'.
   */
  protected readonly view = computed<View>(() => {
    if (this.isRating()) return 'survey';
    if (this.isTalking()) return 'conversation';
    if (this.phones() && !this.selected()) return 'numbers';
    if (this.gates.error()) return 'failed';
    const gates = this.gates.value();
    if (!gates) return 'loading';
    return gates.isTechScreen ? 'closed' : 'blocked';
  });
  /**
   * Once the chat is past 'starting' there is no way back to the numbers, only the ways out in
   * `leave`.
   */
  protected readonly canGoBack = computed(
    () => !this.isRating() && ['idle', 'starting'].includes(this.chat.phase()),
  );
  /** The list of numbers comes in from the left, where it went out. */
  protected readonly isReturning = signal(false);
  protected readonly events = SupportEvent;
  protected readonly motion = KitAnimations.windowTranslate;
  protected readonly chevronIcon = ChevronRightIcon.name;
  protected readonly profile = MwProfile.TECH_SCREEN;
  protected readonly techScreen = inject(CatalogConstants).chatTechScreen;
  protected readonly blocked = inject(CatalogConstants).chatFraudster;

  constructor() {
    // Injected only so that the service exists while the chat is in use. Its value is not needed.
    inject(ChatTraceService);
    inject(IconRegistry).registerIcon([ChevronRightIcon]);
    // Takes back the mark that `ngOnDestroy` leaves when the window goes away from a running chat.
    this.store.set('isChatHidden', false);
    // Only a failed check is repeated. If there is no error, a returning network changes nothing
    // here.
    onNetworkReturn(() => this.gates.error() && this.gates.reload());
    // each new view takes the focus, as the button that led to it is gone
    afterRenderEffect(() => {
      // Read only to make the effect run again with each new view.
      this.view();
      this.sheet().nativeElement.focus({ preventScroll: true });
    });
    // The link leads to where the subscriber already is, so its data is cleared. The `null` set
    // here does not pass the filter, so this cannot go round in a circle.
    const shared = inject(SharedService);
    // a link to the chat was followed while it is open
    shared
      .getRedirectUrlData()
      .pipe(
        filter((data) => data?.name === DeepLinkPath.CHAT),
        takeUntilDestroyed(),
      )
      .subscribe(() => shared.setRedirectUrlData(null));
  }

  /** A running chat goes on without its window, and can be opened by the agent's picture. */
  ngOnDestroy(): void {
    // Asked before `reset`, so that both marks in the store describe the chat as the window leaves
    // it.
    const isGoingOn = this.chat.isRunning();
    this.store.set('isChatHidden', isGoingOn);
    this.store.set('isChatInit', isGoingOn);
    this.chat.reset();
  }

  protected choose(phone: RelatedPartyEntry): void {
    // Compared by identity, which works because the list of numbers emits the very entry it was
    // given. The first entry is reported as the parent's number, the others as a child's.
    const isOwner = phone === this.phones()?.[0];
    this.report.log(isOwner ? SupportEvent.CHAT_CHOOSE_PARENT_PHONE : SupportEvent.CHAT_CHOOSE_CHILD_PHONE);
    this.selection.set(phone);
  }

  /** Goes back to the numbers, or to the assistant. This ends a chat that is only being started. */
  protected goBack(): void {
    // The window may stay open and start a chat about another number, so nothing of this one is
    // kept.
    this.chat.disconnect();
    this.chat.reset();
    this.store.set('isChatInit', false);
    // With several numbers the window returns to their list. For this both `isTalking` and
    // `selection` must be cleared, as `view` would otherwise stop at the conversation or check the
    // same number again. With one number there is no list, and the module is removed instead.
    if (this.selected() && (this.phones()?.length ?? 0) > 1) {
      this.isReturning.set(true);
      this.isTalking.set(false);
      this.selection.set(null);
      return;
    }
    this.report.log(SupportEvent.CHAT_CHOSE_PHONE_BACK_BUTTON);
    this.modules.handleChatModuleDestruction();
  }

  /**
   * While a chat is running, 'key' hides the window at once and the other exits ask what to do.
   * Otherwise 'key' goes one step back if `canGoBack` allows it, and in the remaining cases the
   * window closes.
   */
  protected leave(exit: SheetExit): void {
    if (exit === 'cross') this.report.log(SupportEvent.CHAT_CHOSE_PHONE_CLOSE_BUTTON);
    if (this.chat.isRunning()) {
      if (exit === 'key') this.hide();
      else this.askHow();
    } else if (exit === 'key' && this.canGoBack()) this.goBack();
    else this.close();
  }

  protected rate(event: SupportEvent): void {
    this.report.log(event);
    // The chat is over for the rest of the app, though its window stays for the survey.
    this.store.set('isChatInit', false);
    this.isRating.set(true);
  }

  protected closeAfter(event: SupportEvent): void {
    // Logged before `close` sends the report, so that the last event comes first in order.
    this.report.log(event);
    this.close();
  }

  private begin(phone: RelatedPartyEntry): void {
    // Opened before `isTalking` is set, so that the conversation is shown for a chat that is
    // already being opened.
    this.opening.open(phone);
    this.isTalking.set(true);
  }

  private askHow(): void {
    this.menu.ask().subscribe((choice) => {
      if (choice === ModalRole.HIDE) return this.hide();
      // Any other answer, such as leaving the menu without a choice, changes nothing and the chat
      // goes on. Only closing and rating get past this line and end the connection.
      if (choice !== ModalRole.CLOSE && choice !== ModalRole.RATE) return;
      this.chat.disconnect();
      if (choice === ModalRole.RATE) this.rate(SupportEvent.CHAT_RATE_CLOSE);
      else this.closeAfter(SupportEvent.CHAT_CLOSE);
    });
  }

  /**
   * Unlike `close`, this sends no report, as the chat is meant to go on without its window.
   */
  private hide(): void {
    this.modules.handleAllModuleRefsDestruction();
  }

  private close(): void {
    this.report.send();
    this.modules.handleAllModuleRefsDestruction();
  }
}
