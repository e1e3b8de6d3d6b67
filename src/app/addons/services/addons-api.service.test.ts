/*
 * Tests how the add-on catalogue is read, sorted and changed, from the service down to a fake
 * transporter that answers by request profile. Around it stand an in-memory database, in-memory
 * storage and a stubbed session, so that stored rows and open orders behave as they would between
 * two reads. The variables at the top of the suite are the levers: the stubs read most of them at
 * call time, so a test may change the number, the catalogue or an answer halfway. The first part
 * covers reading, the nested suite covers ordering a change and what is shown afterwards.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { NEVER, firstValueFrom, of } from 'rxjs';
import { CountersService } from '../../core/account/counters.service';
import { EOkService } from '../../core/account/e-ok.service';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { FakeTransporter, refuse } from '../../core/middleware/testing/fake-transporter';
import { OrderEnd } from '../../core/orders/order';
import { ORDER_FOLLOWERS } from '../../core/orders/order-follower';
import { OrderWordsService } from '../../core/orders/order-words.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogService, Settings } from '../../core/settings/catalog.service';
import { OPEN_DATABASE } from '../../core/storage/database';
import { DbService } from '../../core/storage/db.service';
import { memoryDatabase } from '../../core/storage/testing/memory-database';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { ServiceState } from '../../core/tables/addon';
import { AddonItem } from '../../core/tables/addon-item';
import { AddonServices } from '../../core/tables/addon-services';
import { OrderKind } from '../../core/tables/orders';
import { ServiceOrderField } from '../../core/tables/service-order';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { ESIM } from '../../device/plugins/esim';
import { AnsweredAddon, QualificationItem } from '../tables/qualification';
import { AddOnsService } from './add-ons.service';
import { AddonFollowerService } from './addon-follower.service';
import { AddonsApiService } from './addons-api.service';
import { TarnelloTvService } from './tarnello-tv.service';

const OWNER = '671111111';
/**
 * The session stub describes this number as 'POP' with category '1750', unlike the owner, so that
 * mixed-up numbers show in the request headers.
 */
const OTHER = '672222222';

/**
 * Short form of a catalogue entry: fields of the product itself, plus three that `item` puts where
 * the middleware would have them.
 */
interface Offered extends Partial<AnsweredAddon> {
  readonly id: string;
  /**
   * Becomes `qualificationItemResult` beside the product; QUALIFIED if left out, which means on
   * offer and not active.
   */
  readonly result?: ServiceState;
  /**
   * Turned into the list of name and value pairs that the middleware sends, so { priority: '9' }
   * becomes one pair.
   */
  readonly values?: Readonly<Record<string, unknown>>;
  /**
   * Defaults to the id, which makes each add-on unique; two add-ons with the same template count
   * as the same offer.
   */
  readonly template?: string;
}

function item({
  result = ServiceState.QUALIFIED,
  values = {},
  template,
  ...product
}: Offered): QualificationItem {
  // The remaining product fields are spread last, so a test can replace the default name, as
  // 'MINE-AGAIN' does.
  return {
    qualificationItemResult: result,
    product: {
      name: `Add-on ${product.id}`,
      productCharacteristics: Object.entries(values).map(([name, value]) => ({ name, value })),
      channel: [{ characteristics: [{ name: 'templateId', value: template ?? product.id }] }],
      ...product,
    },
  };
}

const price = (value: number) => ({ price: { taxIncludedAmount: { unit: 'UAH', value } } });
/**
 * An absent list counts as empty, which lets optional lists be compared directly.
 */
const ids = (addons: readonly AddonItem[] = []) => addons.map(({ id }) => id);

describe('AddonsApiService', () => {
  // Shared by all tests of the suite, so its calls and its answer are set anew before each one.
  const transporter = new FakeTransporter();
  let number: string;
  let catalogue: QualificationItem[];
  let settings: Settings;
  // Functions instead of values, so that a test can refuse, or act at the very moment of the
  // request.
  let tv: () => unknown;
  let status: () => unknown;
  let session: { isPOP: boolean; isParentSession: boolean };
  let stored: Map<string, unknown>;
  let money: unknown;
  /** What the subscriber was told of orders that were not simply accepted. */
  let told: string[];
  let api: AddonsApiService;

  // Without a phone the number of the session is used. The cast drops the null that the service
  // may emit.
  const read = (phone?: string) => firstValueFrom(api.getServices(phone)) as Promise<AddonServices>;
  // Built at each request, so a catalogue assigned later in a test is still the one delivered.
  const answerOf = () => ({
    characteristic: [{ name: 'roaming', value: 'false' }],
    productOfferingQualificationItem: catalogue,
  });

  beforeEach(async () => {
    number = OWNER;
    catalogue = [];
    settings = { tarnelloTVon: 'true' };
    tv = () => [];
    status = () => ({ status: 'STARTED' });
    money = [];
    told = [];
    session = { isPOP: false, isParentSession: true };
    // The plugin stub below never answers, so whether the phone supports eSIM comes from this
    // stored entry.
    stored = new Map<string, unknown>([['eSimAvailable', { eSim: true }]]);
    // Requests for the owner find their token here.
    localStorage.setItem(`${OWNER}.mw_token`, '{"access_token":"token"}');
    transporter.calls.length = 0;
    // The TV service is recognised by its address, the others by the profile header. What matches
    // none of them gets the catalogue.
    transporter.answer = ({ request }) => {
      if (request.url.includes('/subscription/')) return tv();
      if (request.headers['profile'] === 'MYTL-EVENT-STATUS') return status();
      if (request.headers['profile']?.startsWith('COUNTERS')) return money;
      return request.headers['profile'] === 'CHANGE-SERVICE' ? { id: 7 } : answerOf();
    };
    const database = memoryDatabase();
    // The signal holds the `settings` object of this moment. Tests therefore have to change that
    // object in place, with `Object.assign`; assigning a new one would leave the signal with the
    // old.
    const catalog = {
      settings: signal(settings),
      links: signal({}),
      isFeatureAvailable: (key: string) => settings[key] === 'true',
    };
    TestBed.configureTestingModule({
      providers: [
        transporter.provider,
        provideMemoryStorage(stored),
        { provide: OPEN_DATABASE, useValue: async () => database },
        {
          provide: CallNumberService,
          useValue: { of: (request?: { phone?: string }) => request?.phone ?? number },
        },
        { provide: CatalogService, useValue: catalog },
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        {
          provide: ORDER_FOLLOWERS,
          useValue: { [OrderKind.ADDON]: () => Promise.resolve(AddonFollowerService) },
        },
        {
          provide: OrderWordsService,
          useValue: { explain: (_kind: OrderKind, { state }: OrderEnd) => of(told.push(state)) },
        },
        { provide: ESIM, useValue: { isEnabled: () => new Promise(() => undefined) } },
        {
          provide: SessionService,
          useValue: {
            // Follows the variable, so changing `number` switches the session at once, while the
            // parent session stays the owner.
            getSession: () => number,
            getParentSession: () => OWNER,
            getSegment: (of: string) => (of === OTHER ? 'POP' : null),
            getSessionSegment: () => 'PRP',
            getAccessType: () => null,
            getSessionMarketingCategoryKey: (of = number) => (of === OTHER ? '1750' : '1080'),
            // Getters, because a plain property would freeze the value that `session` had when the
            // stub was built.
            get isPOP() {
              return session.isPOP;
            },
            get isParentSession() {
              return session.isParentSession;
            },
          },
        },
        {
          provide: TranslateService,
          useValue: { instant: (key: string) => ({ 'addons.free': 'Free', currency: 'UAH' })[key] ?? key },
        },
      ],
    });
    api = TestBed.inject(AddonsApiService);
    // The tables have to exist before the first read or order is stored.
    await firstValueFrom(TestBed.inject(DbService).createDb());
  });

  // One catalogue holds every reason for an add-on to move or to be left out, so the lists below
  // have to be read against each other.
  it('puts the categories in order, offers nothing twice and keeps what is suspended apart', async () => {
    const roaming = { id: 'ROAMING', name: 'Roaming', priority: '2' };
    const data = { id: 'DATA', name: 'Data', priority: '10' };
    catalogue = [
      item({ id: 'LOOSE' }),
      item({ id: 'D2', parent: data, values: { priority: '10', isAllowedToActivate: 'true' } }),
      item({ id: 'D1', parent: data, values: { priority: '9' } }),
      item({ id: 'D1-TWIN', parent: data, template: 'D1' }),
      item({ id: 'R1', parent: roaming, values: { isAllowedToActivate: 'false' } }),
      item({ id: 'MINE', result: ServiceState.ACTIVE, values: { serviceCounter: 'GB' } }),
      item({ id: 'MINE-AGAIN', name: 'Add-on MINE' }),
      item({ id: 'OLD', result: ServiceState.ACTIVE, ultra: { description: 'No money', priority: 3 } }),
      item({ id: 'OLDER', result: ServiceState.ACTIVE, ultra: { description: 'No money', priority: 1 } }),
    ];
    const services = await read();
    // Roaming with priority 2 comes before Data with 10, and within Data 9 comes before 10, which
    // holds only if the texts are compared as numbers. 'LOOSE' has no category and goes last.
    // 'D1-TWIN' shares the template of 'D1', and 'MINE-AGAIN' the name of an active add-on, so
    // both are missing.
    expect(ids(services.productOffering)).toEqual(['R1', 'D1', 'D2', 'LOOSE']);
    expect(services.categories.map(({ type }) => type)).toEqual(['DATA']);
    // The two suspended add-ons are ACTIVE as well, yet they appear only under `ultra`, by
    // priority: 1 before 3.
    expect(ids(services.myServices)).toEqual(['MINE']);
    expect(ids(services.counterServices)).toEqual(['MINE']);
    expect(ids(services.ultra)).toEqual(['OLDER', 'OLD']);
    // The suspended add-ons are also reported as issues of the account, in the same order.
    const issues = TestBed.inject(EOkService).eOkDataValue.flatMap(({ items }) => items);
    expect(issues.map(({ issueID }) => issueID)).toEqual(['OLDER', 'OLD']);
  });

  // The first price is for the start, the second for what follows. An add-on on offer shows the
  // first one unless it is zero, an active add-on the second one unless it is zero: 50 and 30 give
  // 50 and 30, while 50 and 0 give 50 for both.
  it.each([
    { prices: [0, 0], offered: 'Free', active: 'Free' },
    { prices: [0, 30], offered: '30 UAH', active: '30 UAH' },
    { prices: [50, 0], offered: '50 UAH', active: '50 UAH' },
    { prices: [50, 30], offered: '50 UAH', active: '30 UAH' },
  ])('shows of the prices $prices what has to be paid next', async ({ prices, offered, active }) => {
    const productPrice = prices.map(price);
    catalogue = [
      item({ id: 'NEW', productPrice }),
      item({ id: 'MINE', productPrice, result: ServiceState.ACTIVE }),
    ];
    const { productOffering, myServices } = await read();
    expect([productOffering[0].price.showPrice, myServices[0].price.showPrice]).toEqual([offered, active]);
  });

  // Each case changes one condition and keeps the rest as for the owner at home. 'PRPDIIASIM' is
  // in the catalogue every time and in no expected list.
  it.each([
    { case: 'the owner at home', seen: ['PRPWCHGSIM', 'PRPWAESIM', 'TARNELLOTV'] },
    { case: 'another number', isParentSession: false, seen: ['TARNELLOTV'] },
    { case: 'a sign-in by PUK', storage: { loginWithPuk: true }, seen: ['TARNELLOTV'] },
    {
      case: 'a phone without eSIM',
      storage: { eSimAvailable: { eSim: false } },
      seen: ['PRPWCHGSIM', 'TARNELLOTV'],
    },
    { case: 'TV switched off', settings: { tarnelloTVon: 'false' }, seen: ['PRPWCHGSIM', 'PRPWAESIM'] },
    {
      case: 'disabled codes',
      settings: { disabledServices: 'X,PRPWAESIM' },
      seen: ['PRPWCHGSIM', 'TARNELLOTV'],
    },
  ])('offers to $case only what works there', async ({ seen, ...given }) => {
    // Changes the object in place, because the catalogue stub already holds it.
    Object.assign(settings, given.settings);
    session.isParentSession = given.isParentSession ?? true;
    for (const [key, value] of Object.entries(given.storage ?? {})) stored.set(key, value);
    catalogue = ['PRPWCHGSIM', 'PRPWAESIM', 'TARNELLOTV', 'PRPDIIASIM'].map((id) => item({ id }));
    expect(ids((await read()).productOffering)).toEqual(seen);
  });

  // A running trial moves TV to the active add-ons although the catalogue calls it merely
  // QUALIFIED. When the TV service fails, the answer of the catalogue stands.
  it('lists TV as active while a tariff runs, and all add-ons while the TV service is down', async () => {
    catalogue = [item({ id: 'TARNELLOTV' })];
    tv = () => [{ id: '1', state: 'TRIAL', moShortNumber: '30094' }];
    expect(ids((await read()).myServices)).toEqual(['TARNELLOTV']);
    tv = () => refuse(500);
    expect(ids((await read()).productOffering)).toEqual(['TARNELLOTV']);
  });

  it('lists the add-ons while the TV service is silent', async () => {
    catalogue = [item({ id: 'DATA' })];
    vi.spyOn(TestBed.inject(TarnelloTvService), 'getTarnelloTvSubscriptions').mockReturnValue(NEVER);
    // The fake clock has to be in place before the read starts, or the waiting limit would run on
    // the real one.
    vi.useFakeTimers();
    const services = read();
    // The list has to arrive within two seconds although the subscriptions never emit.
    await vi.advanceTimersByTimeAsync(2000);
    vi.useRealTimers();
    expect(ids((await services).productOffering)).toEqual(['DATA']);
  });

  it('offers what brings the package back first, to prepaid numbers alone', async () => {
    catalogue = [item({ id: 'BEST', values: { isRecommended: true } }), item({ id: 'PPMRCNNCTN' })];
    // Although disabled, the code is still recommended, and it comes before 'BEST', which the
    // catalogue lists first.
    settings = Object.assign(settings, { disabledServices: 'PPMRCNNCTN' });
    expect(ids((await read()).recommended)).toEqual(['PPMRCNNCTN', 'BEST']);
    session.isPOP = true;
    expect(ids((await read()).recommended)).toEqual(['BEST']);
  });

  it('keeps the add-ons of another number from the issues of this one', async () => {
    catalogue = [item({ id: 'OLD', result: ServiceState.ACTIVE, ultra: { description: 'No money' } })];
    // The session stays with the owner here; only the read is for the other number, so its
    // suspended add-on must not become an issue.
    expect(ids((await read(OTHER)).ultra)).toEqual(['OLD']);
    expect(TestBed.inject(EOkService).eOkDataValue).toEqual([]);
  });

  it('asks for the add-ons of a number as what that number is', async () => {
    // Looks at the latest request only, so it has to be called right after each read.
    const asked = () => {
      const { schema, 'marketing-Category': category } = transporter.last.request.headers;
      return [schema, category];
    };
    await read(OTHER);
    expect(asked()).toEqual(['POP', '1750']);
    // Without a number the request describes the session, even right after a read for another one.
    await firstValueFrom(TestBed.inject(AddOnsService).getServices());
    expect(asked()).toEqual(['PRP', '1080']);
  });

  describe('a change', () => {
    // The two codes differ on purpose: one goes to the middleware, the other finds the add-on in
    // the catalogue.
    const change = { serviceCode: 'MIRR0R', initialCode: 'DATA', state: ServiceOrderField.ADD } as const;
    const order = () => firstValueFrom(api.changeService(change, { name: 'Data' }));
    // Reads the catalogue again and pairs each id with its process; 'undefined' stands for an
    // add-on without a change under way.
    const shown = async () => {
      const { myServices, productOffering } = await read();
      return [...myServices, ...productOffering].map(({ id, process }) => `${id} ${process}`);
    };

    beforeEach(() => {
      // The fake middleware keeps answering with this unchanged entry, so a mark seen later comes
      // from the app itself.
      catalogue = [item({ id: 'DATA', ultra: { description: 'No money' } })];
    });

    it('is ordered by the code sent and shown under the one that is listed, also when its progress is unknown', async () => {
      // Only the question about the progress fails. The order itself was accepted, so it counts as
      // a success and the subscriber is told nothing.
      status = () => refuse(500);
      expect(await order()).toBe(true);
      const sent = transporter.calls.find(({ request }) => request.headers['profile'] === 'CHANGE-SERVICE');
      expect(sent?.request).toMatchObject({
        phone: OWNER,
        body: {
          state: 'active',
          relatedParty: [{ id: `380${OWNER}` }],
          serviceCharacteristic: [{ name: 'serviceCode', value: 'MIRR0R' }],
        },
      });
      expect(await shown()).toEqual(['DATA activation']);
      expect(told).toEqual([]);
    });

    it('shows what is left of the money', async () => {
      money = [{ bucketType: 'MMA', remainingValue: { amount: 24.5 } }];
      const { balance$ } = TestBed.inject(CountersService);
      await order();
      // Polls, since the new balance may arrive after the order has already resolved.
      await vi.waitFor(() => expect(balance$.value).toBe(24.5));
    });

    it('belongs to the number that it was ordered for, whichever is looked at by then', async () => {
      status = () => {
        // Switches the session while the order is being followed, as when the subscriber changes
        // to another number in the meantime.
        number = OTHER;
        return { status: 'STARTED' };
      };
      await order();
      // The same add-on of the other number carries no mark; it returns once the owner is looked
      // at again.
      expect(await shown()).toEqual(['DATA undefined']);
      number = OWNER;
      expect(await shown()).toEqual(['DATA activation']);
    });

    // A clear refusal removes the mark. Without an answer the order may have gone through, so the
    // mark stays and prevents a second order.
    it.each([
      { how: 'was refused', answer: () => refuse(400, { error: 'error.some.key' }), end: 'refused' },
      { how: 'was not sent', answer: () => null, end: 'refused' },
      { how: 'has failed at once', answer: () => ({ id: 7 }), end: 'refused' },
      { how: 'was not answered', answer: () => refuse(-1), end: 'not-known' },
    ])(
      'that $how is no success; what may have been carried out shows as under way',
      async ({ answer, end }) => {
        // Taken out before the replacement, since calling `transporter.answer` from within the new
        // function would call itself without end.
        const { answer: others } = transporter;
        transporter.answer = (call) =>
          call.request.headers['profile'] === 'CHANGE-SERVICE' ? answer() : others(call);
        status = () => ({ status: 'FAILED' });
        // Elements are evaluated from left to right, so `told` is spread only after the order has
        // finished.
        expect([await order(), ...told]).toEqual([false, end]);
        expect(await shown()).toEqual([`DATA ${end === 'refused' ? undefined : 'activation'}`]);
      },
    );
  });
});
