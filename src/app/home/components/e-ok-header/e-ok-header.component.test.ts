import { ComponentFixture, TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { TranslateService, provideTranslateService } from '@ngx-translate/core';
import { BehaviorSubject, NEVER } from 'rxjs';
import { EOkService } from '../../../core/account/e-ok.service';
import { SharedService } from '../../../core/bus/shared.service';
import { SessionAccount } from '../../../core/session/session-account';
import { SessionService } from '../../../core/session/session.service';
import { EOkState, EOkStateValue, EOkTitleKey } from '../../../core/tables/e-ok';
import { Routes } from '../../../core/tables/routes';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { ThemeService } from '../../../device/appearance/theme.service';
import { EOkHeaderComponent } from './e-ok-header.component';

const PENDING: EOkStateValue = { state: EOkState.PENDING, isIssueState: true };
const OK: EOkStateValue = { state: EOkState.OK, isIssueState: false };
const MUM = { id: '380671112244', text: '<b>Мама</b>' };

describe('EOkHeaderComponent', () => {
  const account$ = new BehaviorSubject<SessionAccount | null>(null);
  const state$ = new BehaviorSubject(OK);
  const theme = {
    isRouteHomeOrEokPage: false,
    setLogo: vi.fn(),
    setStatusBarStyle: vi.fn(),
    setThemeParams: vi.fn(),
  };
  let fixture: ComponentFixture<EOkHeaderComponent>;
  let diagnostics: EOkService;

  const after = async (milliseconds: number) => {
    await vi.advanceTimersByTimeAsync(milliseconds);
    fixture.detectChanges();
    return fixture.nativeElement.querySelector('.title')?.textContent.trim();
  };
  const start = (state: EOkStateValue) => {
    state$.next(state);
    fixture = TestBed.createComponent(EOkHeaderComponent);
  };

  beforeEach(() => {
    vi.useFakeTimers();
    account$.next(MUM);
    theme.isRouteHomeOrEokPage = false;
    const session = {
      getSelectedAccount: () => account$,
      getSession: () => '671112233',
      isParentSession: true,
    };
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        { provide: SessionService, useValue: session },
        { provide: ThemeService, useValue: theme },
      ],
    });
    diagnostics = TestBed.inject(EOkService);
    vi.spyOn(diagnostics, 'getEOkState').mockReturnValue(state$);
  });
  afterEach(() => vi.useRealTimers());

  it('greets, says that the number is checked, tells the result and then whose number it is', async () => {
    start(PENDING);
    expect(await after(250)).toBe(EOkTitleKey.GREETINGS);
    expect(await after(1500)).toBe(EOkTitleKey.CHECK_IN_PROGRESS);
    diagnostics.setEOkTitleOnHomePage('', 0);
    expect(await after(5000)).toBe(EOkTitleKey.CHECK_IN_PROGRESS);

    diagnostics.setEOkTitleOnHomePage(EOkTitleKey.ACCOUNT_IS_FINE, 0);
    state$.next(OK);
    expect(await after(250)).toBe(EOkTitleKey.ACCOUNT_IS_FINE);
    expect(await after(3000)).toBe(MUM.text);
  });

  it('has the colours of an issue when it appears only after the way to home', () => {
    vi.spyOn(TestBed.inject(Router), 'url', 'get').mockReturnValue(Routes.main.pages.home.url);
    start(PENDING);
    expect(theme.isRouteHomeOrEokPage).toBe(true);
    expect(theme.setThemeParams).toHaveBeenCalled();
  });

  it('gives way to the name also when a busy phone is late with the greeting', async () => {
    vi.spyOn(diagnostics, 'getEOkState').mockReturnValue(NEVER);
    start(OK);
    diagnostics.setEOkTitleOnHomePage('', 100);
    expect(await after(1000)).toBe(MUM.text);
  });

  it('an issue that was found stays', async () => {
    start(PENDING);
    await after(2000);
    diagnostics.setEOkTitleOnHomePage(EOkTitleKey.FOUND_AN_ISSUE, 0);
    await after(250);
    diagnostics.setEOkTitleOnHomePage('', 0);
    expect(await after(5000)).toBe(EOkTitleKey.FOUND_AN_ISSUE);
  });

  it('follows a switch to another number, but not a look at its details', async () => {
    TestBed.inject(TranslateService).setTranslation('en', {});
    start(OK);
    expect(await after(4000)).toBe(MUM.text);
    const shared = TestBed.inject(SharedService);
    shared.isSilentSwitchingAccounts$.next(true);
    account$.next({ id: '671112255', text: 'Планшет' });
    expect(await after(0)).toBe(MUM.text);

    shared.isSilentSwitchingAccounts$.next(false);
    account$.next({ id: '671112233' });
    expect(await after(0)).toBe('my-numbers.my-number');
    expect(fixture.nativeElement.querySelector('#current_mobile_number').textContent).toContain(
      '067 111 22 33',
    );
  });

  it('shows whose number it is also when that changes while a title does', async () => {
    start(OK);
    await after(4000);
    diagnostics.setEOkTitleOnHomePage(EOkTitleKey.ACCOUNT_IS_FINE, 0);
    await after(100);
    account$.next({ id: '671112255', text: 'Планшет' });
    expect(await after(1000)).toBe('Планшет');
    expect(fixture.nativeElement.querySelector('.title').style.opacity).toBe('1');
  });
});
