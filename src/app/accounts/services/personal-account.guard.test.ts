/*
 * Runs the guard once for each row of a table and checks both where the user is sent and whether
 * the page may be entered. A row overrides parts of a stub session and supplies the answer to the
 * role request. The navigation and error stubs write to one shared list, whose first entry, or
 * else the guard's own answer, has to equal the expected outcome.
 */
import { TestBed } from '@angular/core/testing';
import { ActivatedRouteSnapshot, Router, RouterStateSnapshot } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { Observable, firstValueFrom, of, throwError } from 'rxjs';
import { RolesService } from '../../auth/services/roles.service';
import { MarketingCategoryService } from '../../core/account/marketing-category.service';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { personalAccountGuard } from './personal-account.guard';

/**
 * Fails on subscription, so the error travels through the guard's stream to its catchError.
 */
const failed = () => throwError(() => ({ status: 500 }));

describe('personalAccountGuard', () => {
  it.each([
    ['a prepaid number goes home', { isPOP: false, isParenPOP: false }, of({ role: 'User' }), 'home'],
    ['the owner of accounts enters', {}, of({ role: 'Contract Administrator' }), true],
    ['also while looking at a prepaid number', { isPOP: false }, of({ role: 'PA Administrator' }), true],
    ['a user may ask for access', {}, of({ role: 'User' }), 'personal-account-no-access'],
    [
      'so may the administrator of one number',
      {},
      of({ role: 'Number Administrator' }),
      'personal-account-no-access',
    ],
    ['without a role the owner enters', {}, of(undefined), true],
    ['a role that is not known lets nobody in, and is explained', {}, failed(), 'explained'],
  ])('%s', async (_, segments, role: Observable<unknown>, outcome) => {
    const ways: string[] = [];
    // Cuts off the common start of the address, so that the table can name a page briefly, as in
    // 'home'.
    const go = (url: string) => ways.push(url.replace('/primary/main/', ''));
    const session = {
      isPOP: true,
      isParenPOP: true,
      // With a segment present the guard does not ask MarketingCategoryService, whose stub has no
      // methods.
      getSessionSegment: () => 'POP',
      ...segments,
    };
    const provide = (token: unknown, useValue: unknown) => ({ provide: token, useValue });
    TestBed.configureTestingModule({
      providers: [
        provide(SessionService, session),
        provide(RolesService, { getRoleByMSISDN: () => role }),
        provide(MarketingCategoryService, {}),
        provide(NavController, { navigateRoot: go, navigateForward: go }),
        provide(Router, { navigated: true }),
        provide(ErrorToasterService, { explain: () => ways.push('explained') }),
        provide(WordingService, { getWording: () => ({}) }),
      ],
    });
    // The guard calls inject(), which throws outside an injection context.
    const entry = TestBed.runInInjectionContext(() =>
      personalAccountGuard({} as ActivatedRouteSnapshot, {} as RouterStateSnapshot),
    );
    const isAllowed = await firstValueFrom(entry as Observable<boolean>);
    // A row that expects 'home' finds it as the first entry, and the next line then demands false
    // from the guard. A row that expects true needs an empty list.
    expect(ways[0] ?? isAllowed).toBe(outcome);
    expect(isAllowed).toBe(outcome === true);
  });
});
