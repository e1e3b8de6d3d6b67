import { Service, inject } from '@angular/core';
import { ConfirmationKind } from '../../core/tables/modal-role';
import { EventParams } from '../../device/analytics/analytics.service';
import { ConfirmEvent } from '../../device/analytics/tables/confirm-event';
import { ConfirmationEventsService } from '../../shell/confirmation/confirmation-events.service';
import { Acceptance } from './acceptance';

/** Tells the analytics how far an acceptance has come. */
@Service()
export class AcceptanceEventsService {
  private readonly events = inject(ConfirmationEventsService);

  log(event: ConfirmEvent, { kind, product, additions }: Acceptance, params: EventParams = {}): void {
    const gift = kind === ConfirmationKind.BONUS ? { bonus_name: product.name } : {};
    this.events.logEvent(event, kind, !!additions.isDeactivation, product, { ...gift, ...params });
  }
}
