/*
 * Turns the result of an eSIM step into the options of the screen that reports it. The fixed parts
 * come from a table keyed by result, title and text are looked up in the wordings, and a running
 * installation gets a screen of its own. Asking for a screen has effects: the result is stored,
 * and a pending one also postpones the change in the flow service. The stored result later decides
 * which analytics event is logged, so the screen must be asked for before that.
 */
import { Service, inject } from '@angular/core';
import { fillHtml } from '../../core/common/placeholders';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { EsimEvent } from '../../device/analytics/tables/sim-event';
import { FormatPhonePipe } from '../../kit/pipes/format-phone.pipe';
import { ESimStatusOptions } from '../../shell/confirmation-esim/e-sim-status-options';
import { OperationResultKind } from '../tables/e-sim';
import { installationScreen } from './installation-screen';
import { PresentationViewESimService } from './presentation-view-e-sim.service';

/**
 * A table entry names its wording instead of a title, because the texts are looked up at the
 * moment the screen is shown. An entry without `isSpinner` gets false from `getStatusOptions`.
 */
type StatusScreen = Omit<ESimStatusOptions, 'title' | 'isSpinner'> & {
  readonly wording: LinkKey;
  readonly isSpinner?: boolean;
};

const Kind = OperationResultKind;
const ok = { textButtonSubmit: 'buttons.ok', textButtonDecline: '' };

/**
 * Installation is left out, as `getStatusOptions` returns before it reaches the table. A new
 * result kind does not compile until the table has an entry for it.
 */
type Outcome = Exclude<OperationResultKind, typeof Kind.OPERATION_PENDING_ACTIVATE_E_SIM>;

const screens: Readonly<Record<Outcome, StatusScreen>> = {
  [Kind.OPERATION_CONFIRM]: {
    icon: 'esim_hi_dark',
    wording: LinkKey.E_SIM_ALMOST_DONE,
    textButtonSubmit: 'buttons.e-sim-install',
    textButtonDecline: 'buttons.e-sim-install-manually',
  },
  [Kind.OPERATION_PENDING]: {
    isSpinner: true,
    wording: LinkKey.E_SIM_RESERVE_SCREEN,
    textButtonSubmit: 'buttons.e-sim-close-continue',
    textButtonDecline: 'buttons.e-sim-close-continue-pending',
  },
  [Kind.OPERATION_SUCCESS]: { icon: 'check_hi_dark', wording: LinkKey.ESIM_FINAL_SCREEN, ...ok },
  [Kind.OPERATION_ERROR]: { icon: 'warning_hi_dark', wording: LinkKey.E_SIM_ERROR_RESERVE_SCREEN, ...ok },
  [Kind.OPERATION_ERROR_ACTIVATE_ESIM]: {
    icon: 'info_hi_dark',
    wording: LinkKey.E_SIM_ERROR_ACTIVATE_SCREEN,
    ...ok,
  },
};

/** What the eSIM page shows when a step has come to its end. */
@Service()
export class ESimStatusService {
  private readonly analytics = inject(AnalyticsService);
  private readonly flow = inject(PresentationViewESimService);
  private readonly formatPhone = inject(FormatPhonePipe);
  private readonly session = inject(SessionService);
  private readonly wording = inject(WordingService);

  /** The result that was shown last. */
  statusOperation: OperationResultKind | null = null;

  /** The screen for a result. It is remembered, so that `sendEventByStatus` knows what was put off. */
  getStatusOptions(kind: OperationResultKind): ESimStatusOptions {
    // Stored before the early return, so an installation replaces an earlier pending or confirm
    // result, and `sendEventByStatus` then logs nothing.
    this.statusOperation = kind;
    if (kind === Kind.OPERATION_PENDING_ACTIVATE_E_SIM) return installationScreen(this.wording);
    if (kind === Kind.OPERATION_PENDING) this.flow.postpone();
    const { wording, ...screen } = screens[kind];
    const { name: title, link } = this.wording.getWording(wording);
    // The default stands before the spread, so that the pending entry can still turn the spinner
    // on.
    return { isSpinner: false, ...screen, title, description: this.describe(kind, link) };
  }

  /** The subscriber puts the change off. */
  sendEventByStatus(): void {
    const { E_SIM_RESERVATION_CONTINUE_LATER, E_SIM_ALMOST_DONE_LATER } = EsimEvent;
    if (this.statusOperation === Kind.OPERATION_PENDING) {
      this.analytics.logEvent(E_SIM_RESERVATION_CONTINUE_LATER);
    }
    if (this.statusOperation === Kind.OPERATION_CONFIRM) this.analytics.logEvent(E_SIM_ALMOST_DONE_LATER);
  }

  /**
   * A failed reservation prefers the reason kept by the flow and falls back to the general
   * wording. A success fills the parent session's formatted number into the text.
   */
  private describe(kind: Outcome, link: string): string {
    if (kind === Kind.OPERATION_ERROR) return this.flow.textError || link;
    if (kind !== Kind.OPERATION_SUCCESS) return link;
    return fillHtml(link, { number: this.formatPhone.inText(this.session.getParentSession()) });
  }
}
