/*
 * Takes one PageBalanceComponent through its life: first load, later change, switch of number,
 * failed load, refresh and a balance known beforehand. The stubs share `selectedAccount$`,
 * `balance$` and `answer`, and each step builds on the state that the step before has left, so the
 * order matters.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { BehaviorSubject, Subject } from 'rxjs';
import { CountersService } from '../../core/account/counters.service';
import { ContentTechScreenService } from '../../core/middleware/content-tech-screen.service';
import { SessionService } from '../../core/session/session.service';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { PageBalanceComponent } from './page-balance.component';

describe('PageBalanceComponent', () => {
  it('shows the money of the active number only, also when it changes later', () => {
    const selectedAccount$ = new BehaviorSubject({ id: '671111111' });
    const balance$ = new BehaviorSubject(0);
    // Replaced before the refresh because a Subject that has failed hands its error at once to
    // whoever subscribes later. `getAllowances` returns the one that is current when the component
    // asks.
    let answer = new Subject<unknown>();
    const counters = {
      balance$,
      knownBalance: undefined as number | undefined,
      getAllowances: () => answer,
    };
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: AnalyticsService, useValue: {} },
        { provide: CountersService, useValue: counters },
        {
          provide: SessionService,
          useValue: {
            getSelectedAccount: () => selectedAccount$,
            // Read from the same subject, so the id has already changed when the account emits.
            // The component loads again only when this id differs from the last.
            getSession: () => selectedAccount$.value.id,
          },
        },
      ],
    });
    const fixture = TestBed.createComponent(PageBalanceComponent);
    const shown = () => {
      fixture.detectChanges();
      return fixture.nativeElement.querySelector('#product-balance')?.textContent;
    };
    const load = (amount: number) => {
      // The component turns to `balance$` once the answer holds a readable amount, and then gets
      // its latest value straight away.
      balance$.next(amount);
      answer.next({ mainBalance: { remainingValue: { amount } } });
    };

    expect(shown()).toBeUndefined();
    load(10);
    expect(shown()).toBe('10.00');
    balance$.next(7.5);
    expect(shown()).toBe('7.50');

    answer = new Subject();
    selectedAccount$.next({ id: '672222222' });
    expect(shown()).toBeUndefined();
    // While loading the balance is undefined and there is no amount at all. After the failure it
    // is null, which shows as a dash.
    expect(fixture.nativeElement.querySelector('.amount')).toBeNull();
    answer.error({ status: 500 });
    expect(shown()).toBeUndefined();
    expect(fixture.nativeElement.querySelector('.amount').textContent).toContain('–');

    answer = new Subject();
    TestBed.inject(ContentTechScreenService).setHandleRefresh(true);
    load(12);
    expect(shown()).toBe('12.00');

    // A known balance is shown before any answer and outlives the failure: 30 stays where the
    // earlier failure gave a dash.
    counters.knownBalance = 30;
    selectedAccount$.next({ id: '673333333' });
    expect(shown()).toBe('30.00');
    answer.error({ status: 500 });
    expect(shown()).toBe('30.00');
  });
});
