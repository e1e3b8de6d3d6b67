/*
 * Turns the current step of the migration flow into the texts, icon and buttons to show for it.
 * The step selects a branch of one computed value, and some branches also read the flow's data,
 * the settings or the operator's wordings. Titles, where present, are translation keys, while
 * `processingText` carries text that is ready to show. The refill step depends on the payments as
 * well: money on its way changes what is said.
 */
import { Service, computed, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { fillHtml, fillText } from '../../core/common/placeholders';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { PrpToPopMigrationStep } from '../../core/tables/migration';
import { SettingKey } from '../../core/tables/setting-key';
import { FormatPhonePipe } from '../../kit/pipes/format-phone.pipe';
import { OpenPaymentsService, isLeft } from '../../payments/services/open-payments.service';
import { StepParams } from '../../verification/tables/step-params';
import { MigrationFlowService } from './migration-flow.service';

const Step = PrpToPopMigrationStep;
/**
 * One shared object, because a computed value is compared by identity: a change between two steps
 * without texts does not notify the readers. Nobody may modify it.
 */
const NOTHING = { title: '', description: '' };

/** What each step on the way to a contract says, and with which buttons. */
@Service()
export class MigrationTextsService {
  private readonly catalog = inject(CatalogService);
  private readonly flow = inject(MigrationFlowService);
  private readonly openPayments = inject(OpenPaymentsService);
  private readonly phones = inject(FormatPhonePipe);
  private readonly session = inject(SessionService);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);

  /**
   * Signals are tracked for each run, so only those read in the branch taken can cause the next
   * one. A value read from something that is not a signal does not refresh the texts by itself.
   */
  readonly stepParams = computed<StepParams>(() => {
    switch (this.flow.step()) {
      case Step.PERSON_VERIFICATION:
        return { title: 'prp-to-pop-migration.steps.diia.title', description: '', isStepper: true };
      case Step.EMAIL:
        return {
          title: 'prp-to-pop-migration.steps.email.title',
          description: 'prp-to-pop-migration.steps.email.description',
          isStepper: true,
          primaryBtn: 'buttons.next',
        };
      case Step.SIGNATURE:
        return {
          title: 'prp-to-pop-migration.steps.signature.title',
          description: '',
          isStepper: true,
          primaryBtn: 'buttons.sign',
        };
      case Step.SIGNATURE_OTP: {
        const { name, link } = this.wording.getWording(LinkKey.NEW_NUMBER_OTP_CONFIRMATION);
        // The number is formatted first and then put into the `phone` placeholder of the wording
        // below.
        const phone = this.phones.inText(this.session.getParentSession());
        return {
          title: 'prp-to-pop-migration.steps.signature-otp.title',
          icon: 'sms_hi_light',
          processingText: name,
          description: fillText(link, { phone }),
        };
      }
      case Step.CREATE_ACCOUNT_NUMBER:
        return this.texts(LinkKey.CREATE_ORDER_SPINNER_MIGRATION_PRP_TO_POP);
      case Step.REFILL:
        // The icon and the button are added here for both results of `paymentTexts`, so the top-up
        // button stays even when a payment is on its way.
        return { ...this.paymentTexts, icon: 'clock_hi_light', primaryBtn: 'buttons.top-up' };
      case Step.SUCCESS:
        return {
          ...this.texts(LinkKey.PRP_TO_POP_MIGRATION_CONFIRM_FINAL),
          icon: 'check_hi_light',
          primaryBtn: 'buttons.ok',
        };
      case Step.ERROR: {
        const { processingText, description } = this.texts(this.flow.errorKey());
        // Without the fallback a missing setting would be shown as the word "undefined". A 0 is
        // kept and becomes "0", since `??` replaces only null and undefined.
        const count = String(this.catalog.settings()[SettingKey.DIIA_SMS_BLOCK] ?? '');
        return {
          title: '',
          icon: 'warning_hi_light',
          processingText,
          description: fillHtml(description, { count }),
          secondaryBtn: 'buttons.ok',
        };
      }
      default:
        return NOTHING;
    }
  });

  /**
   * A payment found for the account, unless `isLeft` holds for it, gives the text about money on
   * its way. In the other cases the wording asks for the plan's cost.
   */
  private get paymentTexts() {
    const { accountNumber = '', planCost: cost } = this.flow.data();
    const payment = this.openPayments.find(accountNumber, true);
    if (payment && !isLeft(payment)) {
      return {
        title: '',
        processingText: this.translate.instant('money-on-its-way.title') as string,
        description: this.translate.instant('prp-to-pop-migration.paid') as string,
      };
    }
    const texts = this.texts(LinkKey.PRP_TO_POP_MIGRATION_REFILL_ALMOST_DONE_STEPS);
    return { ...texts, description: fillHtml(texts.description, { cost }) };
  }

  /**
   * Maps a wording to the fields of a step: `name` becomes `processingText` and `link` the
   * description. The empty title lets the result be spread into a step as it is.
   */
  private texts(key: string) {
    const { name: processingText, link: description } = this.wording.getWording(key);
    return { title: '', processingText, description };
  }
}
