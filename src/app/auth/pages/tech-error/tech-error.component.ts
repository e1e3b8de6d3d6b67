/*
 * Shows a closable message with the title and text of the catalog constants, and leads to the home
 * page when the app becomes active while this page is on view.
 */
import { Component, inject } from '@angular/core';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { SystemMessageComponent } from '../../components/system-message/system-message.component';
import { askAgainOnReturn } from '../../services/ask-again-on-return';

/** Stands for the app while the operator works on its systems. */
@Component({
  selector: 'app-tech-error',
  imports: [SystemMessageComponent],
  template: `
    <app-system-message
      isClosable
      icon="tech_work_hi_light"
      [title]="title()"
      [description]="description()"
    />
  `,
})
export class TechErrorComponent {
  private readonly constants = inject(CatalogConstants);

  protected readonly title = this.constants.techErrorScreenTitle;
  protected readonly description = this.constants.techErrorScreenDescription;

  /**
   * The helper calls inject(), so it has to run in an injection context such as this constructor.
   */
  constructor() {
    askAgainOnReturn();
  }
}
