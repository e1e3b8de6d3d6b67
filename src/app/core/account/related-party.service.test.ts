import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { Observable, firstValueFrom, of } from 'rxjs';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { LanguageService } from '../../device/appearance/language.service';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { FakeTransporter, refuse } from '../middleware/testing/fake-transporter';
import { SessionService } from '../session/session.service';
import { WordingService } from '../settings/wording.service';
import { OPEN_DATABASE } from '../storage/database';
import { DbService } from '../storage/db.service';
import { memoryDatabase } from '../storage/testing/memory-database';
import { HttpMethod } from '../tables/http';
import { PictureService } from './picture.service';
import { RelatedPartyEntry, RelatedPartyRecord } from './related-party';
import { RelatedPartyService } from './related-party.service';

const [OWNER, MOM, NEW] = ['380671111111', '380672222222', '380673333333'];
const ROW = '671111111.RELATED-PARTY';
const mom = { id: MOM, text: 'Mom' };
const account = (...others: RelatedPartyEntry[]): RelatedPartyRecord => ({
  id: OWNER,
  relatedParty: [...others, { id: OWNER, text: 'Olena Ivanivna' }],
});

describe('RelatedPartyService', () => {
  const transporter = new FakeTransporter();
  const toaster = { init: vi.fn() };
  const pictures = { get: vi.fn((number: string, isLinked: boolean) => of(`${number} ${isLinked}`)) };
  let service: RelatedPartyService;
  let session: SessionService;
  let server: RelatedPartyRecord;

  const outcome = <T>(work: Observable<T>) => firstValueFrom(work).catch(() => 'failed' as const);
  const sent = (method: HttpMethod) => transporter.calls.filter((call) => call.method === method);
  const patch = () => sent('PATCH').at(-1)!.request;
  const storeRow = (record: RelatedPartyRecord) => TestBed.inject(DbService).insert(ROW, record, 2);
  const storedNumbers = async () => {
    const row = await firstValueFrom(TestBed.inject(DbService).find<RelatedPartyRecord>(ROW));
    return row?.data.relatedParty?.map(({ id }) => id);
  };
  const shownNumbers = async () =>
    (await firstValueFrom(service.getParentData()))?.relatedParty?.map(({ id }) => id);

  beforeEach(async () => {
    localStorage.clear();
    vi.clearAllMocks();
    transporter.calls.length = 0;
    server = account(mom);
    transporter.answer = ({ method, request }) => {
      if (method === 'GET') return server;
      return request.url.includes('one-time-password') ? { id: 'c&1' } : server;
    };
    TestBed.configureTestingModule({
      providers: [
        transporter.provider,
        { provide: OPEN_DATABASE, useValue: async () => memoryDatabase() },
        { provide: ToasterService, useValue: toaster },
        { provide: DrawerService, useValue: {} },
        { provide: PictureService, useValue: pictures },
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        { provide: LanguageService, useValue: { getLanguage: () => 'en' } },
        {
          provide: TranslateService,
          useValue: { instant: (key: string) => (key === 'disconnected' ? key : 'My number') },
        },
        { provide: WordingService, useValue: { getWording: (key: string) => ({ link: key }) } },
      ],
    });
    session = TestBed.inject(SessionService);
    session.setParentSession('671111111');
    session.setSession({ id: OWNER });
    service = TestBed.inject(RelatedPartyService);
    await firstValueFrom(TestBed.inject(DbService).createDb());
  });

  it('puts the own number first, then names, names that begin like numbers, and numbers without a name', async () => {
    const names = ['2nd SIM', 'anna', undefined, ' Work', 'Bob', ''];
    server = account(...names.map((text, index) => ({ id: `38067000000${index}`, text })));
    const record = await firstValueFrom(service.getParentData());
    expect(record?.relatedParty?.map(({ text }) => text)).toEqual([
      'My number',
      'anna',
      'Bob',
      ' Work',
      '2nd SIM',
      undefined,
      '',
    ]);
  });

  it('an account that lists no numbers has its own', async () => {
    server = { id: OWNER, relatedParty: null };
    expect(await shownNumbers()).toEqual([OWNER]);
  });

  it('lists a number that is looked at without being part of the account, for as long as that lasts', async () => {
    session.setSession({ id: NEW });
    expect(await shownNumbers()).toEqual([OWNER, MOM, '673333333']);
    session.setSession({ id: MOM });
    expect(await shownNumbers()).toEqual([OWNER, MOM]);
    expect(sent('GET')).toHaveLength(1);
  });

  it.each([
    ['an SMS code', { otp: '12 3', type: 'otp' }, '?otp.value=12%203&otp.id=c%261&puk='],
    ['a PUK', { otp: false, puk: '12345678', type: 'puk' }, '?otp.value=&otp.id=c%261&puk=12345678'],
  ] as const)(
    'adds a number that is proved by %s, even when nobody hears of it',
    async (_by, proof, query) => {
      const { answer } = transporter;
      transporter.answer = (call) => (call.request.url.includes('interaction') ? refuse(500) : answer(call));
      await firstValueFrom(storeRow(account(mom)));
      await firstValueFrom(service.getPhoneOtp('067 333-33-33'));
      const added = await outcome(service.setPhoneData('add', { phone: '0673333333', ...proof }));
      expect(patch().url.split('/self')[1]).toBe(query);
      expect(patch().body).toEqual([
        { op: 'add', path: '/related-phone/-', value: { id: NEW, text: '', imageUrl: '' } },
      ]);
      expect(added).toMatchObject({ id: OWNER });
      expect(await storedNumbers()).toEqual([MOM, OWNER, NEW]);
      expect(service.newPhoneData).toEqual({ id: NEW, role: 'MA', text: '' });
      expect(service.changes$.value).toBe(true);
    },
  );

  it('asks for the list after an addition that no stored list can follow', async () => {
    server = account(mom, { id: NEW });
    const added = await outcome(service.setPhoneData('add', { phone: NEW, otp: '1234' }));
    expect(added).toEqual(server);
    expect(service.changes$.value).toBe(true);
  });

  it.each([
    ['add', 'is refused with 500', 500, 'loginMaError'],
    // the caller that removes a number tells the result itself
    ['remove', 'is refused with 500', 500, undefined],
    ['add', 'is refused with 503', 503, 'mwServerError'],
    ['add', 'was never sent', 0, 'disconnected'],
    ['add', 'finds the session closed', 401, undefined],
  ] as const)('leaves the stored list alone when an order to %s %s', async (op, _what, status, text) => {
    await firstValueFrom(storeRow(account(mom)));
    transporter.answer = () => (status ? refuse(status) : null);
    expect(await outcome(service.setPhoneData(op, { phone: NEW }))).toBe('failed');
    expect(toaster.init.mock.calls.map(([{ content }]) => content)).toEqual(text ? [text] : []);
    expect(await storedNumbers()).toEqual([MOM, OWNER]);
  });

  it.each([
    ['the active number', MOM, ['Mama']],
    ['another number', OWNER, []],
  ])('renames %s', async (_which, active, announced) => {
    session.setSession({ id: active });
    const names: unknown[] = [];
    session.selectedAccount$.subscribe((selected) => names.push(selected?.text));
    server = account({ id: MOM, text: 'Mama' });
    await outcome(service.setPhoneName({ id: MOM, text: ' Mama ' }));
    expect(patch().body).toEqual([
      { op: 'replace', path: `/relatedParty/${MOM}`, value: { id: MOM, text: 'Mama', imageUrl: '' } },
    ]);
    expect(names.slice(1)).toEqual(announced);
    expect(service.newPhoneData?.text).toBe('Mama');
    expect(await storedNumbers()).toEqual([MOM, OWNER]);
  });

  it('removes a number on the server, then from the stored list', async () => {
    await firstValueFrom(storeRow(account(mom)));
    await outcome(service.setPhoneData('remove', { phone: MOM }));
    expect(patch().body).toEqual([{ op: 'remove', path: `/relatedParty/${MOM}` }]);
    expect(service.changes$.value).toBe(false);
    await outcome(service.deletePhoneData({ id: MOM }));
    expect(await storedNumbers()).toEqual([OWNER]);
    expect(service.changes$.value).toBe(true);
  });

  it('has nothing to forget without a stored list', async () => {
    expect(await outcome(service.deletePhoneData(mom))).toBeNull();
    expect(service.changes$.value).toBe(false);
  });

  it.each([
    ['067 111 11 11', `${OWNER} false`],
    [MOM, `${MOM} true`],
    ['', ''],
  ])('finds the picture of "%s"', async (number, picture) => {
    expect(await outcome(service.getAvatar(number))).toBe(picture);
  });
});
