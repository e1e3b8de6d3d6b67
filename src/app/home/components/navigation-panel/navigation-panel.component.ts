import { Component, input, model, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { RelatedPartyEntry } from '../../../core/account/related-party';
import { AutotestId } from '../../../core/tables/autotest-id';
import { PushActionCode } from '../../../device/notifications/tables/push-action-code';
import { TAB_BAR_ITEMS } from './tab-bar-item';

/** The bar at the bottom of the home page, with the menus that rise from it: the numbers and "More". */
@Component({
  selector: 'app-navigation-panel',
  imports: [TranslatePipe],
  template: `
    <nav>
      @for (tab of tabs; track tab.icon; let index = $index) {
        <button type="button" [id]="itemId + index">{{ tab.title && (tab.title | translate) }}</button>
      }
    </nav>
  `,
  styleUrl: './navigation-panel.component.scss',
})
export class NavigationPanelComponent {
  /** The numbers of the account; null while they are not known. */
  readonly phones = input<readonly RelatedPartyEntry[] | null>();
  /** What a push asks for. The panel does what concerns it and sets null. */
  readonly currentPushType = model<PushActionCode | null>(null);

  readonly logoutTrigger = output();
  /** Whoever ends the sessions tells the outcome by `SharedService.otherSessionsEnded$`. */
  readonly endSessionTrigger = output();
  /** The number to switch to. */
  readonly changeSessionTrigger = output<RelatedPartyEntry>();

  protected readonly tabs = TAB_BAR_ITEMS;
  protected readonly itemId = AutotestId.NAVIGATION_PANEL_ITEM;
  private readonly isOpen = signal(false);

  /** For the phone's back key: closes an open menu. False when there is none. */
  closeOnBack(): boolean {
    return this.isOpen();
  }
}
