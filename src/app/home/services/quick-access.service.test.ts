/*
 * Feeds QuickAccessService one list of shortcuts per row and compares the types it offers, order
 * included. A row states just what differs from a number that may use everything: a parent session
 * with the features switched on and nothing stored. The list travels as text through the wording,
 * as the service reads it from there.
 */
import { TestBed } from '@angular/core/testing';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { AddonItem } from '../../core/tables/addon-item';
import { NumberPurchaseService } from '../../sales/services/begin/number-purchase.service';
import { ESimService } from '../../sim/services/e-sim.service';
import { QuickAccessService } from './quick-access.service';

/**
 * The url ends with the type, so an add-on whose id equals the type counts as the one the shortcut
 * leads to. `more` is spread last and can overwrite the other fields, as the rows with `url: null`
 * do.
 */
const item = (type: string, priority: number, more: object = {}) => ({
  type,
  priority,
  url: `/addons/details/${type}`,
  isVisible: true,
  ...more,
});
const addon = (id: string, isAllowedToActivate = true) =>
  ({ id, productCharacteristics: { isAllowedToActivate } }) as AddonItem;
const services = item('quickAccessServices', 1);
const transfer = item('moneyTransfer', 2);
const registration = item('person-confirm', 1);

/**
 * `link` is the raw text when it is a string, and otherwise a value still to be encoded. Fields
 * that a row leaves out get their defaults in the test body.
 */
interface Situation {
  link: unknown;
  products: AddonItem[];
  settings: Record<string, string>;
  stored: [string, unknown][];
  isParentSession: boolean;
}

describe('QuickAccessService', () => {
  it.each<[string, Partial<Situation>, string[]]>([
    ['nothing without the list', { link: 'links.quickAccess.link' }, []],
    ['nothing of something else', { link: { isVisible: true } }, []],
    [
      'what is not hidden, in its order',
      { link: [item('b', 2), item('a', 1), item('c', 0, { isVisible: undefined }), null] },
      ['a', 'b'],
    ],
    [
      'what needs no link without one, but no add-on',
      { link: [item('quickAccessServices', 1, { url: null }), item('auto-payment', 2, { url: null })] },
      ['auto-payment'],
    ],
    ['no add-on before the add-ons are known', { link: [services, transfer] }, []],
    [
      'the first add-on alone',
      { link: [transfer, services], products: [addon('moneyTransfer'), addon('quickAccessServices')] },
      ['quickAccessServices'],
    ],
    ['no transfer that is not allowed', { link: [transfer], products: [addon('moneyTransfer', false)] }, []],
    [
      'the registration before all others',
      { link: [registration, item('expenses', 2)] },
      ['person-confirm', 'expenses'],
    ],
    ['no registration behind others', { link: [registration, item('expenses', 0)] }, ['expenses']],
    [
      'no registration of a registered number',
      { link: [registration], stored: [['isNumberRegistered', 'REGISTERED']] },
      [],
    ],
    [
      'an eSIM where the phone takes one',
      { link: [item('esim', 1), item('new-sale', 2)] },
      ['esim', 'new-sale'],
    ],
    ['no eSIM for another category', { link: [item('esim', 1)], settings: { eSimMarkCat: '17' } }, []],
    ['no eSIM after a sign-in by PUK', { link: [item('esim', 1)], stored: [['loginWithPuk', true]] }, []],
    [
      'the owner’s entries not for another number',
      { link: [item('esim', 1, { onlyParentAvailable: true }), item('esim', 2)], isParentSession: false },
      ['esim'],
    ],
  ])('offers %s', (_what, { link, products, settings, stored, isParentSession = true }, types) => {
    // With these values the eSIM, the registration and the new number are all switched on, and a
    // row overrides single keys. The category '1080' from the session is found within '21080,1733'
    // but not in '17', which is why that row loses its eSIM.
    const values: Record<string, string> = {
      eSimMarkCat: '21080,1733',
      eSimShowInApp: 'true',
      ServiceDIIATurnON: 'true',
      NewNumberAddToPA: 'true',
      ...settings,
    };
    // A plain string stays as it is, so the first row delivers text that is not JSON. Encoding
    // drops keys that are undefined: the item 'c' arrives without isVisible and counts as hidden,
    // although its priority 0 would put it first.
    const text = typeof link === 'string' ? link : JSON.stringify(link);
    TestBed.configureTestingModule({
      providers: [
        provideMemoryStorage(new Map(stored)),
        {
          provide: CatalogService,
          useValue: { settings: () => values, isFeatureAvailable: (key: string) => values[key] === 'true' },
        },
        { provide: ESimService, useValue: { isESimAvailable: true } },
        { provide: NumberPurchaseService, useValue: { isUnderWay: false } },
        {
          provide: SessionService,
          useValue: { isParentSession, isPOP: false, getSessionMarketingCategoryKey: () => '1080' },
        },
        { provide: WordingService, useValue: { getWording: () => ({ name: '', link: text }) } },
      ],
    });
    // Rows without `products` pass undefined, which the default parameter turns into an empty
    // list.
    const offered = TestBed.inject(QuickAccessService).getQuickAccessServices(products);
    expect(offered.map(({ type }) => type)).toEqual(types);
  });
});
