import { Service, inject } from '@angular/core';
import {
  BehaviorSubject,
  Observable,
  ReplaySubject,
  Subject,
  catchError,
  defer,
  map,
  of,
  shareReplay,
  switchMap,
  take,
  tap,
  throwError,
  timeout,
} from 'rxjs';
import { EventStatusService } from '../../core/account/event-status.service';
import { afterDone } from '../../core/common/after-done';
import { readFailure } from '../../core/common/failure-reader';
import { SharedLoad } from '../../core/common/shared-load';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { ContentTechScreenService } from '../../core/middleware/content-tech-screen.service';
import { MwProfile } from '../../core/tables/mw-profile';
import { ProcessStatus } from '../../core/tables/process';
import { ServiceOrderField } from '../../core/tables/service-order';
import { OperationResultEvent } from '../../device/analytics/tables/common-event';
import { TopUpMoneyService } from '../../payments/services/top-up-money.service';
import { ChangeServiceParams } from '../tables/addon-change';
import { AddonServices } from '../tables/addon-services';
import { AddOnsService } from './add-ons.service';
import { AddonAvailabilityService } from './addon-availability.service';
import { AddonIssuesService } from './addon-issues.service';
import { AddonRowService } from './addon-row.service';
import { AddonsActivationService } from './addons-activation.service';
import { AddonsMapperService } from './addons-mapper.service';

/** The add-ons are there: they do not wait longer than this for the TV service. */
const PATIENCE = 1500;
/** An order is accepted, whether or not the phone can note it. */
const NOTE_PATIENCE = 5000;

/** Reads the add-on catalogue, and changes one add-on. */
@Service()
export class AddonsApiService {
  private readonly activation = inject(AddonsActivationService);
  private readonly api = inject(AddOnsService);
  private readonly availability = inject(AddonAvailabilityService);
  private readonly callNumber = inject(CallNumberService);
  private readonly eventStatus = inject(EventStatusService);
  private readonly issues = inject(AddonIssuesService);
  private readonly mapper = inject(AddonsMapperService);
  private readonly money = inject(TopUpMoneyService);
  private readonly row = inject(AddonRowService);
  private readonly techScreen = inject(ContentTechScreenService);

  /** An add-on was changed, or may have been: whoever shows add-ons asks for them again. */
  readonly changed$ = new Subject<void>();

  private readonly loads = new SharedLoad<AddonServices | null>();
  /** The change that is being noted in the stored catalogue, or was last. */
  private readonly note$ = new BehaviorSubject<Observable<unknown>>(of(null));
  private readonly orders = new SharedLoad<void>();

  /** The catalogue of the active number or of this one, once; null when nothing could be asked. */
  getServices(phone?: string): Observable<AddonServices | null> {
    if (phone) return this.read(phone);
    return this.loads.getForCurrent(
      () => this.callNumber.of(),
      (number) => this.load(number),
    );
  }

  /**
   * Orders the change and ends when the middleware has accepted it. It fails when nothing was changed, and when nobody
   * knows; what became of the order, the catalogue shows. Who orders the same again meanwhile waits for the first order.
   */
  changeService(params: ChangeServiceParams): Observable<void> {
    return defer(() => {
      const number = this.callNumber.of();
      const order = [number, params.serviceCode, params.state].join(' ');
      return this.orders.get(order, () => this.order(params));
    });
  }

  /** Shows in the catalogue what becomes of a change that is ordered in another way. */
  follow(order$: Observable<unknown>, params: ChangeServiceParams): Observable<void> {
    return defer(() => {
      const number = this.callNumber.of();
      const takeBack$ = this.activation.announce(params, number);
      return order$.pipe(
        switchMap(() => this.mark(params, number)),
        catchError((failure: unknown) => this.forget(failure, number, takeBack$)),
      );
    });
  }

  private order(params: ChangeServiceParams): Observable<void> {
    const order$ = this.api.changeService(params).pipe(
      switchMap((eventId) => this.hasFailed(eventId, params)),
      tap((hasFailed) => {
        if (hasFailed) throw new Error('The add-on was not changed');
      }),
    );
    return this.follow(order$, params);
  }

  private load(number: string): Observable<AddonServices | null> {
    return this.read().pipe(
      tap({
        next: (services) => {
          this.setTechScreen(number, !services);
          if (services && this.callNumber.of() === number) this.issues.report(services);
        },
        error: () => this.setTechScreen(number, true),
      }),
    );
  }

  /** What is asked before a change says nothing of it, and must not be stored over it: it is asked again. */
  private read(phone?: string): Observable<AddonServices | null> {
    return this.note$.pipe(
      switchMap((note$) => note$.pipe(switchMap(() => this.ask(phone)))),
      take(1),
    );
  }

  private ask(phone?: string): Observable<AddonServices | null> {
    return defer(() => {
      const refreshed = new ReplaySubject<void>(1);
      // what the active number has of TV is asked anew with its own catalogue alone
      (phone ? of(undefined) : this.availability.refresh()).subscribe(refreshed);
      return this.api.getServices(phone).pipe(
        switchMap((answer) =>
          refreshed.pipe(
            timeout({ first: PATIENCE, with: () => of(undefined) }),
            map(() => answer && this.mapper.mapServices(answer)),
          ),
        ),
      );
    });
  }

  private setTechScreen(number: string, isActive: boolean): void {
    if (this.callNumber.of() === number) {
      this.techScreen.setKeyRequest({ key: MwProfile.SERVICES, isActive });
    }
  }

  private hasFailed(eventId: string | number, { state }: ChangeServiceParams): Observable<boolean> {
    const { SERVICE_ACTIVATION, SERVICE_DEACTIVATION } = OperationResultEvent;
    const kind = state === ServiceOrderField.ADD ? SERVICE_ACTIVATION : SERVICE_DEACTIVATION;
    return this.eventStatus.follow(eventId, kind).pipe(map(({ status }) => status === ProcessStatus.FAILED));
  }

  private mark(
    { initialCode, serviceCode, state }: ChangeServiceParams,
    number: string | null,
  ): Observable<void> {
    const process = this.activation.getActivationProcess(state);
    const mark$ = defer(() =>
      this.activation.setActivationProcess(process, initialCode ?? serviceCode, number),
    );
    // a catalogue that was thrown away is asked for again: the middleware shows the change later
    const markNew$ = this.api.getServices(number ?? undefined).pipe(switchMap(() => mark$));
    return this.note(mark$.pipe(switchMap((row) => (row ? of(row) : markNew$)))).pipe(
      afterDone(() => this.money.refreshFigures(number ?? '')),
    );
  }

  /** Only a refusal leaves everything as it was. An order whose answer was lost may have been carried out. */
  private forget(failure: unknown, number: string | null, takeBack$: Observable<unknown>): Observable<never> {
    const { status } = readFailure(failure);
    const isRefusal = status >= 400 && status < 500;
    // a busy phone may still be writing that the order is under way, and would bring the catalogue back
    const askAnew$ = takeBack$.pipe(
      catchError(() => of(null)),
      switchMap(() => this.row.delete(number)),
    );
    return this.note(isRefusal ? takeBack$ : askAnew$).pipe(
      // a refusal takes no money
      afterDone(() => (isRefusal ? undefined : this.money.refreshFigures(number ?? ''))),
      switchMap(() => throwError(() => failure)),
    );
  }

  /** Whoever reads the catalogue meanwhile waits for the note. */
  private note(change$: Observable<unknown>): Observable<void> {
    const note$ = change$.pipe(
      timeout(NOTE_PATIENCE),
      // a cache that cannot be written must not make the change look failed
      catchError(() => of(null)),
      shareReplay(1),
    );
    this.note$.next(note$);
    return note$.pipe(map(() => this.changed$.next()));
  }
}
