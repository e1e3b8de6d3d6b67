import { Component, inject, signal } from '@angular/core';
import { RkButtonComponent } from '../../src/app/kit/button/rk-button.component';
import { IconRegistry } from '../../src/app/kit/icons/icon-registry';
import { AddUserIcon } from '../../src/app/kit/icons/kit-icons';
import { RkActionCardComponent } from '../../src/app/kit/layout/rk-action-card.component';
import { RkRedirectionDirective } from '../../src/app/kit/layout/rk-redirection.directive';
import { RkSeparatorComponent } from '../../src/app/kit/layout/rk-separator.component';
import { RkSkeletonComponent } from '../../src/app/kit/layout/rk-skeleton.component';
import { RkStickyWrapperComponent } from '../../src/app/kit/layout/rk-sticky-wrapper.component';
import { ProgressBarColor } from '../../src/app/kit/progress-bar/progress-bar-color';
import { RkProgressBarComponent } from '../../src/app/kit/progress-bar/rk-progress-bar.component';

@Component({
  selector: 'gallery-layout',
  imports: [
    RkActionCardComponent,
    RkButtonComponent,
    RkProgressBarComponent,
    RkRedirectionDirective,
    RkSeparatorComponent,
    RkSkeletonComponent,
    RkStickyWrapperComponent,
  ],
  template: `
    @for (color of colors; track color) {
      <rk-progress-bar [colorType]="color" [percentage]="percentage()" />
    }
    <rk-progress-bar color="a3246f" [percentage]="percentage()" />
    <rk-button rk-tertiary (triggerClick)="percentage.set(100 - percentage())">Змінити</rk-button>
    <rk-separator title="або" />
    <rk-skeleton class="line" />
    <rk-skeleton class="line short" />
    <rk-skeleton class="circle" [isAnimated]="false" />
    <div class="row">
      <rk-action-card isVertical title="Купити новий номер" iconName="add_user" />
      <rk-action-card isVertical isAccent title="Перейти зі <b>своїм</b> номером" iconName="add_user" />
    </div>
    <rk-action-card title="Купити новий номер" iconName="add_user" />
    <rk-action-card rk-fill isAccent title="Продовжити покупку номера" iconName="add_user" />
    <p rkRedirection matchUrl="tarnello" [innerHTML]="terms" (triggerLink)="link.set($event.targetHref)"></p>
    <output>{{ link() }}</output>
    <div class="container">
      <rk-sticky-wrapper [stickyWrapperPositionConfig]="{ isAbsolute: true, horizontalContentOffset: 16 }">
        <rk-button actions rk-secondary>У контейнері</rk-button>
      </rk-sticky-wrapper>
    </div>
    <rk-sticky-wrapper>
      <span content>До сплати 150 ₴</span>
      <rk-button actions rk-primary>Сплатити</rk-button>
    </rk-sticky-wrapper>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-16);
    }
    .row {
      display: flex;
      gap: var(--space-16);
    }
    .line {
      height: 16px;
      border-radius: var(--radius-small);
    }
    .short {
      width: 60%;
    }
    .circle {
      width: 48px;
      height: 48px;
      border-radius: 50%;
    }
    .container {
      position: relative;
      height: 200px;
      background: var(--color-surface);
    }
  `,
})
export class LayoutPage {
  constructor() {
    inject(IconRegistry).registerIcon([AddUserIcon]);
  }

  protected readonly colors = Object.values(ProgressBarColor);
  protected readonly percentage = signal(70);
  protected readonly link = signal('');
  protected readonly terms =
    'Докладніше в <a href="https://my.tarnello.example/terms"><b>умовах</b> послуги</a>.';
}
