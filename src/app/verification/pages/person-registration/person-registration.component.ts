/*
 * Frames the Diia steps as a page of their own, with the number registration service as their
 * host. The toolbar takes its title from the step that the Diia component is on, so the title
 * changes along with the steps. The close button and the back key take the same way out, through
 * that component's reset.
 */
import { Component, inject, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { onBackButton } from '../../../core/common/back-button';
import { ToolbarType } from '../../../core/tables/appearance';
import { PageComponent } from '../../../shell/page/page.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { DiiaComponent } from '../../components/diia/diia.component';
import { NumberRegistrationService } from '../../services/number-registration.service';

/** Registers the number in its owner's name. */
@Component({
  selector: 'app-person-registration',
  imports: [DiiaComponent, PageComponent, ToolbarComponent, TranslatePipe],
  template: `
    <app-toolbar
      isBorder
      isCloseShow
      [toolbarType]="type"
      [title]="diia()?.diia?.stepParams()?.title ?? '' | translate"
      [isRootNavigationOnClose]="false"
      (closeTrigger)="close()"
    />
    <app-page specialBackground="solid" [hasToolbar]="false">
      <app-diia page [host]="registration" />
    </app-page>
  `,
  styles: `
    app-diia {
      padding: var(--space-16) var(--space-16) 0;
    }
  `,
})
export class PersonRegistrationComponent {
  protected readonly registration = inject(NumberRegistrationService);
  /**
   * Undefined until the view has been created, hence the optional chaining in the template and in
   * close, and the empty title until then.
   */
  protected readonly diia = viewChild(DiiaComponent);
  protected readonly type = ToolbarType.ACTIONS;

  constructor() {
    onBackButton(() => this.close());
  }

  protected close(): void {
    this.diia()?.resetRegistration();
  }
}
