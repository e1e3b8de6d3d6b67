/*
 * Runs the service against a fake transporter, a fake row writer and a fake window, but with the
 * real drawer and its component in the document. The variables that the fakes read are set anew
 * before each test, and a test may change them midway, since they are read at the time of the
 * call. Tests of the drawer go through open(), which subscribes, waits for the component and hands
 * back ways to pick and submit.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { Observable, of, throwError } from 'rxjs';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { QuestionDrawerService } from '../../core/common/question-drawer.service';
import { TransporterService } from '../../core/middleware/transporter.service';
import { SessionService } from '../../core/session/session.service';
import { StorageService } from '../../core/storage/storage.service';
import { WINDOW } from '../../device/plugins/window';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { AccessLevel, RoleDrawerParams, RoleEntry } from '../tables/role';
import { RolesService } from './roles.service';

/**
 * Out of order, so the lists expected below also prove that the roles get sorted.
 */
const roles: readonly RoleEntry[] = [1, 3, 2, 6, 5, 4].map((order) => ({
  id: `id ${order}`,
  role: `role ${order}`,
  name: `Name ${order}`,
  description: '',
  order,
}));

describe('RolesService', () => {
  const calls: unknown[] = [];
  let answer: unknown;
  let handPicked: { msisdn: string } | null;
  let changedNumber: string | undefined;
  const ask = vi.fn(() => of(undefined));
  const openWindow = vi.fn();
  // Gets the change as a function and does not run it, so a test can apply it to a row of its own.
  const store = vi.fn((_row: string, _change: (record: object) => object) => of(null));
  let patched: () => Observable<unknown>;
  let service: RolesService;

  beforeEach(() => {
    vi.clearAllMocks();
    calls.length = 0;
    answer = { roles };
    patched = () => of({});
    handPicked = { msisdn: '380671112244' };
    const transporter = {
      // A GET delivers the current answer; whatever else is sent leaves its body and number behind
      // for the test to look at.
      of: (method: string, { body, phone }: { body: unknown; phone?: string }) => {
        if (method === 'GET') return of(answer);
        calls.push(body);
        changedNumber = phone;
        return patched();
      },
    };
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: CachedRowWriterService, useValue: { change: store } },
        { provide: QuestionDrawerService, useValue: { ask } },
        { provide: StorageService, useValue: { get: () => null } },
        { provide: TransporterService, useValue: transporter },
        { provide: WINDOW, useValue: { open: openWindow } },
        {
          provide: SessionService,
          useValue: {
            getHandPickedAccount: () => handPicked,
            getParentSession: () => '671112233',
            getSession: () => '671112233',
          },
        },
      ],
    });
    service = TestBed.inject(RolesService);
    // The drawer shows the list that this call keeps in the service. Without it there would be no
    // rows to pick.
    service.getRoles().subscribe();
  });
  // A drawer left open would be found by the querySelector of the next test.
  afterEach(() => TestBed.inject(DrawerService).dismiss());

  const open = async (params: RoleDrawerParams) => {
    const answers: unknown[] = [];
    service.handleRoleInformationModal(params).subscribe({
      next: (role) => answers.push(role?.name),
      error: () => answers.push('failed'),
    });
    // The component comes by a dynamic import, so it is not in the document right after the
    // subscription.
    await vi.waitFor(() => expect(document.querySelector('app-roles')).not.toBeNull());
    TestBed.tick();
    const drawer = document.querySelector('app-roles')!;
    const tap = (element: HTMLElement | null | undefined) => {
      element?.click();
      TestBed.tick();
    };
    return {
      answers,
      // Takes the first digit of a row, which is enough as long as the orders stay below 10. A row
      // without a digit would give 0.
      names: () => [...drawer.querySelectorAll('li')].map((row) => Number(row.textContent.match(/\d/))),
      pick: (index: number) => tap(drawer.querySelectorAll<HTMLElement>('rk-radio button')[index]),
      submit: () => tap(drawer.querySelector<HTMLElement>('rk-button[rk-primary] button')),
    };
  };

  it('keeps a role that does not come anew, but for its number only', () => {
    const read = () => {
      let role: string | undefined;
      service.getRoleByMSISDN().subscribe((record) => (role = record?.role));
      return role;
    };
    answer = { id: '4', name: 'User' };
    expect(read()).toBe('User');
    // Neither null nor an object without a name may wipe out the role that is known for this
    // number.
    answer = null;
    expect(read()).toBe('User');
    answer = {};
    expect(read()).toBe('User');
    // The answer is still empty, but the number is another one, so keeping the role would show it
    // for the wrong number.
    handPicked = { msisdn: '380501112255' };
    expect(read()).toBeUndefined();
  });

  it.each([
    [{}, [6, 5, 4, 3, 2, 1]],
    [{ sliceFromStart: true, sliceCount: 1 }, [5, 4, 3, 2, 1]],
    [{ sliceFromStart: false, sliceCount: 3 }, [6, 5, 4]],
    [{ sliceFromStart: false, sliceCount: -2 }, [6, 5, 4, 3]],
  ])('lists for %o the roles %o', async (params, expected) => {
    // Six rows, the highest first: a count of 1 from the start drops role 6, a count of 3
    // otherwise keeps 6, 5 and 4, and -2 leaves out the last two.
    expect((await open(params)).names()).toEqual(expected);
  });

  it('changes the role that was picked; the one that the number has is no pick', async () => {
    const { answers, pick, submit } = await open({
      type: AccessLevel.CHANGE,
      selectable: true,
      submitBtnText: 'ok',
      currentRole: { id: '', role: 'role 6' },
    });
    // Role 6 is marked as the current one, yet nobody picked it, so no PATCH may go out.
    submit();
    expect(calls).toEqual([]);
    // The rows run from 6 down, so index 1 is role 5.
    pick(1);
    submit();
    const value = { name: 'accessRole', value: 'id 5' };
    expect(calls).toEqual([[{ op: 'replace', path: '/accessRole', value }]]);
    expect(answers).toEqual(['Name 5']);
    // the stored row has the new role too, and marks it in the list
    const [row, change] = store.mock.lastCall!;
    // The row starts with role 6. After the change its id, its name and the characteristic called
    // value must all speak of role 5.
    const characteristic = [{ name: 'value', value: 'Name 6' }];
    expect([row, change({ id: 'id 6', name: 'role 6', characteristic })]).toEqual([
      '671112244.ROLE-CORP-MSISDN',
      { id: 'id 5', name: 'role 5', characteristic: [{ name: 'value', value: 'Name 5' }] },
    ]);
  });

  it('changes the role of the number that was looked at, though another page has covered it', async () => {
    const { pick, submit } = await open({ type: AccessLevel.CHANGE, selectable: true, submitBtnText: 'ok' });
    // From here on the number would resolve to the one of the session, ending in 33. The PATCH
    // must still carry the one ending in 44, settled when the drawer was opened.
    handPicked = null;
    pick(0);
    submit();
    expect(changedNumber).toBe('671112244');
  });

  it.each([
    ['was refused', () => throwError(() => ({ status: 500 }))],
    ['was never sent', () => of(null)],
  ])('leaves the stored role alone when the change %s', async (_how, answer) => {
    patched = answer;
    const drawer = await open({ type: AccessLevel.CHANGE, selectable: true, submitBtnText: 'ok' });
    drawer.pick(0);
    drawer.submit();
    // Both cases must end as an error for the caller, and the row writer must not have been
    // called.
    expect([drawer.answers, store.mock.calls]).toEqual([['failed'], []]);
  });

  it('asks for a role by e-mail, with every sign of its name', async () => {
    const { pick, submit } = await open({
      type: AccessLevel.NO_ACCESS,
      selectable: true,
      submitBtnText: 'ok',
    });
    pick(2);
    submit();
    // Parsing the address decodes the body. A plus sign left unescaped would come out as a space,
    // and the pattern below would not match.
    const address = new URL(openWindow.mock.lastCall?.[0]);
    expect(address.protocol).toBe('mailto:');
    expect(address.searchParams.get('body')).toMatch(/\+380671112233[^]*Name 4/);
    expect(calls).toEqual([]);
  });

  it('names the active number where only a call helps', () => {
    service.handleRoleInformationModal({ type: AccessLevel.CALL }).subscribe();
    // The mock is declared without parameters, so the type of its calls has to be forced.
    const [{ confirmationProperties }] = ask.mock.lastCall as unknown as [
      { confirmationProperties: unknown },
    ];
    expect(confirmationProperties).toMatchObject([{ product: { title: '067\u00a0111\u00a022\u00a033' } }]);
    expect(document.querySelector('app-roles')).toBeNull();
  });

  it.each([
    ['Holding Administrator', -1],
    ['User', 3],
    ['Nobody', -2],
  ])('ranks "%s" at %d', (role, index) => expect(service.getRoleIndex(role)).toBe(index));
});
