/*
 * Turns a Diia step, a verification flow and an error key into the texts, icon and buttons that a
 * page shows. The flow first picks a set of wording keys, then the wording service resolves them,
 * and placeholders for the owner's number or a count are filled in last. Nothing is stored between
 * calls: the result depends on the arguments and on what the session, catalog and wording services
 * return at that moment. DiiaPresentationService calls it inside a computed, so building the texts
 * must stay free of side effects.
 */
import { Service, inject } from '@angular/core';
import { fillText } from '../../core/common/placeholders';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { VerificationFlow } from '../../core/tables/product-order';
import { SettingKey } from '../../core/tables/setting-key';
import { FormatPhonePipe } from '../../kit/pipes/format-phone.pipe';
import { DiiaStep } from '../tables/diia';
import { StepParams } from '../tables/step-params';
import { isSale } from './verification-host';

const TITLE = 'profile.person-confirm';

/** The texts that differ between the flows. */
const flowTexts = (flow: VerificationFlow) => {
  if (flow === VerificationFlow.NUMBER_REGISTRATION) {
    return {
      open: LinkKey.PERSON_CONFIRM_DIIA,
      cancel: LinkKey.PERSON_CONFIRM_CANCEL,
      cancelButton: 'buttons.cancel-number-registration',
    };
  }
  if (isSale(flow)) {
    return {
      open: LinkKey.NEW_SALE_PERSON_CONFIRM,
      cancel: LinkKey.NEW_SALE_CANCEL_MODAL,
      cancelButton: 'buttons.cancel-connection',
    };
  }
  // Reached by every flow that is neither the registration nor a sale, so a newly added flow gets
  // the migration texts until it has its own branch.
  return {
    open: LinkKey.PERSON_CONFIRM_DIIA_MIGRATION,
    cancel: LinkKey.PERSON_CONFIRM_CANCEL_MIGRATION,
    cancelButton: 'buttons.cancel-number-migration',
  };
};

/** The texts and buttons of each step of Diia. */
@Service()
export class DiiaTextsService {
  private readonly catalog = inject(CatalogService);
  /**
   * A pipe used as a plain object: its transform() is called from code, not from a template.
   */
  private readonly phones = inject(FormatPhonePipe);
  private readonly session = inject(SessionService);
  private readonly wording = inject(WordingService);

  /** The wording of the question whether to stop the verification. */
  cancelKey(flow: VerificationFlow): LinkKey {
    return flowTexts(flow).cancel;
  }

  /** Puts the owner's number into a text, as only that one can be registered. */
  withNumber(text: string): string {
    // Without a parent session the formatter gets an empty string, not null or undefined. The
    // number is wrapped in bold tags, so the result has to be rendered as HTML.
    return fillText(text, {
      number: `<b>${this.phones.transform(this.session.getParentSession() ?? '')}</b>`,
    });
  }

  /** `errorKey` is the wording for the step that shows an error. */
  getStepProps(step: DiiaStep, flow: VerificationFlow, errorKey = ''): StepParams {
    // There is no default case: under strict null checks, a step added to DiiaStep without a case
    // here does not compile.
    switch (step) {
      case DiiaStep.OTP:
        return {
          title: 'otp.code',
          description: 'otp.description',
          icon: 'sms_hi_light',
          secondaryBtn: 'buttons.back',
        };
      case DiiaStep.DIIA_OPEN_CONFIRM:
        return {
          ...this.texts(flowTexts(flow).open),
          icon: 'admin_hi_light',
          primaryBtn: 'buttons.go-to-diia',
          secondaryBtn: 'buttons.cancel',
        };
      case DiiaStep.DIIA_WAITING:
        return {
          title: TITLE,
          description: this.wording.getWording(LinkKey.PERSON_CONFIRM_WAITING).link,
          icon: 'clock_hi_light',
          secondaryBtn: 'buttons.already-confirmed',
        };
      case DiiaStep.DIIA_RESULT_CONFIRM:
        return {
          ...this.result(flow),
          title: TITLE,
          icon: 'clock_hi_light',
          secondaryBtn: 'buttons.wrong-register-data',
        };
      case DiiaStep.DIIA_WRONG_DATA:
        return {
          ...this.texts(LinkKey.PERSON_WRONG_DATA),
          icon: 'logout_hi_light',
          primaryBtn: flowTexts(flow).cancelButton,
          secondaryBtn: 'buttons.back',
        };
      case DiiaStep.SUCCESS: {
        // The title from texts() is left out on purpose of this destructuring, as this step shows
        // an empty one.
        const { description, processingText } = this.texts(LinkKey.PERSON_CONFIRM_FINAL);
        return {
          title: '',
          description,
          processingText: this.withNumber(processingText),
          icon: 'check_hi_light',
          secondaryBtn: 'buttons.ok',
        };
      }
      case DiiaStep.ERROR:
        return { ...this.error(errorKey), icon: 'warning_hi_light', secondaryBtn: 'buttons.ok' };
      case DiiaStep.SPINNER:
        return { title: TITLE, description: '' };
    }
  }

  private texts(key: string) {
    // One wording entry carries two texts: its name becomes the description and its link the
    // processing text.
    const { name, link } = this.wording.getWording(key);
    return { title: TITLE, description: name, processingText: link };
  }

  private result(flow: VerificationFlow) {
    if (flow === VerificationFlow.NUMBER_REGISTRATION) {
      const { name, link } = this.wording.getWording(LinkKey.PERSON_CONFIRMATION);
      return {
        description: name,
        processingText: this.withNumber(link),
        aboveButtonsText: this.wording.getWording(LinkKey.PERSON_CONFIRMATION_ABOVE_BUTTONS_TEXT).link,
        primaryBtn: 'buttons.register',
      };
    }
    // Sales come here too. No processingText is set, as only the registration names the number,
    // and the text above the buttons is read from name, where the registration reads link.
    return {
      description: this.wording.getWording(LinkKey.PERSON_CONFIRMATION_MIGRATION_PRP_TO_POP).name,
      aboveButtonsText: this.wording.getWording(LinkKey.PRP_TO_POP_PERSON_CONFIRMATION_ABOVE_BUTTONS_TEXT)
        .name,
      primaryBtn: 'buttons.next',
    };
  }

  private error(key: string) {
    // Keys such as DIIA.<code> are built from server answers, so one may have no wording; the
    // general server error then replaces it.
    const { title, description, processingText } = this.texts(
      this.wording.find(key) ? key : LinkKey.MW_SERVER_ERROR,
    );
    // Only a missing setting becomes empty text; a 0 is kept and shown as "0".
    const count = String(this.catalog.settings()[SettingKey.DIIA_SMS_BLOCK] ?? '');
    return { title, description, processingText: fillText(processingText, { count }) };
  }
}
