import { Service, inject } from '@angular/core';
import { Observable, ReplaySubject, Subject, defer, map, of, switchMap, take, tap, timeout } from 'rxjs';
import { TranslateService } from '@ngx-translate/core';
import { CountersService } from '../../core/account/counters.service';
import { EventStatusService } from '../../core/account/event-status.service';
import { afterDone } from '../../core/common/after-done';
import { SharedLoad } from '../../core/common/shared-load';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { OrderLedgerService } from '../../core/orders/order-ledger.service';
import { RefusedError } from '../../core/orders/refusal.service';
import { AddonServices } from '../../core/tables/addon-services';
import { OrderKind } from '../../core/tables/orders';
import { ProcessStatus } from '../../core/tables/process';
import { ServiceOrderField } from '../../core/tables/service-order';
import { ChangeServiceParams } from '../tables/addon-change';
import { AddOnsService } from './add-ons.service';
import { AddonAvailabilityService } from './addon-availability.service';
import { AddonIssuesService } from './addon-issues.service';
import { OrderedAddon, addonEvent, toOrder } from './addon-orders';
import { AddonsActivationService } from './addons-activation.service';
import { AddonsMapperService } from './addons-mapper.service';

/** Milliseconds for which the add-ons wait for the TV service. */
const PATIENCE = 1500;

export interface ChangeOptions {
  /** The number to order for. Without it, the one on view. */
  readonly number?: string;
  /** Emits when nobody waits for the end of the order any more. */
  readonly closed$?: Observable<unknown>;
  /** The order may be sent again, as carrying it out twice does no harm. */
  readonly isHarmless?: boolean;
  /** Called when the order is accepted, even if nobody waits any more. */
  readonly onAccepted?: () => void;
}

/** Reads the add-on catalogue, and changes one add-on. */
@Service()
export class AddonsApiService {
  private readonly activation = inject(AddonsActivationService);
  private readonly api = inject(AddOnsService);
  private readonly availability = inject(AddonAvailabilityService);
  private readonly callNumber = inject(CallNumberService);
  private readonly counters = inject(CountersService);
  private readonly eventStatus = inject(EventStatusService);
  private readonly issues = inject(AddonIssuesService);
  private readonly ledger = inject(OrderLedgerService);
  private readonly mapper = inject(AddonsMapperService);
  private readonly translate = inject(TranslateService);

  /** Emits when an add-on was changed, or may have been. Pages then load the add-ons again. */
  readonly changed$ = new Subject<void>();

  private readonly loads = new SharedLoad<AddonServices | null>();

  constructor() {
    this.changed$.subscribe(() => this.loads.outdate());
  }

  /** The catalogue of the active number or of this one, once; null when nothing could be asked. */
  getServices(phone?: string): Observable<AddonServices | null> {
    if (phone) return this.read(phone);
    return this.loads.getForCurrent(
      () => this.callNumber.of(),
      (number) => this.load(number),
    );
  }

  /** Orders the change. Answers whether the middleware has accepted it; whatever else has come of it was explained. */
  changeService(
    params: ChangeServiceParams,
    addon: OrderedAddon,
    { number = this.callNumber.of() ?? '', closed$, isHarmless, onAccepted }: ChangeOptions = {},
  ): Observable<boolean> {
    const send = () =>
      this.api.changeService(params, number).pipe(
        switchMap((answer) => (answer ? this.check(answer, params, number) : of(null))),
        afterDone((answer) => {
          if (answer) onAccepted?.();
        }),
      );
    const key = params.state === ServiceOrderField.REMOVE ? 'orders.add-on-removal' : 'orders.add-on';
    const name: string = this.translate.instant(key, { name: addon.name });
    return this.ledger.carryOut(
      {
        ...toOrder(params, addon, this.counters.counters),
        kind: OrderKind.ADDON,
        number,
        name,
        isHarmless,
        send,
      },
      closed$,
    );
  }

  private load(number: string): Observable<AddonServices | null> {
    return this.read().pipe(
      tap((services) => {
        if (services && this.callNumber.of() === number) this.issues.report(services);
      }),
    );
  }

  private read(phone?: string): Observable<AddonServices | null> {
    return defer(() => {
      const number = this.callNumber.of({ phone });
      const refreshed = new ReplaySubject<void>(1);
      // TV is only loaded for the active number
      (phone ? of(undefined) : this.availability.refresh()).subscribe(refreshed);
      return this.api.getServices(phone).pipe(
        switchMap((answer) =>
          refreshed.pipe(
            timeout({ first: PATIENCE, with: () => of(undefined) }),
            map(() => answer && this.mapper.mapServices(this.activation.withOpenOrders(answer, number))),
          ),
        ),
        take(1),
      );
    });
  }

  /** Reads the answer. An accepted order can still fail at once. */
  private check<T extends { readonly id?: string | number }>(
    answer: T,
    { state }: ChangeServiceParams,
    number: string,
  ): Observable<T> {
    return this.eventStatus.follow(answer.id, addonEvent(state), undefined, number).pipe(
      map(({ status }) => {
        if (status === ProcessStatus.FAILED) throw new RefusedError('The add-on was not changed');
        return answer;
      }),
    );
  }
}
