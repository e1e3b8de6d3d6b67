import { Component, inject } from '@angular/core';
import { SplashElement, SplashService } from '../../src/app/core/account/splash.service';
import { ToolbarType } from '../../src/app/core/tables/appearance';
import { ToolbarComponent } from '../../src/app/shell/toolbar/toolbar.component';

@Component({
  selector: 'gallery-toolbars',
  imports: [ToolbarComponent],
  template: `
    <app-toolbar><span right>Вітаємо, Олено!</span></app-toolbar>
    <app-toolbar title="Мої номери" isBackShow [toolbarType]="types.ACTIONS" />
    <app-toolbar
      title="Реєстрація номера в додатку Дія"
      isBackShow
      isBorderShown
      [isBorder]="false"
      [isCloseShow]="false"
      [toolbarType]="types.ACTIONS"
    />
    <app-toolbar title="Перенесення номера до Tarnello з іншої мережі" [toolbarType]="types.ACTIONS" />
    <app-toolbar title="Перевірка номера" [toolbarType]="types.LOGO_WITH_CLOSE" />
    <div class="dark">
      <app-toolbar
        title="Перевірка номера"
        transparent
        [colorTheme]="types.WHITE"
        [toolbarType]="types.LOGO_WITH_CLOSE"
      />
      <app-toolbar
        title="Бонуси"
        isBackShow
        transparent
        [colorTheme]="types.WHITE"
        [toolbarType]="types.ACTIONS"
      />
    </div>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-16);
      margin: 0 calc(-1 * var(--space-16));
    }
    .dark {
      background: var(--color-graphite);
    }
  `,
})
export class ToolbarsPage {
  protected readonly types = ToolbarType;

  constructor() {
    inject(SplashService).setAnimationPhase({ phase: 'start', element: SplashElement.LOGO_FOR_TRANSLATE });
  }
}
