import { Component, booleanAttribute, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BackButtonPriority, onBackButton } from '../../../core/common/back-button';
import { APP } from '../../../device/plugins/app';
import { BRIDGE } from '../../../device/plugins/bridge';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkImageComponent } from '../../../kit/image/rk-image.component';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { EntranceAnimations } from '../../../shell/motion/entrance-animations';
import { PageComponent } from '../../../shell/page/page.component';

/** A whole page that says why the app cannot be used. What it encloses are its ways out; the back key leaves the app. */
@Component({
  selector: 'app-system-message',
  imports: [PageComponent, RkButtonComponent, RkImageComponent, RkMotionDirective, TranslatePipe],
  template: `
    <app-page specialBackground="solid" [hasToolbar]="false">
      <div page class="message">
        <ng-content select="[corner]" />
        <div class="content">
          <rk-image [name]="icon()" [rkMotion]="rise" [rkMotionParams]="{ from: 50, delay: 100 }" />
          <h1
            [innerHTML]="title() | translate"
            [rkMotion]="rise"
            [rkMotionParams]="{ from: 50, delay: 300 }"
          ></h1>
          <div
            class="description"
            [innerHTML]="description() | translate"
            [rkMotion]="rise"
            [rkMotionParams]="{ from: 50, delay: 400 }"
          ></div>
        </div>
        <div class="actions" [rkMotion]="rise" [rkMotionParams]="{ from: 50, delay: 600 }">
          <ng-content />
          @if (isClosable() && isAndroid) {
            <rk-button rk-tertiary (triggerClick)="exitApp()">{{ 'buttons.close' | translate }}</rk-button>
          }
        </div>
      </div>
    </app-page>
  `,
  styleUrl: './system-message.component.scss',
})
export class SystemMessageComponent {
  readonly icon = input.required<string>();
  /** Translation key, or the text itself with its markup; so is the description. */
  readonly title = input.required<string>();
  readonly description = input.required<string>();

  /** Offers to leave the app, where an app can close itself. */
  readonly isClosable = input(false, { transform: booleanAttribute });

  private readonly app = inject(APP);

  protected readonly isAndroid = inject(BRIDGE).platform === 'android';
  protected readonly rise = EntranceAnimations.fadeInUp;

  constructor() {
    onBackButton(() => this.exitApp(), BackButtonPriority.SYSTEM_PAGE);
  }

  exitApp(): void {
    this.app.exitApp().catch((error: unknown) => console.warn('The app cannot close itself', error));
  }
}
