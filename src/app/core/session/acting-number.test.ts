import { EnvironmentInjector, createEnvironmentInjector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, Router, provideRouter } from '@angular/router';
import { of } from 'rxjs';
import { CallNumberService } from '../middleware/call-number.service';
import { DbService } from '../storage/db.service';
import { ActingNumber } from './acting-number';
import { SessionService } from './session.service';

const OWN = '671111111';
const SHOWN = { msisdn: '0672222222', role: 'PA' };

describe('ActingNumber', () => {
  let router: Router;
  let session: SessionService;
  let page: EnvironmentInjector;
  let acting: ActingNumber;
  /** For whom the guards of the other page asked. */
  let askedByGuard: string | null;

  const number = () => TestBed.inject(CallNumberService).of();

  beforeEach(async () => {
    localStorage.clear();
    TestBed.configureTestingModule({
      providers: [
        { provide: DbService, useValue: { insert: () => of(null) } },
        provideRouter([
          { path: 'details', children: [] },
          { path: 'other', canActivate: [() => !!(askedByGuard = number())], children: [] },
          { path: 'barred', canActivate: [() => false], children: [] },
        ]),
      ],
    });
    session = TestBed.inject(SessionService);
    session.setParentSession(OWN);
    session.setSession({ id: OWN });
    router = TestBed.inject(Router);
    await router.navigateByUrl('/details');
    page = createEnvironmentInjector(
      [ActingNumber, { provide: ActivatedRoute, useValue: router.routerState.root.firstChild }],
      TestBed.inject(EnvironmentInjector),
    );
    acting = page.get(ActingNumber);
    acting.takeOn(SHOWN);
  });

  it('holds while its page is shown, and not for what covers it', async () => {
    expect([number(), session.getAccessType()]).toEqual(['672222222', 'PA']);
    await router.navigateByUrl('/other');
    expect([askedByGuard, number(), session.getAccessType()]).toEqual([OWN, OWN, '']);
    // the numbers of the account arrive after the page was left
    acting.takeOn(SHOWN);
    expect(number()).toBe(OWN);
    await router.navigateByUrl('/details');
    expect(number()).toBe('672222222');
    await router.navigateByUrl('/barred');
    expect(number()).toBe('672222222');
    page.destroy();
    expect(number()).toBe(OWN);
  });

  it('ends the visit to another number as well, whose page acts for it again when it is back', async () => {
    const visited = { id: '673333333', role: 'MA' };
    session.visitAccount(visited, { id: OWN });
    acting.takeOn(visited);
    await router.navigateByUrl('/other');
    expect([askedByGuard, number(), session.getSession()]).toEqual([OWN, OWN, OWN]);
    await router.navigateByUrl('/details');
    expect([number(), session.getSession()]).toEqual(['673333333', OWN]);
  });

  it('is over when another number was taken into use', async () => {
    session.setSession({ id: '673333333' });
    await router.navigateByUrl('/details?phone=673333333');
    expect([number(), acting.account()]).toEqual(['673333333', null]);
  });
});
