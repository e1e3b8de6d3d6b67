import {
  Component,
  DestroyRef,
  ElementRef,
  ViewContainerRef,
  WritableSignal,
  afterNextRender,
  afterRenderEffect,
  computed,
  effect,
  inject,
  input,
  model,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { Observable, Subscription, filter, finalize, take, timer } from 'rxjs';
import { RelatedPartyEntry } from '../../../core/account/related-party';
import { ChatStoreService } from '../../../core/bus/chat-store.service';
import { SharedService } from '../../../core/bus/shared.service';
import { ModuleInjectorService } from '../../../core/common/module-injector.service';
import { AutotestId } from '../../../core/tables/autotest-id';
import { ChatStorageKey } from '../../../core/tables/chat';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { AddNumberEvent } from '../../../device/analytics/tables/auth-event';
import { KeyboardService } from '../../../device/keyboard.service';
import { DeepLinkPath } from '../../../device/links/tables/deep-link-path';
import { PushActionCode } from '../../../device/notifications/tables/push-action-code';
import { ServicesIcon } from '../../../kit/icons/app-icons';
import { UserIcon } from '../../../kit/icons/first-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { PlansIcon } from '../../../kit/icons/kit-icons';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { RkSheetHeaderComponent } from '../../../kit/sheet-header/rk-sheet-header.component';
import { PanelActionsService } from '../../../profile/services/panel-actions.service';
import { MultiAccountMenuService } from '../../services/multi-account-menu.service';
import { APP_MENU_ITEMS } from '../../tables/app-menu';
import { AssistantButtonComponent } from '../assistant-button/assistant-button.component';
import { MenuComponent, MenuView } from '../menu/menu.component';
import { ProductAccountsComponent } from '../product-accounts/product-accounts.component';
import { PanelAnimations } from './panel-animations';
import { PanelBandComponent } from './panel-band.component';
import { NUMBERS_TAB, ProfileIcon, TAB_BAR_ITEMS, TabBarItem, TabItemType } from './tab-bar-item';

/** Pixels of the closed panel that are seen, above the safe area. */
const CLOSED_HEIGHT = 72;
/** Milliseconds that an open feature has to slide away, before the numbers open. */
const REOPENING_DELAY = 1000;
const MAXIMUM_NUMBERS = 20;
/** Two empty rows, until the list of numbers is there. */
const PLACEHOLDERS: readonly RelatedPartyEntry[] = [{ id: '' }, { id: '' }];

/** Some owners see a menu before their numbers. While that is not known, the view is "uncertain". */
type NumbersView = 'uncertain' | 'menu' | 'list-of-menu' | 'list';

/** The bar at the bottom of the home page, with the menus that rise from it and the features that open within it. */
@Component({
  selector: 'app-navigation-panel',
  imports: [
    AssistantButtonComponent,
    MenuComponent,
    PanelBandComponent,
    RkSheetHeaderComponent,
    ProductAccountsComponent,
    RkIconComponent,
    RkMotionDirective,
    TranslatePipe,
  ],
  templateUrl: './navigation-panel.component.html',
  styleUrl: './navigation-panel.component.scss',
  host: { '(keydown.escape)': 'onCloseByBackdrop()' },
})
export class NavigationPanelComponent {
  /** The numbers of the account; null when they cannot be known. */
  readonly phones = input<readonly RelatedPartyEntry[] | null>(PLACEHOLDERS);
  /** What a push notification asks for. The panel sets it to null as soon as it has seen it. */
  readonly currentPushType = model<PushActionCode | null>(null);

  readonly logoutTrigger = output();
  /** Whoever ends the sessions tells the outcome by `SharedService.otherSessionsEnded$`. */
  readonly endSessionTrigger = output();
  /** The number to switch to. */
  readonly changeSessionTrigger = output<RelatedPartyEntry>();

  private readonly actions = inject(PanelActionsService);
  private readonly analytics = inject(AnalyticsService);
  private readonly chat = inject(ChatStoreService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly modules = inject(ModuleInjectorService);
  private readonly shared = inject(SharedService);

  protected readonly appMenu = APP_MENU_ITEMS;
  protected readonly multiAccountMenu = inject(MultiAccountMenuService);
  protected readonly tabs = TAB_BAR_ITEMS;
  protected readonly numbersTab = NUMBERS_TAB;
  protected readonly types = TabItemType;
  protected readonly motion = PanelAnimations;
  protected readonly itemId = AutotestId.NAVIGATION_PANEL_ITEM;
  protected readonly closeId = AutotestId.SELECT_NUMBER_CLOSE;

  /** The tab whose menu is open. */
  protected readonly selectedTab = signal<TabBarItem | null>(null);
  protected readonly menuView = signal<MenuView>('list');
  protected readonly numbersView = signal<NumbersView>('list');
  protected readonly shownPhones = computed(() =>
    this.numbersView() === 'uncertain' ? PLACEHOLDERS : this.phones(),
  );
  /** A number is being added. */
  private readonly isAdding = signal(false);
  /** A feature covers nearly the whole screen. */
  protected readonly isAnimatedFull = signal(false);

  protected readonly isOpen = computed(() => this.selectedTab() !== null || this.isAdding());
  /** The panel covers the page, which cannot be used meanwhile. */
  readonly isCovering = computed(() => this.isOpen() || this.isAnimatedFull());
  /** A question or a step of a flow: as high as it needs to be, without the tabs. */
  protected readonly isNestedMenu = computed(() => this.isAdding() || this.menuView() !== 'list');
  protected readonly isTabRowShown = computed(() => !this.isAnimatedFull() && !this.isNestedMenu());
  protected readonly isShowButtonBack = computed(
    () => this.menuView() === 'question' || this.numbersView() === 'list-of-menu',
  );
  protected readonly subtitle = computed(() =>
    this.numbersView() === 'menu' ? 'tabs.menu.profile-subtitle' : (this.selectedTab()?.subtitle ?? ''),
  );

  private readonly contentHeight = signal(0);
  private readonly keyboardHeight = toSignal(inject(KeyboardService).keyboardHeight$, { requireSync: true });
  protected readonly panelHeight = computed(() => {
    if (!this.isOpen()) return CLOSED_HEIGHT;
    const height = this.contentHeight() + (this.isNestedMenu() ? this.keyboardHeight() : 0);
    return Math.max(height, CLOSED_HEIGHT);
  });

  private readonly content = viewChild.required<ElementRef<HTMLElement>>('content');
  private readonly container = viewChild.required('container', { read: ViewContainerRef });
  private isLoading = false;
  private loading = Subscription.EMPTY;
  /** The page after a rating covers the screen, or is about to. */
  private isRating = false;

  constructor() {
    inject(IconRegistry).registerIcon([PlansIcon, ProfileIcon, ServicesIcon, UserIcon]);
    afterNextRender(() => this.followContentHeight());
    // features that stay registered would leave an empty sheet open on the next home page
    this.destroyRef.onDestroy(() => this.modules.handleAllModuleRefsDestruction());
    this.moveFocus();
    effect(() => {
      const type = this.currentPushType();
      if (type) untracked(() => this.handlePush(type));
    });
    this.modules.createdRefs$.pipe(takeUntilDestroyed()).subscribe((features) => {
      if (!features.length) this.handleCloseNubo();
    });
    this.modules.openNavPanel$.pipe(takeUntilDestroyed()).subscribe((key) => {
      const tab = this.tabs.find((item) => item.key === key);
      if (tab) this.openMenu(tab);
    });
    this.modules.injectionDrawer$.pipe(takeUntilDestroyed()).subscribe((answer) => {
      this.close();
      this.open(this.isAnimatedFull, () =>
        this.modules.handleRateAppComponentInjection(this.container(), answer),
      );
      this.isRating = true;
    });
    this.shared.nuboRedirection$.pipe(takeUntilDestroyed()).subscribe(() => this.onOpenNubo());
  }

  /** For the phone's back key: closes an open menu. False when nothing is open. */
  closeOnBack(): boolean {
    const isCovering = this.isCovering();
    this.onCloseByBackdrop();
    return isCovering;
  }

  protected onToggleMenu(tab: TabBarItem): void {
    this.analytics.logEvent(tab.event);
    if (tab.type === TabItemType.MODAL) return this.openMenu(tab);
    this.close();
    if (tab.type === TabItemType.MIDDLE) this.onOpenNubo();
    else this.actions.openProducts(tab.key);
  }

  protected onBack(): void {
    if (this.menuView() === 'question') this.menuView.set('list');
    else this.numbersView.set('menu');
  }

  /** A feature that covers the screen is closed with its own buttons, never by a tap beside it. */
  protected onCloseByBackdrop(): void {
    if (!this.isAnimatedFull()) this.close();
  }

  protected close(): void {
    this.selectedTab.set(null);
    this.menuView.set('list');
    this.numbersView.set('list');
    if (this.isAdding()) this.modules.handleAllModuleRefsDestruction();
  }

  protected onOpenNubo(): void {
    this.close();
    // a notification can lead to the chat during a rating, which is over then
    if (this.isRating) {
      this.loading.unsubscribe();
      this.modules.handleAllModuleRefsDestruction();
    }
    if (this.isAnimatedFull()) return;
    this.open(this.isAnimatedFull, () =>
      // a hidden chat comes back before the assistant does
      this.chat.get(ChatStorageKey.isChatHidden)
        ? this.modules.handleChatModuleInjection(this.container())
        : this.modules.handleNuboDashboardModuleInjection(this.container()),
    );
  }

  protected handleSessionChanging(entry: RelatedPartyEntry): void {
    this.close();
    this.changeSessionTrigger.emit(entry);
    this.actions.logSwitch(entry);
  }

  protected handleEditProfile(entry: RelatedPartyEntry): void {
    this.close();
    this.actions.openDetails(entry, this.phones() ?? []);
  }

  protected onAddAccount(): void {
    if ((this.phones() ?? []).length >= MAXIMUM_NUMBERS) {
      this.close();
      return this.actions.explainLimit();
    }
    this.open(this.isAdding, () => {
      this.analytics.logEvent(AddNumberEvent.ADD_ACCOUNT);
      return this.modules.handleAddAccountModuleInjection(this.container(), 'home');
    });
  }

  protected handleLogout(): void {
    this.close();
    this.logoutTrigger.emit();
  }

  private openMenu(tab: TabBarItem): void {
    if (this.selectedTab() === tab) return;
    this.isAdding.set(false);
    this.menuView.set('list');
    this.numbersView.set('list');
    this.selectedTab.set(tab);
    if (tab === NUMBERS_TAB) this.showNumbers();
  }

  private showNumbers(): void {
    this.numbersView.set('uncertain');
    this.multiAccountMenu
      .whenKnown()
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(() => {
        // the menu was closed meanwhile
        if (this.numbersView() !== 'uncertain') return;
        this.numbersView.set(this.multiAccountMenu.isAvailable ? 'menu' : 'list');
      });
  }

  /** Shows a feature as soon as it is there, unless it was given up meanwhile. */
  private open(isShown: WritableSignal<boolean>, mount: () => Observable<void>): void {
    // the second tap on a button
    if (this.isLoading) return;
    this.isLoading = true;
    const tab = this.selectedTab();
    this.loading = mount()
      .pipe(
        finalize(() => (this.isLoading = false)),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe({
        next: () => {
          const isWanted = tab === this.selectedTab() && this.modules.createdRefs.length > 0;
          if (!isWanted) return this.modules.handleAllModuleRefsDestruction();
          this.selectedTab.set(null);
          this.menuView.set('list');
          isShown.set(true);
        },
        error: () => {
          this.forgetChatLink();
          this.actions.explainFailure();
        },
      });
  }

  /** A chat that could not be opened must not open by itself with the next look at the assistant. */
  private forgetChatLink(): void {
    this.shared
      .getRedirectUrlData()
      .pipe(
        take(1),
        filter((data) => data?.name === DeepLinkPath.CHAT),
      )
      .subscribe(() => this.shared.setRedirectUrlData(null));
  }

  /** All features of the panel are closed. */
  private handleCloseNubo(): void {
    this.isRating = false;
    this.isAnimatedFull.set(false);
    this.isAdding.set(false);
  }

  private handlePush(type: PushActionCode): void {
    this.currentPushType.set(null);
    if (type === PushActionCode.ADD_ACCOUNT) {
      // the assistant may be open
      this.modules.handleAllModuleRefsDestruction();
      this.onAddAccount();
    }
    if (type === PushActionCode.CHAT) this.shared.setRedirectUrlData({ name: DeepLinkPath.CHAT, value: '' });
    if (type === PushActionCode.CHAT || type === PushActionCode.NUBO) this.onOpenNubo();
    if (type === PushActionCode.MULTI_ACCOUNT) {
      this.modules.handleAllModuleRefsDestruction();
      timer(REOPENING_DELAY)
        .pipe(takeUntilDestroyed(this.destroyRef))
        .subscribe(() => this.openMenu(NUMBERS_TAB));
    }
  }

  /** Moves the focus into what opens, for keyboards and screen readers, and at the end back to the tab. */
  private moveFocus(): void {
    const view = computed(() => {
      const parts = [this.selectedTab()?.key, this.menuView(), this.numbersView()];
      return this.isOpen() ? parts.join() : null;
    });
    let opener: HTMLElement | null = null;
    afterRenderEffect(() => {
      if (view() === null) return opener?.focus({ preventScroll: true });
      const content = this.content().nativeElement;
      const focused = document.activeElement;
      if (focused instanceof HTMLElement && !content.contains(focused)) opener = focused;
      content.focus({ preventScroll: true });
    });
  }

  private followContentHeight(): void {
    const observer = new ResizeObserver(([{ contentRect }]) => this.contentHeight.set(contentRect.height));
    observer.observe(this.content().nativeElement);
    this.destroyRef.onDestroy(() => observer.disconnect());
  }
}
