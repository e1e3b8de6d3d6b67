/*
 * Runs `SessionService` and `TokenService` on real `localStorage`, with just the database replaced
 * by a stub that answers every lookup with one stored account. The owner signs in before each
 * case, as the service drops what it learns of a number while nobody is signed in. The cases then
 * switch, visit and rename numbers, and compare what the getters, the selected account and the
 * database stub have received. The last case shares the sign-in with the token store, which checks
 * whom an answer belongs to.
 */
import { computed } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, of } from 'rxjs';
import { DbService } from '../storage/db.service';
import { SessionService } from './session.service';
import { TokenService } from './token.service';

const OWNER = '671111111';
const LINKED = '672222222';

describe('SessionService', () => {
  const stored = { id: LINKED, text: 'Мама' };
  const insert = vi.fn(() => of(null));
  let session: SessionService;

  beforeEach(() => {
    localStorage.clear();
    insert.mockClear();
    const db = { insert, find: () => of({ data: stored }) };
    TestBed.configureTestingModule({ providers: [{ provide: DbService, useValue: db }] });
    session = TestBed.inject(SessionService);
    session.setParentSession(OWNER);
  });

  it('shows a number however it is written, with the access that it has in the account', () => {
    // Picked first, so that the switch below has something to drop: a pick left in force would go
    // before the stored access type.
    session.setHandPickedAccount({ id: '673333333' });
    session.setSession({ msisdn: `380${LINKED}`, role: 'MA', accountNumber: '123' });
    expect([session.getSession(), session.getAccessType(), session.accountNumber]).toEqual([
      LINKED,
      'MA',
      '123',
    ]);
    expect(session.getHandPickedAccount()).toBeNull();
    // The role is passed but not kept: `setSession` stores an empty access type when the number
    // equals the parent one.
    session.setSession({ id: OWNER, role: 'MA' });
    expect([session.isParentSession, session.getAccessType()]).toEqual([true, '']);
  });

  it('keeps segment and plan of every number apart', () => {
    const seen = [OWNER, LINKED, '673333333'].map((id, index) => {
      session.setSession({ id });
      // Read before this number's own write, so a null for the second and third number shows that
      // nothing leaked over from the one before.
      const before = session.getSegment();
      session.setSegment(index === 1 ? 'POP' : 'PRP');
      session.setTariffPlan(`plan ${index}`);
      return [before, session.isPOP, session.isParenPOP];
    });
    expect(seen).toEqual([
      [null, false, false],
      [null, true, false],
      [null, false, false],
    ]);
    session.setSession({ id: LINKED });
    expect([session.isPOP, session.getTariffPlan(), session.getTariffPlan(true)]).toEqual([
      true,
      'plan 1',
      'plan 0',
    ]);
  });

  it('keeps nothing that is learned of a number after the sign-out', () => {
    session.clearSessions();
    // The number is given outright, yet `write` stops at the missing parent session and the
    // storage stays empty.
    session.setTariffPlan('late', OWNER);
    expect(localStorage).toHaveLength(0);
  });

  it('lets a screen follow what is learned of the number', () => {
    session.setSession({ id: OWNER });
    const isPostpaid = computed(() => session.isPOP);
    // This first read matters: a computed value is lazy, and without a cached false the later true
    // would prove nothing about the revision signal that `read` depends on and `write` raises.
    expect(isPostpaid()).toBe(false);
    session.setSegment('POP', OWNER);
    expect(isPostpaid()).toBe(true);
  });

  it('begins with the account that the last run ended with', async () => {
    expect(await firstValueFrom(session.getSelectedAccount())).toEqual(stored);
    session.setSession({ id: OWNER, text: 'Я' });
    expect(await firstValueFrom(session.getSelectedAccount())).toEqual({ id: OWNER, text: 'Я' });
  });

  it('knows the way back from a number whose details are open, until another one is chosen', () => {
    const [owner, linked] = [{ id: OWNER }, { id: LINKED }];
    session.setSession(owner);
    session.visitAccount(linked, owner);
    // A visit out of a visit: `linked` is passed as the current account, but the owner that is
    // already kept as the way back wins.
    session.visitAccount({ id: '673333333' }, linked);
    expect([session.getSession(), session.originalAccount]).toEqual(['673333333', owner]);
    session.setSession(linked);
    expect(session.originalAccount).toBeNull();
  });

  it('leads back to a number of a personal account as such, also when only the number itself is known', () => {
    session.setSession({ id: LINKED, role: 'PA', accountNumber: '300000000017' });
    // Role and account number are missing here; `visitAccount` takes them from the session before
    // `setSession` overwrites both.
    session.visitAccount({ id: OWNER }, { id: LINKED });
    expect(session.originalAccount).toEqual({ id: LINKED, role: 'PA', accountNumber: '300000000017' });
  });

  it('remembers the new name of the number in use, and of the one that the home page leads back to', () => {
    const renamed = { id: `380${LINKED}`, text: 'Мама' };
    session.setSession({ id: LINKED, text: '' });
    session.renameAccount(renamed);
    expect(insert).toHaveBeenLastCalledWith('currentAccount', renamed);
    // The session is now the owner's, so renaming the linked number changes the kept way back and
    // publishes nothing.
    session.visitAccount({ id: OWNER }, { id: LINKED, text: '' });
    session.renameAccount(renamed);
    expect(session.originalAccount?.text).toBe('Мама');
    expect(session.selectedAccount$.value).toEqual({ id: OWNER });
    // Has no `id`, so the number has to be found through `msisdn`, here with a leading zero.
    const driver = { msisdn: `0${LINKED}`, role: 'PA', text: 'Водій' };
    session.setSession(driver);
    session.renameAccount({ ...driver, text: 'Склад' });
    expect(session.selectedAccount$.value?.text).toBe('Склад');
  });

  it("takes no token for somebody else's number, and none for an answer without one", () => {
    const tokens = TestBed.inject(TokenService);
    const answer = (number: string) => ({ access_token: number, expires_in: 300, user_key: `380${number}` });
    // Once the owner's token exists, `setToken` compares the `user_key` of each further answer
    // with the number asked for.
    tokens.setToken(answer(OWNER), OWNER);
    expect(tokens.setToken(answer(OWNER), LINKED)).toBeNull();
    expect(tokens.getToken(LINKED, false)).toEqual({});
    expect(tokens.setToken(answer(LINKED), LINKED)).toMatchObject({ access_token: LINKED });
    // The key fits this time, so the answer gets as far as `store`, which removes the token kept a
    // moment ago because there is no new one.
    expect(tokens.setToken({ user_key: LINKED }, LINKED)).toBeNull();
    expect(tokens.getToken(LINKED, false)).toEqual({});
  });
});
