/*
 * Shows a card about the missing access, with a button that lets the owner choose another role.
 * Entering the page already asks for the roles, and a failure there stays silent. The button runs
 * `requestRole`, which waits for the roles, opens the selection and reports a failure. `request`
 * keeps that chain, so that a second tap cannot start another one beside it.
 */
import { Component, inject } from '@angular/core';
import { Subscription, switchMap, take } from 'rxjs';
import { RolesService } from '../../../auth/services/roles.service';
import { AccessLevel } from '../../../auth/tables/role';
import { ErrorToasterService } from '../../../core/middleware/error-toaster.service';
import { TokenService } from '../../../core/session/token.service';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { WordingService } from '../../../core/settings/wording.service';
import { ToolbarType } from '../../../core/tables/appearance';
import { LinkKey } from '../../../core/tables/link-key';
import { ActionCardComponent } from '../../../shell/action-card/action-card.component';
import { PageComponent } from '../../../shell/page/page.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';

/** Tells owners whose role does not allow the personal accounts, and lets them ask for another role. */
@Component({
  selector: 'app-personal-account-no-access',
  imports: [ActionCardComponent, PageComponent, ToolbarComponent],
  template: `
    <app-toolbar title="app-menu.personal-account.title" [toolbarType]="toolbarType" />
    <app-page specialBackground="solid" [hasToolbar]="false">
      <app-action-card
        page
        cancelBtnText="buttons.role"
        [imagesRoot]="['lock_hi_light']"
        [title]="texts()?.name"
        [description]="texts()?.link"
        (cancelBtnEvent)="requestRole()"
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
export class PersonalAccountNoAccessComponent {
  private readonly errors = inject(ErrorToasterService);
  private readonly roles = inject(RolesService);
  private readonly tokens = inject(TokenService);
  private readonly wording = inject(WordingService);
  /**
   * An empty subscription counts as closed, so the first tap passes the check in `requestRole`.
   */
  private request = Subscription.EMPTY;

  protected readonly texts = inject(CatalogConstants).noPermissionsPersonalAccount;
  protected readonly toolbarType = ToolbarType.ACTIONS;

  ionViewWillEnter(): void {
    // loads the roles ahead of the tap; if this fails, the tap loads them again
    this.roles.getRoles().subscribe({ error: () => undefined });
  }

  protected requestRole(): void {
    if (!this.request.closed) return;
    // `take(1)` keeps a later emission of the roles from opening the selection a second time. The
    // index of the current role is looked up inside `switchMap`, and so not before the roles have
    // come.
    this.request = this.roles
      .getRoles()
      .pipe(
        take(1),
        switchMap(() =>
          this.roles.handleRoleInformationModal({
            type: AccessLevel.NO_ACCESS,
            sliceFromStart: false,
            sliceCount: this.roles.getRoleIndex(this.tokens.parentToken.data?.role),
            selectable: true,
            submitBtnText: 'buttons.confirm',
          }),
        ),
      )
      .subscribe({
        // Catches failures of both steps, loading the roles and the selection. The error also
        // closes `request`, so the next tap can try again.
        error: (failure) =>
          this.errors.explain(failure, this.wording.getWording(LinkKey.MW_SERVER_ERROR).link),
      });
  }
}
