import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { BRIDGE } from '../../device/plugins/bridge';
import { AutoPaymentParam } from '../tables/auto-payment';
import { AutoPaymentPresentationService } from './auto-payment-presentation.service';

const wallet = 'recurrent_id-7';
const setup = (id: string, isOwner?: boolean): AutoPaymentParam => ({
  receiverMsisdn: '380671112233',
  paymentMethod: { id },
  portalAccount: { isOwner },
  rules: [],
});

describe('AutoPaymentPresentationService', () => {
  const create = (
    settings: Record<string, string> = {},
    { platform = 'android', category = '1080', accountNumber = '' } = {},
    stored = new Map<string, unknown>(),
  ) => {
    TestBed.configureTestingModule({
      providers: [
        provideMemoryStorage(stored),
        { provide: BRIDGE, useValue: { platform } },
        {
          provide: CatalogService,
          useValue: {
            settings: () => settings,
            isFeatureAvailable: (key: string) => settings[key] === 'true',
          },
        },
        { provide: NavController, useValue: {} },
        {
          provide: SessionService,
          useValue: { accountNumber, getSessionMarketingCategoryKey: () => category },
        },
      ],
    });
    return TestBed.inject(AutoPaymentPresentationService);
  };

  it.each([
    ['on its platform', true, { AutopaymentSHOWAndroid: 'true' }, {}],
    ['on the other platform only', false, { AutopaymentSHOWios: 'true' }, {}],
    ['on an iPhone', true, { AutopaymentSHOWios: 'true' }, { platform: 'ios' }],
    [
      'for an excluded category',
      false,
      { AutopaymentSHOWAndroid: 'true', showAutopaymentMarkCat: '1733,1080' },
      {},
    ],
    ['for a contract account', false, { AutopaymentSHOWAndroid: 'true' }, { accountNumber: '300000000017' }],
  ])('is offered %s: %s', (_where, isAvailable, settings, session) => {
    expect(create(settings, session).isAutoPaymentAvailable).toBe(isAvailable);
  });

  it.each([
    ['an own wallet', [setup(wallet, true)], wallet],
    ['the wallet of another subscriber', [setup(wallet, false), setup(wallet, true)], undefined],
    ['a card', [setup('card-1', true)], undefined],
    ['nothing', [], undefined],
  ])('with %s first, the next rules are paid from the right wallet', (_what, params, id) => {
    const stored = new Map<string, unknown>([['digitalWalletId', 'recurrent_id-old']]);
    create({}, {}, stored).rememberWallet(params);
    expect(stored.get('digitalWalletId')).toBe(id);
  });
});
