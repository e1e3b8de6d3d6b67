/*
 * Checks the rules behind a number's page: the message for a blocked number, the kind of role
 * drawer, and the renaming of a number in a personal account. The first two are plain functions
 * tested with tables of cases. The renaming runs the real service against a fake transporter and a
 * map in place of the database, so a test can look at both the request sent and the stored list
 * that follows from it.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, of } from 'rxjs';
import { AccessLevel } from '../../auth/tables/role';
import { Blockers } from '../../blocks/tables/blockers';
import { FakeTransporter, refuse } from '../../core/middleware/testing/fake-transporter';
import { SessionService } from '../../core/session/session.service';
import { DbService } from '../../core/storage/db.service';
import { RelatedPartyRole } from '../../core/tables/related-party';
import { B2bCharacteristicsService } from './b2b-characteristics.service';
import { blockingMessage } from './blocking-message';
import { roleDrawerType } from './role-drawer-type';

const own = { serviceCode: 'POPFRBLKUSER', description: 'на ваше прохання' };
/**
 * The placeholder stands here twice, so a message in which only the first one is filled fails the
 * test.
 */
const grace = { serviceCode: 'FRBLKFIN', description: 'на {{cost}} грн, лише {{cost}}' };

// Each row gives a title, the blockers, the balance and the expected message. A barring that
// merely could be set gives no message. A balance of -12.4 becomes a cost of 13: the sign is
// dropped and the rest rounded up, since rounding to the nearest would give 12. The space before
// the currency is expected as a non-breaking one. Without a balance there is no cost to name, so
// the message stays empty.
it.each<[string, Omit<Blockers, 'id'> | null, number | null, string]>([
  ['nothing is known', null, 10, ''],
  ['a number that could be blocked', { barrings: [{ ...own, canBlock: true }] }, 10, ''],
  ['one that its owner has blocked', { barrings: [{ ...own, canUnblock: true }] }, null, own.description],
  [
    'one without money',
    { graceBarring: true, graceBarrings: [grace], barrings: [{ ...own, canBlock: true }] },
    -12.4,
    'на 13\u00a0грн, лише 13',
  ],
  ['one whose balance is not known', { graceBarring: true, graceBarrings: [grace] }, null, ''],
])('says why a number is blocked: %s', (_, blockers, balance, message) => {
  expect(blockingMessage(blockers && { id: '380671111111', ...blockers }, balance)).toBe(message);
});

describe('roleDrawerType', () => {
  const { CONTRACT_ADMINISTRATOR, PA_ADMINISTRATOR, NUMBER_ADMINISTRATOR, USER } = RelatedPartyRole;
  const { HOLDING_ADMINISTRATOR } = RelatedPartyRole;

  // The columns are title, expected type, the owner's role, the number's role, `isOwn` and
  // `isPersonalAccount`. Some rows form pairs: CONTRACT_ADMINISTRATOR over USER gives CHANGE in a
  // personal account but CALL for a linked number.
  it.each<[string, AccessLevel, string, string, boolean, boolean]>([
    [
      'an administrator changes the role of a lower number',
      AccessLevel.CHANGE,
      CONTRACT_ADMINISTRATOR,
      USER,
      false,
      true,
    ],
    ['an equal one, too', AccessLevel.CHANGE, PA_ADMINISTRATOR, PA_ADMINISTRATOR, false, true],
    ['but not that of a higher one', AccessLevel.CALL, PA_ADMINISTRATOR, CONTRACT_ADMINISTRATOR, false, true],
    [
      'nor of the head of the holding',
      AccessLevel.CALL,
      HOLDING_ADMINISTRATOR,
      HOLDING_ADMINISTRATOR,
      false,
      true,
    ],
    ['nor of a linked number', AccessLevel.CALL, CONTRACT_ADMINISTRATOR, USER, false, false],
    [
      'who has few rights writes for more',
      AccessLevel.NO_ACCESS,
      NUMBER_ADMINISTRATOR,
      NUMBER_ADMINISTRATOR,
      true,
      true,
    ],
    ['who has enough calls', AccessLevel.CALL, PA_ADMINISTRATOR, PA_ADMINISTRATOR, true, false],
  ])('%s', (_, type, owner, role, isOwn, isPersonalAccount) => {
    // Apart from the head of the holding all roles get the same order here. The rows with
    // PA_ADMINISTRATOR as owner, which expect CHANGE for an equal and CALL for a higher role,
    // therefore show that the role itself is compared.
    const order = role === HOLDING_ADMINISTRATOR ? '6' : '3';
    expect(roleDrawerType({ owner, number: { id: '1', role, order }, isOwn, isPersonalAccount })).toBe(type);
  });
});

describe('B2bCharacteristicsService', () => {
  const transporter = new FakeTransporter();
  // Key of the stored list. Its parts repeat the parent session faked below and the
  // `accountNumber` and `offset` of `account`; if one of them changes, the key must change too, or
  // the renaming finds no list to update.
  const row = '501111111.GET-FILTERED-BILLING-ACCOUNT-TAGS.300000000017.100';
  // Builds one entry of that list: '502222222' becomes the id '380502222222'.
  const listed = (number: string, ...characterictics: object[]) => ({
    relatedParty: [{ id: `380${number}`, characterictics }],
  });
  // The number is written with a leading zero on purpose: the service has to turn 0502222222 into
  // 380502222222 for the request and find the same number in the list.
  const account = { msisdn: '0502222222', text: 'Склад', accountNumber: '300000000017', offset: 100 };
  let rows: Map<string, unknown>;

  // The transporter is shared by the tests, so its answer is reset, or a refusal set in one test
  // would carry over to the next.
  beforeEach(() => {
    transporter.answer = () => ({});
    rows = new Map();
    const db = {
      find: (key: string) => of(rows.has(key) ? { data: rows.get(key), expireTime: '' } : null),
      insert: (key: string, data: unknown) => {
        rows.set(key, data);
        return of(data);
      },
    };
    TestBed.configureTestingModule({
      providers: [
        transporter.provider,
        { provide: DbService, useValue: db },
        { provide: SessionService, useValue: { getParentSession: () => '501111111' } },
      ],
    });
  });

  // The service is injected at the call, after the module is configured. `firstValueFrom`
  // subscribes and turns a failure into a rejected promise.
  const rename = (previous?: string) =>
    firstValueFrom(TestBed.inject(B2bCharacteristicsService).updateName(account, previous));

  // No previous name is given, so the operation is 'add'. The stored list holds two numbers, and
  // the first must come out unchanged.
  it('names a number, and shows the name in the list of its account', async () => {
    const name = { name: 'subscriberName', value: 'Склад' };
    const iccid = { name: 'iccid', value: '89380' };
    rows.set(row, [listed('501111111', iccid), listed('502222222', iccid)]);
    await rename();
    const { request } = transporter.last;
    expect([request.url.split('?')[1], request.body]).toEqual([
      'childMsisdn=380502222222',
      [
        {
          op: 'add',
          path: '/characteristic/-',
          value: { name: 'MYTL:B2B:SUBSCRIBER-NAME', value: 'Склад' },
        },
      ],
    ]);
    // Polls, because the list may be stored only after the renaming has already resolved.
    await vi.waitFor(() =>
      expect(rows.get(row)).toEqual([listed('501111111', iccid), listed('502222222', iccid, name)]),
    );
  });

  // The map is empty here, so a missing list must not make the renaming fail. A previous name
  // turns the operation into 'replace'. An answer of null counts as a failure just as a status of
  // 500 does.
  it('has named a number whose account was never listed, and none when the operator refuses', async () => {
    await expect(rename('Офіс')).resolves.toEqual({});
    expect(transporter.last.request.body).toMatchObject([{ op: 'replace' }]);
    transporter.answer = () => refuse(500);
    await expect(rename('Офіс')).rejects.toMatchObject({ status: 500 });
    transporter.answer = () => null;
    await expect(rename('Офіс')).rejects.toThrow();
  });
});
