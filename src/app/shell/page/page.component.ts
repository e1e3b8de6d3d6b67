import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  ElementRef,
  afterRenderEffect,
  booleanAttribute,
  computed,
  inject,
  input,
  model,
  output,
  viewChild,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { RefresherCustomEvent, ScrollCustomEvent } from '@ionic/core/components';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { TranslatePipe } from '@ngx-translate/core';
import { arrowDownOutline } from 'ionicons/icons';
import { filter } from 'rxjs';
import { SharedService } from '../../core/bus/shared.service';
import { whileOnView } from '../../core/common/on-view';
import { ToolbarType } from '../../core/tables/appearance';
import { KeyboardService } from '../../device/keyboard.service';
import { SpecialBackgroundType } from '../../kit/page-background/special-background-type';
import { RkSpinnerComponent } from '../../kit/spinner/rk-spinner.component';
import { MessengerTopComponent } from '../messenger-top/messenger-top.component';
import { ToolbarComponent } from '../toolbar/toolbar.component';
import { PageBalanceComponent } from './page-balance.component';

const TO_TOP_DURATION = 200;
const TO_FIELD_DURATION = 200;
/** Pixels kept free between a field and the keyboard, for the field's message and the floating button. */
const ROOM_UNDER_FIELD = 120;

/**
 * The frame that a screen is drawn in: its scroll area with all around it.
 * `<app-page [hasToolbar]="false" specialBackground="solid"><div page>…</div></app-page>`
 */
@Component({
  selector: 'app-page',
  imports: [
    IonContent,
    IonRefresher,
    IonRefresherContent,
    MessengerTopComponent,
    NgTemplateOutlet,
    PageBalanceComponent,
    RkSpinnerComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './page.component.html',
  styleUrl: './page.component.scss',
})
export class PageComponent {
  /** Shows the toolbar at the top of the content, and the message strip above it. */
  readonly hasToolbar = input(true, { transform: booleanAttribute });
  readonly isLogo = input(true, { transform: booleanAttribute });
  readonly isBackBtn = input(false, { transform: booleanAttribute });
  readonly isLogoWithClose = input(false, { transform: booleanAttribute });
  readonly toolbarColorTheme = input<ToolbarType>(ToolbarType.DEFAULT);
  readonly opacityLogo = input(0);
  /** Shows the money of the active number above the content. */
  readonly hasBalanceHeader = input(false, { transform: booleanAttribute });
  readonly specialBackground = input<SpecialBackgroundType | `${SpecialBackgroundType}`>();
  /** The name of the page for screen readers if it has no heading: a translation key or the text itself. */
  readonly label = input('');
  /** Off for a frame around other pages, as each of those scrolls by itself. */
  readonly isScrollable = input(true, { transform: booleanAttribute });
  /** Reports where the page is scrolled to. */
  readonly isScrollEvents = input(false, { transform: booleanAttribute });
  /** The page can be pulled down to load it again. */
  readonly hasRefresh = input(false, { transform: booleanAttribute });
  /** True once the page is pulled down. After loading, the screen sets it to false and ends the event. */
  readonly isRefreshStarted = model(false);
  /** The page is dark in either theme, as the diagnostics paint it. */
  readonly isIssueBackground = input(false, { transform: booleanAttribute });

  readonly refresh = output<RefresherCustomEvent>();
  readonly closeTrigger = output();
  readonly triggerScroll = output<ScrollCustomEvent>();

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly keyboard = inject(KeyboardService);
  private readonly shared = inject(SharedService);
  private readonly area = viewChild(IonContent);
  private scrollTop = 0;

  protected readonly arrow = arrowDownOutline;
  protected readonly keyboardHeight = toSignal(this.keyboard.keyboardHeight$, { requireSync: true });
  protected readonly toolbarType = computed(() => {
    if (this.isLogoWithClose()) return ToolbarType.LOGO_WITH_CLOSE;
    return this.isBackBtn() ? ToolbarType.ACTIONS : ToolbarType.LOGO;
  });

  constructor() {
    this.shared
      .getScrollToPoint()
      .pipe(whileOnView())
      .subscribe(({ x, y, duration }) => void this.area()?.scrollToPoint(x, y, duration));
    this.shared
      .getHandleScrolling()
      .pipe(whileOnView())
      .subscribe(() => this.scrollToTop(TO_TOP_DURATION));
    // tells the toolbar how far the page that now shows is scrolled
    inject(Router)
      .events.pipe(
        filter((event) => event instanceof NavigationEnd && this.isScrollable()),
        whileOnView(),
      )
      .subscribe(() => this.shared.setScrollPosition(this.scrollTop));
    afterRenderEffect(() => this.keyboardHeight() && this.uncoverField());
  }

  /** For the screen itself. Unlike the signals above, it also works while the page is being left. */
  scrollToTop(duration = 0): void {
    void this.area()?.scrollToTop(duration);
  }

  protected startRefresh(event: RefresherCustomEvent): void {
    this.isRefreshStarted.set(true);
    this.refresh.emit(event);
  }

  protected handleScrollPosition(event: ScrollCustomEvent): void {
    this.triggerScroll.emit(event);
    this.scrollTop = event.detail.scrollTop;
    this.shared.setScrollPosition(this.scrollTop);
  }

  /** A field that is typed into must not lie under the keyboard. */
  private uncoverField(): void {
    const field = document.activeElement;
    if (!field || !this.host.contains(field)) return;
    const covered = field.getBoundingClientRect().bottom + ROOM_UNDER_FIELD - this.keyboard.top;
    if (covered > 0) void this.area()?.scrollByPoint(0, covered, TO_FIELD_DURATION);
  }
}
