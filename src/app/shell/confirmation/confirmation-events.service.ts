/*
 * Turns an answer into one analytics event, made of a name and parameters. The analytics service
 * first gives the subject for the kind of question, and a kind without one is not logged at all.
 * The name is then put together from button, subject and direction, while the parameters depend on
 * the kind and, for plans, on the session.
 */
import { Service, inject } from '@angular/core';
import { SessionService } from '../../core/session/session.service';
import { ConfirmationProduct } from '../../core/tables/confirmation-step';
import { PaymentSchema } from '../../core/tables/customer';
import { ConfirmationKind } from '../../core/tables/modal-role';
import { AnalyticsService, EventParams } from '../../device/analytics/analytics.service';
import { ActivationSuffix, ConfirmEvent, ConfirmSubject } from '../../device/analytics/tables/confirm-event';

/** Tells the analytics how a question was answered. */
@Service()
export class ConfirmationEventsService {
  private readonly analytics = inject(AnalyticsService);
  private readonly session = inject(SessionService);

  /** `extra` is added to the parameters that describe the product. */
  logEvent(
    button: ConfirmEvent,
    kind: ConfirmationKind | undefined,
    isDeactivation: boolean,
    product: ConfirmationProduct = {},
    extra: EventParams = {},
  ): void {
    // Compared with undefined and not just tested for truth, so that a kind with the value 0 would
    // still be looked up.
    const subject = kind !== undefined && this.analytics.getEventName(kind);
    if (!subject) return;
    const direction = isDeactivation ? ActivationSuffix.DEACTIVATION : ActivationSuffix.ACTIVATION;
    // A bonus is exchanged, not switched on or off, so its name carries no direction.
    const suffix = kind === ConfirmationKind.BONUS ? '' : direction;
    // `extra` comes last and wins where both have the same key.
    const params = { ...this.params(kind, product), ...extra };
    this.analytics.logEvent(toEventName(button, subject, suffix), params);
  }

  private params(kind: ConfirmationKind, product: ConfirmationProduct): EventParams {
    switch (kind) {
      case ConfirmationKind.PLAN:
      case ConfirmationKind.RTM_PLAN:
        return {
          code: product.id,
          type: product.isRTM ? 'RTM' : 'Default',
          tariff_class: this.session.isPOP ? PaymentSchema.POP : PaymentSchema.PRP,
        };
      case ConfirmationKind.ADD_ONS:
        return { addons_name: product.name, code: product.id };
      case ConfirmationKind.RTM_FRIENDS:
        return { offerTitle: product.offerHeader1 };
      default:
        return {};
    }
  }
}

/**
 * Only names from the drawer get the modal prefix and an underscore before the button: confirming
 * the deactivation of an add-on gives `R_modal_addons_deactivation_confirm`. ACTION_DRAWER leaves
 * the direction out.
 */
function toEventName(button: ConfirmEvent, subject: ConfirmSubject, suffix: string): string {
  switch (button) {
    // the button on the page itself, not one in the drawer
    case ConfirmEvent.CONFIRM_BUTTON:
      return button + subject + suffix;
    case ConfirmEvent.ACTION_DRAWER:
      return `${ConfirmEvent.CONFIRM_MODAL}${subject}_${button}`;
    default:
      return `${ConfirmEvent.CONFIRM_MODAL}${subject}${suffix}_${button}`;
  }
}
