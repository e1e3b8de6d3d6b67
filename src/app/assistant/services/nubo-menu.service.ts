/*
 * Decides which of the assistant's questions are worth showing and what happens when one is
 * chosen. `offer` filters out what cannot be answered and sorts the rest; `open` turns a link into
 * a type and then goes to a page, a push action, the browser or the link mapper. Both rely on
 * `menuLinkType`, so a new type needs a look at both.
 */
import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { ModuleInjectorService } from '../../core/common/module-injector.service';
import { sortByOrder } from '../../core/common/readers';
import { CatalogConstants } from '../../core/settings/catalog-constants';
import { ServiceGroup } from '../../core/tables/addon';
import { Routes } from '../../core/tables/routes';
import { BrowserService } from '../../device/browser.service';
import { RedirectionService } from '../../device/links/redirection.service';
import { PushNotificationService } from '../../device/notifications/push-notification.service';
import { PushActionCode } from '../../device/notifications/tables/push-action-code';
import { FaqQuestion, NuboMenuLinkType, NuboMenuRoute, menuLinkType } from '../tables/faq';

/** Milliseconds that the assistant takes to leave the screen. */
const LEAVING_DELAY = 1000;

/** Knows where the assistant's questions lead. */
@Service()
export class NuboMenuService {
  private readonly browser = inject(BrowserService);
  private readonly catalog = inject(CatalogConstants);
  private readonly modules = inject(ModuleInjectorService);
  private readonly navigation = inject(NavController);
  private readonly push = inject(PushNotificationService);
  private readonly redirection = inject(RedirectionService);

  /** The questions in their order, without those that would lead nowhere. */
  offer(questions: readonly FaqQuestion[]): FaqQuestion[] {
    return sortByOrder(
      questions.filter((question) => this.isAnswerable(question)),
      ({ priority }) => priority,
    );
  }

  /** Opens what a question leads to. The chat is not opened here, but by the assistant itself. */
  open(link: string): void {
    switch (menuLinkType(link)) {
      case NuboMenuLinkType.CHANGE_TARIFF:
        return this.leaveFor(NuboMenuRoute.TARIFF);
      case NuboMenuLinkType.SAVE_GB:
        return this.leaveFor(NuboMenuRoute.SERVICES);
      case NuboMenuLinkType.EXPENSES:
        return this.leaveFor(NuboMenuRoute.EXPENSES);
      case NuboMenuLinkType.CHANGE_SIM:
        // Merging keeps the query parameters that the current address already has.
        void this.navigation.navigateForward(Routes.main.pages.addons.url, {
          queryParams: { data: ServiceGroup.SIM_OPERATION },
          queryParamsHandling: 'merge',
        });
        return;
      case NuboMenuLinkType.ADD_ACCOUNT:
        return this.push.setActionsSubject({ type: PushActionCode.MULTI_ACCOUNT });
      case NuboMenuLinkType.STORE:
        // The subscription starts the opening. `offer` leaves the shops out while they have no
        // address, so the empty fallback concerns links that did not come through it, or an
        // address that has gone since.
        this.browser.openBrowser(this.catalog.tarnelloShops() ?? '').subscribe();
        return;
      default:
        // Other links go on unchanged, as "/widgets/" does. A chat link would land here as well,
        // so callers must handle it before they call `open`.
        return this.leaveFor(link);
    }
  }

  /**
   * A question needs a text and a link. Beyond that, the chat needs its module and the shops need
   * an address; other types pass, even unknown ones.
   */
  private isAnswerable({ question, link }: FaqQuestion): boolean {
    if (!question || !link) return false;
    const type = menuLinkType(link);
    if (type === NuboMenuLinkType.CHAT) return this.modules.isAvailable('chat');
    return type !== NuboMenuLinkType.STORE || !!this.catalog.tarnelloShops();
  }

  /**
   * Hands over the path first, with the delay, and then closes the modules on screen, so that the
   * page opens once the assistant is gone.
   */
  private leaveFor(path: string): void {
    this.redirection.urlMapper(path, LEAVING_DELAY);
    this.modules.handleAllModuleRefsDestruction();
  }
}
