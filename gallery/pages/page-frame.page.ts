import { Component, inject, signal } from '@angular/core';
import { RefresherCustomEvent } from '@ionic/angular';
import { SplashElement, SplashService } from '../../src/app/core/account/splash.service';
import { MessengerService } from '../../src/app/core/bus/messenger.service';
import { ResultState } from '../../src/app/core/tables/process';
import { ToolbarType } from '../../src/app/core/tables/appearance';
import { FloatButtonComponent } from '../../src/app/shell/float-button/float-button.component';
import { PageComponent } from '../../src/app/shell/page/page.component';
import { ToolbarComponent } from '../../src/app/shell/toolbar/toolbar.component';

const REFRESH_DURATION = 2000;

/** A whole screen as the app draws it. */
@Component({
  selector: 'gallery-page-frame',
  imports: [FloatButtonComponent, PageComponent, ToolbarComponent],
  template: `
    <app-toolbar title="Мої номери" isBackShow [toolbarType]="types.ACTIONS" />
    <app-page
      hasRefresh
      isScrollEvents
      specialBackground="solid"
      [hasToolbar]="false"
      [(isRefreshStarted)]="isRefreshing"
      (refresh)="load($event)"
    >
      <div page class="text">
        @for (line of lines; track line) {
          <p>Рядок {{ line }}</p>
        }
        <app-float-button title="Показати повідомлення" (submitForm)="notify()" />
      </div>
    </app-page>
  `,
  styles: `
    :host {
      position: fixed !important;
      inset: 0;
      z-index: 1;
    }
    .text {
      display: flex;
      flex: 1;
      flex-direction: column;
    }
    p {
      padding: var(--space-16);
    }
  `,
  host: { class: 'ion-page' },
})
export class PageFramePage {
  private readonly messenger = inject(MessengerService);

  protected readonly types = ToolbarType;
  protected readonly isRefreshing = signal(false);
  protected readonly lines = Array.from({ length: 20 }, (_, index) => index + 1);

  constructor() {
    inject(SplashService).setAnimationPhase({ phase: 'start', element: SplashElement.LOGO_FOR_TRANSLATE });
  }

  protected load({ target }: RefresherCustomEvent): void {
    setTimeout(() => {
      void target.complete();
      this.isRefreshing.set(false);
    }, REFRESH_DURATION);
  }

  protected notify(): void {
    this.messenger.setMessageView('connected', 'network_success', ResultState.SUCCESS);
  }
}
