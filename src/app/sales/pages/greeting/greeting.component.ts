/*
 * Greets the buyer after a sale and, for an eSIM, follows its installation. On entry the page
 * takes its `params` either from data handed over by another page or from the finished order, and
 * sends the user away if it has neither. From then on `params` and the state of the activation
 * service together select the text, so the page changes by itself as the installation proceeds. An
 * eSIM sale begins the activation on entry, while other sales are finished there and then. The
 * remaining methods each log the chosen action and lead on to the sign-in, the home page or an
 * account.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { onBackButton } from '../../../core/common/back-button';
import { NavigationDataService } from '../../../core/common/navigation-data.service';
import { fillHtml } from '../../../core/common/placeholders';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { WordingService } from '../../../core/settings/wording.service';
import { StorageService } from '../../../core/storage/storage.service';
import { LinkEntry, LinkKey } from '../../../core/tables/link-key';
import { Routes } from '../../../core/tables/routes';
import { SettingValue } from '../../../core/tables/setting-key';
import { StorageKey } from '../../../core/tables/storage-key';
import { NewSaleEvent } from '../../../device/analytics/tables/sales-event';
import { ClipboardService } from '../../../device/clipboard.service';
import { PushNotificationService } from '../../../device/notifications/push-notification.service';
import { PushActionCode } from '../../../device/notifications/tables/push-action-code';
import { BRIDGE } from '../../../device/plugins/bridge';
import { CopyIcon, InfoCircleIcon } from '../../../kit/icons/common-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { UserIcon } from '../../../kit/icons/kit-icons';
import { RkLinkCardComponent } from '../../../kit/link-card/rk-link-card.component';
import { NuboAnimationState } from '../../../kit/nubo/nubo-animation-state';
import { RkNuboComponent } from '../../../kit/nubo/rk-nubo.component';
import { FormatPhonePipe } from '../../../kit/pipes/format-phone.pipe';
import { RkSpinnerComponent } from '../../../kit/spinner/rk-spinner.component';
import { AnswersComponent } from '../../../shell/answers/answers.component';
import { ConfirmationEsimComponent } from '../../../shell/confirmation-esim/confirmation-esim.component';
import { InfoItemComponent } from '../../../shell/info-item/info-item.component';
import { focusHeadings } from '../../../shell/page/heading-focus';
import { PageComponent } from '../../../shell/page/page.component';
import { StatusComponent } from '../../../shell/status/status.component';
import { NumberPurchaseService } from '../../services/begin/number-purchase.service';
import { ESimActivationService, ESimInstallation } from '../../services/finish/e-sim-activation.service';
import { NewSaleEndService } from '../../services/finish/new-sale-end.service';
import { NewSaleGreetingService } from '../../services/finish/new-sale-greeting.service';
import { NewSalePresentationService } from '../../services/order/new-sale-presentation.service';
import { GreetingParams } from '../../tables/greeting';

const { auth, connections, main } = Routes;

/** Welcomes a new number, and installs its eSIM. */
@Component({
  selector: 'app-greeting',
  imports: [
    AnswersComponent,
    ConfirmationEsimComponent,
    FormatPhonePipe,
    InfoItemComponent,
    PageComponent,
    RkLinkCardComponent,
    RkNuboComponent,
    RkSpinnerComponent,
    StatusComponent,
    TranslatePipe,
  ],
  templateUrl: './greeting.component.html',
  styleUrl: './greeting.component.scss',
})
export class GreetingComponent {
  private readonly catalog = inject(CatalogConstants);
  private readonly clipboard = inject(ClipboardService);
  private readonly end = inject(NewSaleEndService);
  private readonly greeting = inject(NewSaleGreetingService);
  private readonly navigation = inject(NavController);
  /**
   * Read once, as the platform cannot change while the app runs. It matters for the eSIM
   * description, which differs on iOS.
   */
  private readonly platform = inject(BRIDGE).platform;
  private readonly purchase = inject(NumberPurchaseService);
  private readonly push = inject(PushNotificationService);
  private readonly sale = inject(NewSalePresentationService);
  private readonly storage = inject(StorageService);
  private readonly wording = inject(WordingService);

  protected readonly activation = inject(ESimActivationService);
  protected readonly nubo = { state: NuboAnimationState.LOVE, loop: true, startDelay: 1 };
  protected readonly icons = { user: UserIcon.name, copy: CopyIcon.name };

  /** The number to greet, if it was bought for a personal account some time ago. */
  private readonly handedOver = inject(NavigationDataService).take<GreetingParams>(
    connections.pages.greeting.url,
  );
  /** What the greeting shows. Null after a reload, until the order was loaded. */
  protected readonly params = signal<GreetingParams | null>(null);
  /** The eSIM still has to be installed, here or with the e-mail. */
  protected readonly isESimDue = computed(
    () => !!this.params()?.isESim && this.activation.state() === ESimInstallation.DUE,
  );
  protected readonly information = computed(
    () => this.wording.getWording(LinkKey.NEW_SALE_GREETING_PA_INFO).link,
  );
  /**
   * Wording and parameters are both read here, so the text is filled again when the installation
   * state picks another key. Without parameters the e-mail is undefined.
   */
  protected readonly content = computed<LinkEntry>(() => {
    const { name, link } = this.wording.getWording(this.contentKey());
    return { name, link: fillHtml(link, { email: this.params()?.email }) };
  });

  /**
   * Picks the wording in two stages: first by whether there is an eSIM, then by how far its
   * installation is. For example, a guest's eSIM sale in the state `DUE` shows an activation
   * description, and in the state `DONE` it shows `NEW_SALE_ESIM_GREETING`. An initializer other
   * than `NEW_SALE_GREETING` keeps its own greeting once the eSIM is installed.
   */
  private readonly contentKey = computed(() => {
    // The defaults cover the time before the parameters are set: the result is then the plain
    // `NEW_SALE_GREETING`.
    const { initializer = LinkKey.NEW_SALE_GREETING, isESim = false } = this.params() ?? {};
    if (!isESim) return initializer;
    switch (this.activation.state()) {
      case ESimInstallation.POSTPONED:
        return LinkKey.NEW_SALE_ESIM_GREETING_FAIL;
      case ESimInstallation.DONE:
        // the usual greeting for guests tells them to insert a SIM card
        return initializer === LinkKey.NEW_SALE_GREETING ? LinkKey.NEW_SALE_ESIM_GREETING : initializer;
      // Covers each state other than `POSTPONED` and `DONE`, so the description stays while the
      // installation is running. On iOS the setting has to equal `TRUE` exactly; a setting that is
      // absent or not loaded yet gives the `NO_IOS` text.
      default:
        return this.platform === 'ios' && this.catalog.eSimActivationAvailability() !== SettingValue.TRUE
          ? LinkKey.NEW_SALE_ESIM_ACTIVATION_DESCRIPTION_NO_IOS
          : LinkKey.NEW_SALE_ESIM_ACTIVATION_DESCRIPTION;
    }
  });

  constructor() {
    inject(IconRegistry).registerIcon([CopyIcon, InfoCircleIcon, UserIcon]);
    // Passes the state signal itself and not its value, so that later changes of the state can be
    // followed.
    focusHeadings(this.activation.state);
    // The handler returns true while an installation is running, and false in every other state.
    onBackButton(() => this.activation.state() === ESimInstallation.RUNNING || false);
  }

  /**
   * Ionic calls this on each entry to the page, also on a return to it from a page above. The
   * check of `params` makes the rest happen once, so neither the event nor the activation is
   * repeated.
   */
  ionViewWillEnter(): void {
    if (this.params()) return;
    // after a reload the order has to be loaded first
    if (!this.handedOver && !this.sale.order()) return this.resume();
    // Handed-over data goes first, even if an order is loaded at the same time. The order is the
    // source when nothing was handed over, which the check above has made sure is present.
    const params = this.handedOver ?? this.greeting.greetingParams;
    this.params.set(params);
    this.sale.logEvent(NewSaleEvent.GREETING_INIT);
    // the greeting was for an earlier sale, and must not end the present one
    if (this.handedOver) return;
    // The two branches exclude each other: with an eSIM the sale is not finished here, as the
    // installation comes first.
    if (params.isESim) this.activation.begin();
    else this.greeting.finish().subscribe();
  }

  protected install({ activationCode }: GreetingParams): void {
    this.log('activate');
    this.activation.install(activationCode);
  }

  protected copy({ phoneNumber }: GreetingParams): void {
    this.log('copy');
    this.clipboard.copy(phoneNumber, 'copy-number');
  }

  /** Leads a guest to the sign-in with the new number, and an owner to the number's account. */
  protected async confirm({ phoneNumber, accountNumber }: GreetingParams): Promise<void> {
    // A phone number in the parameters is what marks a guest here. It travels as a query
    // parameter, so the sign-in page can receive it.
    if (phoneNumber) {
      this.log('ok-out');
      await this.navigation.navigateRoot(auth.pages.signIn.url, { queryParams: { phoneNumber } });
      return;
    }
    // Home becomes the root before the account is opened on top of it, so a step back from the
    // account leads home and not to this greeting.
    await this.toHome();
    this.log('ok-in');
    const accounts = main.pages.personalAccount.url;
    // With the account number 123 the path ends in `/123`; without a number the bare accounts page
    // opens.
    await this.navigation.navigateForward(accountNumber ? `${accounts}/${accountNumber}` : accounts);
  }

  protected async complete(): Promise<void> {
    await this.toHome();
    this.log('ok-multi');
  }

  protected async addNumber({ phoneNumber }: GreetingParams): Promise<void> {
    this.log('add_number');
    // Stored before the navigation, so the number is already there when the action below is sent.
    // The action itself waits until the home page is reached.
    this.storage.set(StorageKey.NEW_SALE_CHILD_PHONE, phoneNumber);
    await this.toHome();
    this.push.setActionsSubject({ type: PushActionCode.ADD_ACCOUNT });
  }

  /**
   * Reached when there is neither handed-over data nor an order. A purchase that is under way is
   * opened again, and otherwise the sale is left.
   */
  private resume(): void {
    if (this.purchase.isUnderWay) this.purchase.open();
    else this.end.leave();
  }

  /**
   * Home replaces the whole page stack, so the greeting cannot be reached by going back. The
   * promise lets callers do their next step after the change of page.
   */
  private async toHome(): Promise<void> {
    await this.navigation.navigateRoot(main.pages.home.url);
  }

  private log(action: string): void {
    this.sale.logEvent(NewSaleEvent.GREETING_ACTION, { action });
  }
}
