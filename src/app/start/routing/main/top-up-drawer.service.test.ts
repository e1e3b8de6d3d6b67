/*
 * Tests the top-up drawer from the outside: a test sends a request through RefillService and looks
 * at the drawer calls, the payment status and the remembered amount. Refill, shared bus and
 * storage are the injected services, with storage kept in memory, while session, account numbers,
 * drawers and questions are stubs. The stubs read the variables number and numbers at call time,
 * so a test can change them halfway. Timers are fake, which lets the wait for the numbers be
 * stepped through exactly.
 */
import { TestBed } from '@angular/core/testing';
import { Event, NavigationStart, Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { BehaviorSubject, NEVER, Observable, Subject, firstValueFrom, of, throwError } from 'rxjs';
import { RefillService } from '../../../core/account/refill.service';
import { RelatedPartyService } from '../../../core/account/related-party.service';
import { SharedService } from '../../../core/bus/shared.service';
import { QuestionDrawerService } from '../../../core/common/question-drawer.service';
import { OWN_NUMBER, SessionAccount } from '../../../core/session/session-account';
import { SessionService } from '../../../core/session/session.service';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { StorageService } from '../../../core/storage/storage.service';
import { provideMemoryStorage } from '../../../core/storage/testing/memory-storage';
import { Routes } from '../../../core/tables/routes';
import { StorageKey } from '../../../core/tables/storage-key';
import { ModuleDrawerInjectorService } from '../../../kit/drawer/module-drawer-injector.service';
import { MigrationResumptionService } from '../../../migration/services/migration-resumption.service';
import { TopUpDrawerService } from './top-up-drawer.service';

describe('TopUpDrawerService', () => {
  const initRefill = vi.fn();
  const chooseTopUp = vi.fn(() => of(false));
  // A question that stays open unless a test replaces this answer.
  const ask = vi.fn((): Observable<unknown> => NEVER);
  const account$ = new BehaviorSubject<SessionAccount | null>(null);
  let number: string;
  let numbers: Observable<unknown>;
  let refill: RefillService;

  beforeEach(() => {
    vi.useFakeTimers();
    // This drops the recorded calls but keeps the implementations, so a return value set with
    // mockReturnValue lasts into later tests.
    vi.clearAllMocks();
    // Reset before start() below, because the service takes the number in use at that moment as
    // its baseline and clears the amount once a different one follows.
    number = '671112233';
    TestBed.configureTestingModule({
      providers: [
        TopUpDrawerService,
        provideMemoryStorage(new Map()),
        { provide: MigrationResumptionService, useValue: { chooseTopUp } },
        {
          provide: CatalogConstants,
          useValue: { topUpTechScreen: () => '', topUpTechScreenModal: () => null },
        },
        { provide: ModuleDrawerInjectorService, useValue: { initRefill } },
        { provide: QuestionDrawerService, useValue: { ask } },
        { provide: RelatedPartyService, useValue: { getParentData: () => numbers } },
        {
          provide: SessionService,
          useValue: {
            getSession: () => number,
            getParentSession: () => '671112233',
            get isParentSession() {
              return number === '671112233';
            },
            selectedAccount$: account$,
          },
        },
        { provide: TranslateService, useValue: { instant: (key: string) => `text of ${key}` } },
      ],
    });
    refill = TestBed.inject(RefillService);
    TestBed.inject(TopUpDrawerService).start();
  });
  afterEach(() => vi.useRealTimers());

  // The first request starts the 1500 ms wait at 0. The second, at 1200, is ignored, so the wait
  // runs out at 1500 and the drawer is open by 2400. Had the second request restarted the wait, it
  // would last until 2700 and isOpening would still be true. The list falls back to the number in
  // use, 671112233 with 380 in front, followed by the entry for another number.
  it('opens one drawer for all taps while the numbers are slow, and a new one once it was closed', () => {
    const closed = new Subject<void>();
    initRefill.mockReturnValue(closed);
    numbers = NEVER;
    refill.setTopUpState();
    vi.advanceTimersByTime(1200);
    refill.setTopUpState();
    expect(refill.isOpening()).toBe(true);
    vi.advanceTimersByTime(1200);
    expect(refill.isOpening()).toBe(false);
    expect(initRefill).toHaveBeenCalledTimes(1);
    expect(initRefill.mock.lastCall?.[0].bindings.phones).toMatchObject([{ id: '380671112233' }, { id: '' }]);

    // Completing the drawer stream lets exhaustMap accept requests again. The numbers now come
    // synchronously, so no timer has to be advanced.
    closed.complete();
    numbers = of({ relatedParty: [{ id: '380671112244' }] });
    refill.setTopUpState();
    expect(initRefill.mock.lastCall?.[0].bindings.phones).toMatchObject([{ id: '380671112244' }, { id: '' }]);
  });

  // The own number is labelled with the translated key, another one with the text stored in its
  // account. The failing request leads to this fallback at once, without the time limit.
  it.each([
    ['671112233', OWN_NUMBER, `text of ${OWN_NUMBER}`],
    ['671112244', 'Мама', 'Мама'],
  ])('names the number on view, %s, when the others do not come', (active, text, expected) => {
    initRefill.mockReturnValue(NEVER);
    number = active;
    account$.next({ id: active, text });
    numbers = throwError(() => new Error('no connection'));
    refill.setTopUpState();
    expect(initRefill.mock.lastCall?.[0].bindings.phones[0].text).toBe(expected);
  });

  // A null account also falls back to the number in use, so the flow reaches the drawer, whose
  // failure opens the notice instead. The payment status turns false when the notice closes, not
  // when it opens, and the amount of 300 is back to 0 by then.
  it('says that there are no top-ups while the payments are not there', () => {
    numbers = of(null);
    initRefill.mockReturnValue(throwError(() => new Error('no drawer module')));
    const closed = new Subject<void>();
    ask.mockReturnValueOnce(closed);
    const payments: boolean[] = [];
    TestBed.inject(SharedService)
      .getPaymentStatus()
      .subscribe((isPaid) => payments.push(isPaid));
    refill.setTopUpState({ cost: 300 });
    expect(ask).toHaveBeenCalledTimes(1);
    closed.complete();
    expect(payments).toEqual([false]);
    const amount = vi.fn();
    refill.getTopUpValue().subscribe(amount);
    expect(amount).toHaveBeenCalledExactlyOnceWith(0);
  });

  // The first emission repeats the same number, so distinctUntilChanged drops it and 120 stays.
  // The second arrives with 671112244 in use, and the amount becomes 0.
  it('asks for nothing for a number that another one lacked', async () => {
    refill.setTopUpState({ cost: 120, isOpenTopUp: false });
    account$.next(null);
    expect(await firstValueFrom(refill.getTopUpValue())).toBe(120);
    number = '671112244';
    account$.next(null);
    expect(await firstValueFrom(refill.getTopUpValue())).toBe(0);
  });

  it('lets nobody wait for a payment that goes to the account of a new contract', async () => {
    TestBed.inject(StorageService).set(StorageKey.MIGRATION_RESUMPTION, {});
    // The wait begins before the request, so that the status cannot be missed. An empty object is
    // truthy and therefore counts as a trace of a contract, which makes the service ask;
    // chooseTopUp answers false, and the flow stops before the drawer.
    const isPaid = firstValueFrom(TestBed.inject(SharedService).getPaymentStatus());
    refill.setTopUpState();
    expect(await isPaid).toBe(false);
    expect(initRefill).not.toHaveBeenCalled();
  });

  it('asks nothing of whoever has gone on to the contract while the question was on its way', async () => {
    TestBed.inject(StorageService).set(StorageKey.MIGRATION_RESUMPTION, {});
    const isPaid = firstValueFrom(TestBed.inject(SharedService).getPaymentStatus());
    refill.setTopUpState();
    const { url } = Routes.connections.pages.prpToPopMigration;
    // The event is pushed straight into the router's stream, so nothing really navigates. It
    // arrives while the import is still pending, ends the question and leaves the default answer
    // false.
    (TestBed.inject(Router).events as Subject<Event>).next(new NavigationStart(1, url));
    expect(await isPaid).toBe(false);
    // Waiting for the same import and draining the timers gives a late call the chance to happen;
    // without this the last check could pass too early.
    await import('../../../migration/services/migration-resumption.service');
    await vi.runAllTimersAsync();
    expect(chooseTopUp).not.toHaveBeenCalled();
  });
});
