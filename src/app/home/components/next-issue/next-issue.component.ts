/*
 * Draws one problem as a dashboard card and hands its taps to the service that fixes it. The
 * template compares the issue under way with the shown one by identity, so the card looks busy
 * only while this very object is being fixed. A truthy click event cancels, a falsy one starts the
 * fix.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { EOkIssue } from '../../../core/tables/e-ok';
import { IssueFixesService } from '../../../diagnostics/services/issue-fixes.service';
import { PpmIssueId } from '../../../diagnostics/tables/ppm';
import { RkDashboardCardComponent } from '../../../kit/dashboard-card/rk-dashboard-card.component';
import { WarningIcon } from '../../../kit/icons/app-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';

/** What is wrong with the number, and the one tap that mends it. */
@Component({
  selector: 'app-next-issue',
  imports: [RkDashboardCardComponent, TranslatePipe],
  providers: [IssueFixesService],
  template: `
    @let shown = issue();
    <rk-dashboard-card
      class="dashboard-wrapper"
      iconName="warning"
      isMain
      [content]="content()"
      [isWorking]="fixes.underWay() === shown"
      [buttonText]="shown.actionButtonText ?? '' | translate"
      [buttonTextSecondary]="shown.cancelButtonText && (shown.cancelButtonText | translate)"
      (triggerClick)="$event ? fixes.cancel(shown) : fixes.fix(shown)"
    />
  `,
})
export class NextIssueComponent {
  readonly issue = input.required<EOkIssue>();

  /**
   * Provided by this component, so each card has its own instance and with it its own progress.
   */
  protected readonly fixes = inject(IssueFixesService);
  protected readonly content = computed(() => {
    const { title, description, issueID } = this.issue();
    // the header names a problem with the package already, so its title would be there twice
    const isTold = Object.values<unknown>(PpmIssueId).includes(issueID);
    // A told issue with a description shows the description alone. Without one it falls back to
    // the bold title, so the card is not left blank.
    return (isTold && description) || `<b>${title}</b><br>${description ?? ''}`;
  });

  constructor() {
    inject(IconRegistry).registerIcon([WarningIcon]);
  }
}
