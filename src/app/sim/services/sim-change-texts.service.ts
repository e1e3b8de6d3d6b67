/*
 * Turns failures of the SIM exchange into `SimChangeError` values that say how they are shown, and
 * fills the wording of the steps. `handleErrors` sorts a failure; `handleCodeErrors` and
 * `handleOrderErrors` build on it and adapt the result to the moment at which the failure came.
 * The verdict on a wrong code rests on shared state: `attemptCounter`, which callers raise, and
 * the end of the code's life. So `expectCode` has to run before a code is requested, and
 * `startCodeLife` once it was sent.
 */
import { Service, inject } from '@angular/core';
import { readFailure } from '../../core/common/failure-reader';
import { fillHtml } from '../../core/common/placeholders';
import { readPrice } from '../../core/common/readers';
import { MINUTE_MS } from '../../core/common/times';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { OrderEnd } from '../../core/orders/order';
import { OrderWordsService } from '../../core/orders/order-words.service';
import { RefusalService } from '../../core/orders/refusal.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { HttpErrorKind } from '../../core/tables/http';
import { LinkKey } from '../../core/tables/link-key';
import { OrderKind } from '../../core/tables/orders';
import { SettingKey } from '../../core/tables/setting-key';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { SimChangeEvent } from '../../device/analytics/tables/sim-event';
import {
  SIM_CHANGE_REFUSALS,
  SimChangeError,
  SimChangeErrorKey,
  SimChangeErrorView,
  SimSerialStep,
  SimStepParams,
} from '../tables/sim-change';

/**
 * The fallbacks for settings that the catalog does not have.
 */
const DEFAULT_CODE_MINUTES = 2;
const DEFAULT_ATTEMPTS = 3;
const DEFAULT_BLOCK_MINUTES = '60';
/** Minutes. A longer wait for the next code is reported to the analytics as a block. */
const SHORT_WAIT_MINUTES = 3;

/** Words every step of the exchange of a SIM card, and every way in which it can fail. */
@Service()
export class SimChangeTextsService {
  private readonly analytics = inject(AnalyticsService);
  private readonly catalog = inject(CatalogService);
  private readonly errors = inject(ErrorToasterService);
  private readonly refusals = inject(RefusalService);
  private readonly wording = inject(WordingService);
  private readonly words = inject(OrderWordsService);

  /** The address to which the code for a contract's number is sent. */
  email = '';
  /** How often the last code was entered. */
  attemptCounter = 0;
  /**
   * Infinity means that no life is being counted, so `wrongCode` cannot take the code for expired.
   */
  private codeEnd = Infinity;

  /** Another code was sent, so failed attempts with the last one do not count any more. */
  expectCode(): void {
    this.attemptCounter = 0;
    this.codeEnd = Infinity;
  }

  startCodeLife(): void {
    const minutes = this.number(SettingKey.SIM_CHANGE_OTP_EXPIRATION_TIME) || DEFAULT_CODE_MINUTES;
    this.codeEnd = Date.now() + minutes * MINUTE_MS;
  }

  getModalParams(step: SimSerialStep, isBusiness = false): SimStepParams {
    switch (step) {
      case SimSerialStep.SERIAL:
        return this.toStep('sim_card_hi_light', LinkKey.SIM_CHANGE_SERIAL_NUMBER_MODAL);
      case SimSerialStep.OTP: {
        const key = isBusiness ? LinkKey.SIM_CHANGE_B2B_OTP_MODAL : LinkKey.SIM_CHANGE_OTP_MODAL;
        return this.toStep('sms_hi_light', key, { email: this.email });
      }
      // Any further step gets the wording of success, so a new kind of step needs a case of its
      // own.
      default:
        return this.toStep('check_hi_light', LinkKey.SIM_CHANGE_RESULT_MODAL);
    }
  }

  /**
   * The order of the checks matters. A wrong code depends on attempts and time, so it goes first;
   * a 403 with `params` but without a key is a wait for the next code; whatever is left is looked
   * up by its key.
   */
  handleErrors(failure: unknown): SimChangeError {
    const { status, errorKey, text, body } = readFailure(failure);
    if (errorKey || text || Object.keys(body).length) {
      this.analytics.logEvent(SimChangeEvent.ERROR_SIM_CHANGE, { error_code: errorKey || text });
    }
    if (errorKey === SimChangeErrorKey.OTP_CHECK_FAILED) return this.wrongCode();
    const { params } = body;
    if (!errorKey && status === HttpErrorKind.ERROR_403 && params) return this.codeRefused(Object(params));
    return this.refusal(errorKey);
  }

  /** No code was sent: the serial number stays as it was typed, and can be sent again. */
  handleCodeErrors(failure: unknown): SimChangeError {
    const error = this.handleErrors(failure);
    const { errorKey } = readFailure(failure);
    // Only a modal whose key is not listed in `SIM_CHANGE_REFUSALS` is turned into a repeatable
    // error at the input. Listed reasons and results of another type pass unchanged.
    if (error.type !== SimChangeErrorView.MODAL || SIM_CHANGE_REFUSALS.has(errorKey)) return error;
    const usual = this.refusals.isUnsent(failure) ? 'disconnected' : 'sim-change.no-code';
    // Wording found for this very failure goes before the two usual texts. Icon and title stay
    // those of the original error.
    const description = this.refusals.findWording(failure)?.link ?? this.wording.getTranslation(usual);
    const params = { ...error.params, description };
    return { type: SimChangeErrorView.INPUT_ERROR, params, isRepeatable: true };
  }

  /** Like `handleCodeErrors`, for an order that was not accepted. */
  handleOrderErrors(end: OrderEnd): SimChangeError {
    if (end.state === 'withdrawn') return { type: SimChangeErrorView.WITHDRAWN };
    const failure = end.state === 'refused' ? end.failure : null;
    // An unsent order skips `handleErrors`, so it is not logged as a failed exchange, and takes
    // its words from `OrderWordsService` below.
    if (failure && !this.refusals.isUnsent(failure)) {
      const error = this.handleErrors(failure);
      // the field for the serial number, where such an error belongs, is closed by now
      return error.type === SimChangeErrorView.INPUT_ERROR
        ? { ...error, type: SimChangeErrorView.MODAL }
        : error;
    }
    const { name: title = '', link: description = '' } = this.words.describe(OrderKind.SIM, end) ?? {};
    // An end without a failure, such as an order whose outcome is not known, needs a modal; what
    // remains after it is the unsent order, for which a toast is enough.
    if (!failure) {
      const params = { icon: 'warning_hi_light', title, description };
      return { type: SimChangeErrorView.MODAL, params };
    }
    this.errors.show(description);
    return { type: SimChangeErrorView.TOASTER };
  }

  private refusal(errorKey: string): SimChangeError {
    // An empty or unlisted key ends in the default wording, so there is a text for every failure.
    const key = SIM_CHANGE_REFUSALS.get(errorKey) ?? LinkKey.SIM_CHANGE_ERROR_DEFAULT;
    if (key === LinkKey.SIM_CHANGE_ERROR_SERIAL_IS_NOT_FOUND) {
      this.analytics.logEvent(SimChangeEvent.ERROR_SIM_NUMBER);
    }
    return this.result(key);
  }

  private wrongCode(): SimChangeError {
    // Expiry goes before the count of attempts. Setting `codeEnd` back to Infinity makes it
    // reported once; a further failure with the same code goes on to the count.
    if (Date.now() >= this.codeEnd) {
      this.codeEnd = Infinity;
      return this.result(LinkKey.SIM_CHANGE_TIME_OTP_EXPIRED);
    }
    const permitted = this.number(SettingKey.SIM_CHANGE_PERMITTED_ATTEMPTS_QUANTITY_OTP) || DEFAULT_ATTEMPTS;
    // The caller has already counted the present failure. With 3 permitted, the first wrong code
    // gives 3 - 1 = 2 left, the second 1, and the third 0, which leads to the modal about the
    // block.
    const count = permitted - this.attemptCounter;
    if (count > 0) {
      const { link } = this.wording.getWording(LinkKey.SIM_CHANGE_ERROR_OTP_CHECK_FAILED);
      this.errors.show(fillHtml(link, { count }));
      return { type: SimChangeErrorView.TOASTER };
    }
    this.analytics.logEvent(SimChangeEvent.ERROR_OTP_LIMIT_HOUR);
    const blocked = this.catalog.settings()[SettingKey.SIM_CHANGE_BLOCKING_TIME_OTP];
    return this.result(LinkKey.SIM_CHANGE_ERROR_OTP_BLOCKED, {
      count: String(blocked || DEFAULT_BLOCK_MINUTES),
    });
  }

  /** The next code can be had only after a while; both times are seconds. */
  private codeRefused({ mandatoryDiff, generationDiff }: Record<string, unknown>): SimChangeError {
    // A difference of 600 seconds gives 10 minutes, which is above `SHORT_WAIT_MINUTES` and logged
    // as a block. 30 seconds round to 1 minute and are logged as a short wait. Below that the text
    // still says 1, never 0 or less.
    const seconds = (readPrice(mandatoryDiff) ?? 0) - (readPrice(generationDiff) ?? 0);
    const minutes = Math.round(seconds / 60);
    const isLong = minutes > SHORT_WAIT_MINUTES;
    this.analytics.logEvent(isLong ? SimChangeEvent.ERROR_OTP_LIMIT_HOUR : SimChangeEvent.ERROR_LIMIT_OTP);
    const params = this.toStep('warning_hi_light', LinkKey.SIM_CHANGE_ERROR_OTP_ATTEMPTS_EXHAUSTED, {
      count: Math.max(minutes, 1),
    });
    return { type: SimChangeErrorView.INPUT_ERROR, params };
  }

  private result(key: LinkKey, values = {}): SimChangeError {
    return { type: SimChangeErrorView.MODAL, params: this.toStep('warning_hi_light', key, values) };
  }

  /**
   * Placeholders are filled in the description only; the title is used as it stands.
   */
  private toStep(icon: string, key: LinkKey, values = {}): SimStepParams {
    const { name: title, link } = this.wording.getWording(key);
    return { icon, title, description: fillHtml(link, values) };
  }

  /**
   * Read anew at each call, so a changed setting counts at once. 0 stands for a missing or
   * unreadable value, which lets callers put their default behind `||`.
   */
  private number(key: SettingKey): number {
    return readPrice(this.catalog.settings()[key]) ?? 0;
  }
}
