import { Component, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { firstValueFrom } from 'rxjs';
import { SplashService } from '../../../core/account/splash.service';
import { SpinnerService } from '../../../core/bus/spinner.service';
import { CatalogService } from '../../../core/settings/catalog.service';
import { Routes } from '../../../core/tables/routes';
import { WidgetsService } from '../../../device/widgets/widgets.service';
import { ActionCardComponent } from '../../../shell/action-card/action-card.component';
import { PageComponent } from '../../../shell/page/page.component';

/** Milliseconds to wait for the settings. Later ones arrive while the subscriber types the number. */
const PATIENCE = 3000;

/** Tells the owner that the server has ended the session. */
@Component({
  selector: 'app-end-session',
  imports: [ActionCardComponent, PageComponent],
  template: `
    <app-page specialBackground="solid" [hasToolbar]="false">
      <app-action-card
        page
        title="end-session-modal.title"
        cancelBtnText="buttons.ok"
        [imagesRoot]="images"
        (cancelBtnEvent)="onClick()"
      />
    </app-page>
  `,
  styles: `
    app-action-card {
      flex: 1;
      height: auto;
      padding: var(--space-16);
    }
  `,
})
export class EndSessionComponent {
  private readonly catalog = inject(CatalogService);
  private readonly navigation = inject(NavController);
  private readonly spinner = inject(SpinnerService);

  protected readonly images = ['warning_hi_light'];

  constructor() {
    inject(SplashService).setSplashAnimationState(false);
    inject(WidgetsService).logout();
  }

  protected async onClick(): Promise<void> {
    this.spinner.spinner = true;
    await Promise.race([
      firstValueFrom(this.catalog.getAll()),
      new Promise((resolve) => setTimeout(resolve, PATIENCE)),
    ]);
    this.spinner.spinner = false;
    await this.navigation.navigateRoot(Routes.auth.pages.signIn.url);
  }
}
