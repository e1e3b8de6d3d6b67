/*
 * Builds the texts and steps of the TV drawers and opens them through the question drawer. The
 * flow service first gets the steps for a change, then passes them to `openConfirmationModal`
 * together with the callbacks that carry out the order. Wording depends on the tariffs that are
 * active when the steps are built, so steps should be built right before they are shown. The
 * answer goes back to the caller, who decides what follows, such as a top-up or a visit to the
 * store.
 */
import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Observable } from 'rxjs';
import { AcceptanceQuestionService } from '../../addons/services/acceptance-question.service';
import { offer, orderSteps } from '../../addons/services/acceptance-steps';
import { TarnelloTvSubscriptionsService } from '../../addons/services/tarnello-tv-subscriptions.service';
import { TarnelloTvPlan, TarnelloTvTariff } from '../../addons/tables/tarnello-tv';
import { Environment } from '../../core/common/environment';
import { missingMoney } from '../../core/common/missing-money';
import { fillHtml } from '../../core/common/placeholders';
import { Question, QuestionDrawerService } from '../../core/common/question-drawer.service';
import { readPrice } from '../../core/common/readers';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { ConfirmationStep } from '../../core/tables/confirmation-step';
import { LinkEntry, LinkKey } from '../../core/tables/link-key';
import { SettingKey } from '../../core/tables/setting-key';
import { ThemeService } from '../../device/appearance/theme.service';
import { MarketService } from '../../device/market.service';
import { BRIDGE } from '../../device/plugins/bridge';
import { DrawerDismissResult } from '../../kit/drawer/drawer-options';

type Answer = Observable<DrawerDismissResult | undefined>;

/** What is asked and told around a change of the TV subscription. */
@Service()
export class TarnelloTvModalService {
  private readonly acceptance = inject(AcceptanceQuestionService);
  private readonly bridge = inject(BRIDGE);
  private readonly catalog = inject(CatalogService);
  private readonly market = inject(MarketService);
  private readonly questions = inject(QuestionDrawerService);
  private readonly subscriptions = inject(TarnelloTvSubscriptionsService);
  private readonly theme = inject(ThemeService);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);

  /** The question, and the message of success. With `isNews` it says that the price has changed meanwhile. */
  getActivationSteps(
    { id, name, price, isTrial }: TarnelloTvPlan,
    number: string,
    isNews = false,
  ): ConfirmationStep[] {
    // Only the first active subscription is considered. With an empty list `current` is undefined,
    // and the tariff is treated as the first one.
    const [current] = this.subscriptions.activeTarnelloTvSubscriptions;
    const currentName = Object.entries<string>(TarnelloTvTariff).find(
      ([, id]) => id === String(current?.moShortNumber),
    )?.[0];
    // a suspended tariff that comes back replaces no other one
    const isReplacement = current && String(current.moShortNumber) !== String(id);
    // Replacement is checked before trial, so a trial tariff that would end another one still gets
    // the question about the replacement.
    const question = this.wording.getWording(
      isReplacement
        ? LinkKey.TARNELLO_TV_ACTIVATION_CONFIRMATION_ACTIVE
        : isTrial
          ? LinkKey.TARNELLO_TV_ACTIVATION_CONFIRMATION_TRIAL
          : LinkKey.TARNELLO_TV_ACTIVATION_CONFIRMATION,
    );
    // This depends on `current` and not on `isReplacement`, so a tariff that comes back also gets
    // the text for subscribers who had one before.
    const success = this.wording.getWording(
      current ? LinkKey.TARNELLO_TV_ACTIVATION_SUCCESS_AGAIN : LinkKey.TARNELLO_TV_ACTIVATION_SUCCESS,
    );
    // Without this setting the text is empty, and neither the image nor the cleared icon is added
    // to the step.
    const imageUrl = String(this.catalog.settings()[SettingKey.TARNELLO_TV_DRAWER_IMG] ?? '');
    // With 30042 active and 30096 asked for, the title is filled with the name of 30042, if the
    // tariff table has it, and the description with the name and price of 30096. A price that
    // cannot be read is shown as it came.
    const [ask, tell] = this.toSteps(
      {
        // the title may name the tariff that the new one replaces
        title: fillHtml(question.name, { name: currentName ?? name }),
        description:
          (isNews ? `${this.translate.instant('acceptance.priced-anew')}. ` : '') +
          fillHtml(question.link, { name, price: readPrice(price.value) ?? price.value }),
        ...(imageUrl && { icon: undefined, imageUrl }),
      },
      { name: fillHtml(success.name, { name }), link: success.link },
      number,
    );
    // subscribers who had a tariff before have installed the app
    const primaryBtn = !current && this.storeId ? 'products.add-ons.tarnello-tv.install-app' : undefined;
    // The order of the two steps matters: after a paid top-up the flow service takes the second
    // one by its position and shows it alone.
    return [ask, { ...tell, primaryBtn }];
  }

  getDeactivationSteps(number: string): ConfirmationStep[] {
    const { name: title, link: description } = this.wording.getWording(LinkKey.TARNELLO_TV_DEACTIVATION);
    return this.toSteps(
      { title, description },
      this.wording.getWording(LinkKey.TARNELLO_TV_DEACTIVATION_SUCCESS),
      number,
    );
  }

  /** With an order, the first step asks for it and the second one tells of its success. */
  openConfirmationModal(
    confirmationProperties: readonly ConfirmationStep[],
    order: Pick<Question, 'carryOut' | 'findChange' | 'isWanted'> = {},
  ): Answer {
    // Without an order the steps are merely shown, as for the success after a top-up. The steps
    // and `isDismissible` come last, so an order cannot override them.
    return this.questions.ask({ ...order, confirmationProperties, isDismissible: true });
  }

  /** Says that the tariff was switched on elsewhere since it was shown. */
  tellGone({ name }: TarnelloTvPlan): Answer {
    // There is nothing to order here, and the flow reports the tariff as unchanged whatever the
    // answer is.
    return this.questions.ask(this.acceptance.gone(name));
  }

  /**
   * `missing` is the gap and not the price: 88.5 for a tariff of 99 with a balance of 10.5. A
   * submit in the answer makes the flow open the top-up.
   */
  askForTopUp(missing: number, isWanted: Question['isWanted']): Answer {
    const texts = this.wording.getWording(LinkKey.TARNELLO_TV_ACTIVATION_TOP_UP);
    const question = offer(texts, 'buttons.top-up-account', missingMoney(missing, this.translate));
    return this.questions.ask({ ...question, isWanted });
  }

  openStore(): void {
    this.market.handleMarketOpening(this.storeId);
  }

  private get storeId(): string {
    // Any platform other than iOS gets the Android id. An empty id also keeps the install button
    // off the success step.
    return this.bridge.platform === 'ios' ? Environment.tvIosStoreId : Environment.tvAndroidStoreId;
  }

  private toSteps(
    question: Partial<ConfirmationStep>,
    success: LinkEntry,
    number: string,
  ): ConfirmationStep[] {
    // Read when the steps are built, so a later change of theme does not affect steps that exist
    // already.
    const theme = this.theme.isDarkTheme ? 'dark' : 'light';
    const { title = '', description = '' } = question;
    // Takes the final texts, so placeholders have to be filled before the steps are made.
    const costs = this.acceptance.numberOf(number, [title, description]);
    return orderSteps({ ...question, costs }, success, `assets/jsons/check_${theme}.json`);
  }
}
