import { Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavController } from '@ionic/angular/nav-controller';
import { EOkService } from '../../../core/account/e-ok.service';
import { EOkState, EOkStatus } from '../../../core/tables/e-ok';
import { Routes } from '../../../core/tables/routes';
import { BlockIcon, DataIcon, ServicesIcon } from '../../../kit/icons/app-icons';
import { BonusIcon } from '../../../kit/icons/common-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { PlansIcon } from '../../../kit/icons/kit-icons';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { AppAnimations } from '../../../kit/motion/app-animations';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { eOkPageTransition } from '../../../kit/transitions/e-ok-page.transition';

/** Milliseconds between two icons. */
const STEP = 150;

/** What is being checked, and what has found something. It goes when all is well. */
@Component({
  selector: 'app-z-ez-indication',
  imports: [RkIconComponent, RkMotionDirective],
  template: `
    @if (state().isIssueState) {
      <div aria-hidden="true" (click)="open()" [rkMotion]="animations.eOkNotifierIconsFadeOut">
        @for (check of checks(); track check.categoryID) {
          <span
            [rkMotion]="animations.eOkNotifierIcons"
            [rkMotionParams]="{
              delay: $index * step,
              fullAppearanceDelay: checks().length + $index * 2 * step,
            }"
          >
            <rk-icon [name]="check.icon" [class.wrong]="check.status === wrong" />
          </span>
        }
      </div>
    }
  `,
  styleUrl: './e-ok-indication.component.scss',
  host: { '[class.white]': 'isIssueFound()' },
})
export class EOkIndicationComponent {
  private readonly diagnostics = inject(EOkService);
  private readonly navigation = inject(NavController);

  protected readonly animations = AppAnimations;
  protected readonly step = STEP;
  protected readonly wrong = EOkStatus.ERROR;
  protected readonly state = toSignal(this.diagnostics.getEOkState(), { requireSync: true });
  private readonly found = toSignal(this.diagnostics.getEOkData(), { requireSync: true });
  protected readonly isIssueFound = computed(() => this.state().state === EOkState.ERROR);
  protected readonly checks = computed(() => {
    return this.found() && this.isIssueFound()
      ? this.diagnostics.mapCategoriesAfterAllChecks()
      : this.diagnostics.eOkListOfChecks;
  });

  constructor() {
    inject(IconRegistry).registerIcon([BlockIcon, BonusIcon, DataIcon, PlansIcon, ServicesIcon]);
  }

  /** For fingers only: keyboards and screen readers open the same page by the header. */
  protected open(): void {
    if (this.state().state !== EOkState.ERROR || !this.diagnostics.isEOkValueIncludeErrors()) return;
    void this.navigation.navigateForward(Routes.main.pages.eOk.url, { animation: eOkPageTransition });
  }
}
