/*
 * Checks what the actions of the number page do to the shown number, its role, the session and the
 * drawers. All services around `NumberDetailsActionsService` are plain doubles that outlive the
 * single test. The state double uses real signals, so a test puts an account in, calls an action
 * and reads the result from the same signals. Answers of the camera and of the role dialog are set
 * by each test before it calls the action.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { NEVER, Observable, Subject, of, throwError } from 'rxjs';
import { RolesService } from '../../auth/services/roles.service';
import { AccessLevel, ChosenRole, UserRole } from '../../auth/tables/role';
import { RelatedPartyService } from '../../core/account/related-party.service';
import { StatisticService } from '../../core/account/statistic.service';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { CameraService } from '../../device/camera/camera.service';
import { WidgetsService } from '../../device/widgets/widgets.service';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { B2bCharacteristicsService } from './b2b-characteristics.service';
import { NumberDetailsActionsService } from './number-details-actions.service';
import { NumberDetailsState } from './number-details-state';
import { NumberOrdersService } from './number-orders.service';
import { PanelActionsService } from './panel-actions.service';
import { ShownNumber } from './shown-number.service';

/**
 * The two kinds of number that renaming tells apart: a linked one with only an `id`, and one of a
 * personal account with an `msisdn` and an `accountNumber`.
 */
const MUM: ShownNumber = { id: '380671112244', text: 'Мама', role: 'MA', avatar: 'old' };
const DRIVER: ShownNumber = { msisdn: '0501112255', role: 'PA', accountNumber: '300000000017', offset: 100 };
const user: ChosenRole = { id: '4', role: 'User', name: 'Користувач', description: '', order: 2 };

describe('NumberDetailsActionsService', () => {
  const camera = { handleActionSheet: vi.fn(), loadingPictureProcess: () => NEVER };
  // The drawer never emits, as if it stayed open. The options are recorded, so a test can take the
  // callback out of the bindings and call it itself.
  const drawers = { init: vi.fn((_component: unknown, _options: { bindings: unknown }) => new Subject()) };
  const explain = vi.fn();
  const panel = { explainLimit: vi.fn() };
  const openHome = vi.fn();
  // Read through a function when the action asks, so a test can change it after the doubles have
  // been registered.
  let isOnView = true;
  const relatedParty = {
    getAvatar: () => of('stored'),
    initChanges: vi.fn(),
    setPhoneName: vi.fn(() => of({})),
  };
  // Remembers the number in use. Tests overwrite `number` to act as if somebody had switched or
  // signed out in the meantime.
  const session = {
    changeSessionTrigger$: NEVER,
    isParentSession: false,
    number: '' as string | null,
    getSession: () => session.number,
    // Keeps only the `id`, so an account without one would leave null.
    setSession: ({ id }: ShownNumber) => (session.number = id ?? null),
    renameAccount: vi.fn(),
  };
  const roles = { handleRoleInformationModal: vi.fn(), getRoleIndex: (role?: string) => (role ? 3 : -2) };
  // The declared return type lets the mock be passed around as any observable, not just as one of
  // an empty object.
  const updateName = vi.fn((): Observable<unknown> => of({}));
  const details = {
    selectedAccount: signal<ShownNumber | null>(MUM),
    // The last nine digits, with `msisdn` preferred to `id`: `380671112244` gives `671112244`, and
    // `0501112255` gives `501112255`.
    number: () => (details.selectedAccount()?.msisdn ?? details.selectedAccount()?.id ?? '').slice(-9),
    countOfRelatedParty: signal(3),
    userRole: signal<UserRole | null>(null),
    isParent: () => false,
    isSpinnerEnabled: signal(false),
    modalRoleType: AccessLevel.CHANGE,
    sessionRole: undefined,
  };
  let actions: NumberDetailsActionsService;

  // The signals are shared by all tests, so the account and the role are put back here. Without
  // that, a test would start with the number or role that the one before it left.
  beforeEach(() => {
    vi.clearAllMocks();
    details.selectedAccount.set(MUM);
    details.userRole.set(null);
    TestBed.configureTestingModule({
      providers: [
        NumberDetailsActionsService,
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        { provide: B2bCharacteristicsService, useValue: { updateName } },
        { provide: CameraService, useValue: camera },
        { provide: DrawerService, useValue: drawers },
        { provide: ErrorToasterService, useValue: { explain } },
        { provide: NumberDetailsState, useValue: details },
        { provide: NumberOrdersService, useValue: { openHome, isOnView: () => isOnView } },
        { provide: PanelActionsService, useValue: panel },
        { provide: RelatedPartyService, useValue: relatedParty },
        { provide: RolesService, useValue: roles },
        { provide: SessionService, useValue: session },
        { provide: StatisticService, useValue: { set: () => of(true) } },
        { provide: TranslateService, useValue: { instant: (key: string) => key } },
        { provide: WidgetsService, useValue: { changeNumberMA: vi.fn() } },
        { provide: WordingService, useValue: { getWording: (key: string) => ({ name: key, link: key }) } },
      ],
    });
    // Created only after all doubles are registered, as the service injects them when it is built.
    actions = TestBed.inject(NumberDetailsActionsService);
  });
  // Restores the clock even if the test with fake timers fails halfway, so that later tests do not
  // run on a stopped one.
  afterEach(() => vi.useRealTimers());

  // The three answers mean different things: a text is the new picture, null leaves the old one,
  // and an empty text brings back the one from `getAvatar`.
  it.each([
    ['a new picture', 'new', 'new'],
    ['nothing chosen', null, 'old'],
    ['a phone that allows no photos', '', 'stored'],
  ])('shows after %s the right picture', (_what, answer, shown) => {
    camera.handleActionSheet.mockReturnValue(of(answer));
    actions.handleCamera();
    expect(details.selectedAccount()?.avatar).toBe(shown);
  });

  // The picture arrives only after another number has been selected. `toBe` compares the object
  // itself, so even a copy of `DRIVER` with the same fields would fail.
  it('keeps a picture to the number that it was taken for', () => {
    const picture = new Subject<string>();
    camera.handleActionSheet.mockReturnValue(picture);
    actions.handleCamera();
    details.selectedAccount.set(DRIVER);
    picture.next('of mum');
    expect(details.selectedAccount()).toBe(DRIVER);
  });

  // The dialog answers with the same role both times; `modalRoleType` alone decides. With
  // NO_ACCESS the role in the state stays null, which reads as undefined here.
  it.each([
    ['was given', AccessLevel.CHANGE, 'User'],
    ['was only asked for', AccessLevel.NO_ACCESS, undefined],
  ])('shows a role that %s as it is', (_how, type, shown) => {
    details.modalRoleType = type;
    roles.handleRoleInformationModal.mockReturnValue(of(user));
    actions.handleOpenRoleRequest();
    expect(details.userRole()?.role).toBe(shown);
  });

  it('says why a role was not given', () => {
    roles.handleRoleInformationModal.mockReturnValue(throwError(() => ({ status: 500 })));
    actions.handleOpenRoleRequest();
    // The wording double gives back the key as the link, so the second argument shows which text
    // was asked for.
    expect(explain).toHaveBeenCalledExactlyOnceWith({ status: 500 }, 'mwServerError');
  });

  // The action sets the session at once and opens the home page later. In between, the test
  // changes who uses the app or whether the page is still shown; only the first case may open the
  // home page.
  it.each([
    ['opens the home page of the number', MUM.id, true, 1],
    ['calls nobody away from a page that was opened since', MUM.id, false, 0],
    ['leaves whoever uses another number by then alone', '673333333', true, 0],
    ['leaves whoever has signed out by then alone', null, true, 0],
  ])('takes a number into use, and %s', (_what, inUse, isStillShown, pages) => {
    // Must come before the action, or its delay would be started on the real clock and advancing
    // the fake one would not reach it.
    vi.useFakeTimers();
    isOnView = isStillShown;
    actions.handleSwitchingAccount();
    expect(session.number).toBe(MUM.id);
    session.number = inUse ?? null;
    vi.advanceTimersByTime(3000);
    // The spinner has to be off in all four cases, including those in which no page is opened.
    expect([openHome.mock.calls.length, details.isSpinnerEnabled()]).toEqual([pages, false]);
  });

  // The limit lies between the two counts: with 18 numbers the drawer opens once and nothing is
  // refused, with 19 it stays shut and the limit is explained once.
  it.each([
    [18, 0],
    [19, 1],
  ])('with %d numbers refuses another one %d times', (count, refusals) => {
    details.countOfRelatedParty.set(count);
    actions.handleNumberAdding();
    expect([drawers.init.mock.calls.length, panel.explainLimit.mock.calls.length]).toEqual([
      1 - refusals,
      refusals,
    ]);
  });

  // `sent` is a function because the mock's last call exists only after the rename. The undefined
  // in the second case is the previous name, which `DRIVER` does not have.
  it.each([
    ['linked', MUM, () => relatedParty.setPhoneName.mock.lastCall, [{ id: MUM.id, text: 'Дача' }]],
    ['of an account', DRIVER, () => updateName.mock.lastCall, [{ ...DRIVER, text: 'Дача' }, undefined]],
  ])('renames a number that is %s where its name is kept', (_which, account, sent, expected) => {
    details.selectedAccount.set(account);
    actions.handleNameEdition();
    const { carryOut } = drawers.init.mock.lastCall![1].bindings as {
      carryOut: (name: string) => Observable<unknown>;
    };
    // The name is given with spaces around it and expected without them, both in the request and
    // in the shown account. Subscribing matters, as the drawer double never does so itself.
    carryOut(' Дача ').subscribe();
    expect(sent()).toEqual(expected);
    expect(details.selectedAccount()?.text).toBe('Дача');
  });
});
