/*
 * Takes one issue from its parent and reports back through two outputs; it carries out no order
 * itself.
 */
import { Component, booleanAttribute, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { EOkIssue } from '../../../core/tables/e-ok';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { ErrorIcon } from '../../../kit/icons/kit-icons';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';

/** What is wrong, and the button that mends it. */
@Component({
  selector: 'app-issue',
  imports: [RkButtonComponent, RkIconComponent, TranslatePipe],
  templateUrl: './issue.component.html',
  styleUrl: './issue.component.scss',
})
export class IssueComponent {
  readonly issue = input.required<EOkIssue>();
  /**
   * With booleanAttribute the bare attribute in a template counts as true.
   */
  readonly isIssueBackground = input(false, { transform: booleanAttribute });

  /** The order of its button is under way. */
  readonly isWorking = input(false, { transform: booleanAttribute });

  /**
   * Neither output carries a value: the parent that bound the issue knows which one is meant.
   */
  readonly issueFixTrigger = output();
  readonly issueCancelTrigger = output();

  constructor() {
    // Registered on creation, before the template is first rendered.
    inject(IconRegistry).registerIcon([ErrorIcon]);
  }
}
