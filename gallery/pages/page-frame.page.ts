import { Component, inject, signal } from '@angular/core';
import { RefresherCustomEvent } from '@ionic/angular';
import { map, of, timer } from 'rxjs';
import { CountersService } from '../../src/app/core/account/counters.service';
import { SplashElement, SplashService } from '../../src/app/core/account/splash.service';
import { MessengerService } from '../../src/app/core/bus/messenger.service';
import { SharedService } from '../../src/app/core/bus/shared.service';
import { SessionService } from '../../src/app/core/session/session.service';
import { ToolbarType } from '../../src/app/core/tables/appearance';
import { MwProfile } from '../../src/app/core/tables/mw-profile';
import { ResultState } from '../../src/app/core/tables/process';
import { KeyboardService } from '../../src/app/device/keyboard.service';
import { RkButtonComponent } from '../../src/app/kit/button/rk-button.component';
import { RkCardComponent } from '../../src/app/kit/card/rk-card.component';
import { RkOutlinedInputComponent } from '../../src/app/kit/outlined-input/rk-outlined-input.component';
import { RkProgressBarComponent } from '../../src/app/kit/progress-bar/rk-progress-bar.component';
import { RkTabItemComponent } from '../../src/app/kit/tabs/rk-tab-item.component';
import { RkTabsComponent } from '../../src/app/kit/tabs/rk-tabs.component';
import { ContentTechErrorComponent } from '../../src/app/shell/content-tech-error/content-tech-error.component';
import { FloatButtonComponent } from '../../src/app/shell/float-button/float-button.component';
import { AnimationOnScrollDirective } from '../../src/app/shell/motion/animation-on-scroll.directive';
import { PageComponent } from '../../src/app/shell/page/page.component';
import { SkeletonComponent } from '../../src/app/shell/skeleton/skeleton.component';
import { ToolbarComponent } from '../../src/app/shell/toolbar/toolbar.component';

const LOADING = 1500;
const MONEY = 1184.5;
const allowances = { mainBalance: { remainingValue: { amount: MONEY, units: 'UAH' } } };

/** A whole screen as the app draws it: pull it down, scroll it, and let things happen to it. */
@Component({
  selector: 'gallery-page-frame',
  imports: [
    AnimationOnScrollDirective,
    RkProgressBarComponent,
    ContentTechErrorComponent,
    FloatButtonComponent,
    PageComponent,
    RkButtonComponent,
    RkCardComponent,
    RkOutlinedInputComponent,
    RkTabItemComponent,
    RkTabsComponent,
    SkeletonComponent,
    ToolbarComponent,
  ],
  template: `
    <app-toolbar title="Мій номер" isBackShow [toolbarType]="actions" />
    <app-page
      hasBalanceHeader
      hasRefresh
      isScrollEvents
      specialBackground="solid"
      [hasToolbar]="false"
      [(isRefreshStarted)]="isRefreshing"
      (refresh)="refresh($event)"
    >
      <rk-tabs page>
        <rk-tab-item title="Витрати">
          <div class="content">
            <rk-card>
              @if (isFailed()) {
                <app-content-tech-error [requestName]="profile" [(techError)]="isFailed" />
              } @else if (isLoading()) {
                <app-skeleton withHeader [headerSize]="60" [lines]="[100, 80, 40]" />
              } @else {
                <p>Залишилось 12.4 ГБ з 20 ГБ</p>
                <rk-progress-bar appAnimationOnScroll [percentage]="62" />
              }
            </rk-card>
            <rk-button rk-tertiary (triggerClick)="load()">Завантажити з помилкою</rk-button>
            <rk-button rk-tertiary (triggerClick)="topUp()">Прийшло 250 грн</rk-button>
            <rk-button rk-tertiary (triggerClick)="disconnect()">Зв’язок зник</rk-button>
            <rk-button rk-tertiary (triggerClick)="connect()">Зв’язок є</rk-button>
            <rk-outlined-input label="Коментар" (focusin)="showKeyboard(280)" (focusout)="showKeyboard(0)" />
            @for (day of days; track day) {
              <p>{{ day }} березня</p>
            }
          </div>
          <app-float-button title="Надіслати на пошту" />
        </rk-tab-item>
        <rk-tab-item title="Поповнення">
          <div class="content">Поповнень ще не було</div>
        </rk-tab-item>
      </rk-tabs>
    </app-page>
  `,
  styles: `
    :host {
      position: fixed !important;
      inset: 0;
      z-index: 1;
    }
    rk-tabs {
      --tabs-position: sticky;
      flex: 1;
    }
    .content {
      display: grid;
      gap: var(--space-16);
      padding: var(--space-16);
    }
    rk-card {
      display: grid;
      align-items: center;
      height: 140px;
      padding: var(--space-16);
    }
  `,
  host: { class: 'ion-page' },
  providers: [
    {
      provide: CountersService,
      useValue: {
        balance$: of(MONEY),
        getAllowances: () => timer(LOADING).pipe(map(() => allowances)),
      },
    },
  ],
})
export class PageFramePage {
  private readonly keyboard = inject(KeyboardService);
  private readonly messenger = inject(MessengerService);
  private readonly shared = inject(SharedService);

  protected readonly actions = ToolbarType.ACTIONS;
  protected readonly profile = MwProfile.COUNTERS_DPI;
  protected readonly isRefreshing = signal(false);
  protected readonly isLoading = signal(false);
  protected readonly isFailed = signal(false);
  protected readonly days = Array.from({ length: 20 }, (_, index) => index + 1);

  constructor() {
    inject(SplashService).setAnimationPhase({ phase: 'start', element: SplashElement.LOGO_FOR_TRANSLATE });
    inject(SessionService).selectedAccount$.next({ id: '671112233', text: 'Олена' });
  }

  protected refresh({ target }: RefresherCustomEvent): void {
    setTimeout(() => {
      void target.complete();
      this.isRefreshing.set(false);
    }, LOADING);
  }

  protected load(): void {
    this.isFailed.set(false);
    this.isLoading.set(true);
    setTimeout(() => {
      this.isLoading.set(false);
      this.isFailed.set(true);
    }, LOADING);
  }

  /** Pretends that a keyboard is open, as a desktop browser has none on the screen. */
  protected showKeyboard(height: number): void {
    this.keyboard.keyboardHeight$.next(height);
  }

  protected topUp(): void {
    this.shared.setTopUpValue(250);
  }

  protected connect(): void {
    this.messenger.setMessageView('connected', 'network_success', ResultState.SUCCESS);
  }

  protected disconnect(): void {
    this.messenger.setMessageView('disconnected', 'network_issue', ResultState.ERROR);
  }
}
