/*
 * Taps the back and close controls at a given address and checks where the app is sent. The router
 * is real, as the toolbar reads the query from it, while the NavController is a mock that records
 * calls. The mock and the token object are shared by the cases, so they are put back before each
 * one. The back arrow works asynchronously and its cases have to wait; the close control navigates
 * within the click.
 */
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { provideTranslateService } from '@ngx-translate/core';
import { EOkService } from '../../core/account/e-ok.service';
import { TokenService } from '../../core/session/token.service';
import { ToolbarType } from '../../core/tables/appearance';
import { EOK_CATEGORY_INTERNET } from '../../core/tables/e-ok';
import { Routes } from '../../core/tables/routes';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { authPageTransition } from '../../kit/transitions/auth-page.transition';
import { homePageTransition } from '../../kit/transitions/home-page.transition';
import { ToolbarComponent } from './toolbar.component';

describe('ToolbarComponent', () => {
  // By default `pop` answers true, which means that there was a page to go back to.
  const navigation = { pop: vi.fn(async () => true), navigateRoot: vi.fn() };
  const tokens = { isParentTokenExist: true };
  const home = Routes.main.pages.home.url;

  beforeEach(() => {
    // Clears the recorded calls, which would add up from case to case, but keeps what `pop`
    // answers.
    vi.clearAllMocks();
    tokens.isParentTokenExist = true;
    TestBed.configureTestingModule({
      providers: [
        provideRouter([{ path: '**', component: ToolbarComponent }]),
        provideTranslateService(),
        { provide: AnalyticsService, useValue: {} },
        { provide: NavController, useValue: navigation },
        { provide: TokenService, useValue: tokens },
      ],
    });
  });

  // Opens the address before the tap, since the toolbar looks up the query at that moment. It
  // doesn't wait for what the click sets off.
  const tap = async (control: 'back' | 'close', address: string, inputs: Record<string, unknown> = {}) => {
    await TestBed.inject(Router).navigateByUrl(address);
    const fixture = TestBed.createComponent(ToolbarComponent);
    // The inputs of a case come last and win over these, which make the back arrow show.
    const all = { toolbarType: ToolbarType.ACTIONS, isBackShow: true, ...inputs };
    for (const [name, value] of Object.entries(all)) fixture.componentRef.setInput(name, value);
    fixture.detectChanges();
    fixture.nativeElement.querySelector(`#toolbar-button-${control} button`).click();
  };

  // The two numbers are the expected calls of `pop` and `navigateRoot`. Home is the goal only if
  // the address has the redirect mark and no issue is left; with the mark and an issue the arrow
  // goes one page back.
  it.each([
    ['one page back', '/page', false, {}, 1, 0],
    ['back to the issues that are left', '/page?isEOkRedirect=true', true, {}, 1, 0],
    ['home once all issues are mended', '/page?isEOkRedirect=true', false, {}, 0, 1],
    ['nowhere when the screen decides', '/page', false, { isBackNavigationAvailable: false }, 0, 0],
  ])('the arrow leads %s', async (_, address, hasIssue, inputs, pops, roots) => {
    // Has to be set before the tap, when the toolbar asks whether issues are left.
    if (hasIssue) TestBed.inject(EOkService).setEOkData([EOK_CATEGORY_INTERNET]);
    await tap('back', address, inputs);
    // With the redirect mark, the service is loaded by a dynamic import first, so the calls would
    // be counted too early without this.
    await vi.dynamicImportSettled();
    expect(navigation.pop).toHaveBeenCalledTimes(pops);
    expect(navigation.navigateRoot.mock.calls.map(([url]) => url)).toEqual(roots ? [home] : []);
  });

  it('the arrow of the page that the app has started with leads home', async () => {
    // False means that there was no page to go back to. It holds for one call, so later cases get
    // true again.
    navigation.pop.mockResolvedValueOnce(false);
    await tap('back', '/page');
    // The way home is taken only after the answer of `pop`, when the tap has already returned, so
    // the check repeats until it holds.
    await vi.waitFor(() =>
      expect(navigation.navigateRoot).toHaveBeenCalledExactlyOnceWith(home, { animationDirection: 'back' }),
    );
  });

  it('the close control leads home', async () => {
    // No `url` is given, so the home page is the goal; the query plays no part here.
    await tap('close', '/page?other=1');
    expect(navigation.navigateRoot).toHaveBeenCalledExactlyOnceWith(home, {
      animation: homePageTransition,
      animationDirection: 'back',
    });
  });

  it('before sign-in it leads on to the page that the screen names', async () => {
    // The missing token changes only the animation and its direction. The address comes from the
    // `url` input.
    tokens.isParentTokenExist = false;
    await tap('close', '/page', { url: '/primary/auth/sign-in' });
    expect(navigation.navigateRoot).toHaveBeenCalledExactlyOnceWith('/primary/auth/sign-in', {
      animation: authPageTransition,
      animationDirection: 'forward',
    });
  });
});
