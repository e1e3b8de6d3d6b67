import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { EMPTY, NEVER, of } from 'rxjs';
import { BalanceService } from '../../core/account/balance.service';
import { FakeTransporter, refuse } from '../../core/middleware/testing/fake-transporter';
import { TransporterService } from '../../core/middleware/transporter.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { LinkKey } from '../../core/tables/link-key';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { NetworkService } from '../../device/network.service';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { PhoneDirectoryPresentationService } from '../../shell/phone-directory/phone-directory-presentation.service';
import { MoneyTransferPage } from '../tables/money-transfer';
import { MoneyTransferDataService } from './money-transfer-data.service';
import { MoneyTransferDrawerService } from './money-transfer-drawer.service';
import { MoneyTransferService } from './money-transfer.service';
import { TopUpMoneyService } from './top-up-money.service';

const WRONG_CODE = 'Wrong code';
const SENT = 'Sent';
const REFUSED = 'Refused';
const UNKNOWN = 'money-on-its-way.title';
const { OTP, CONFIRMATION } = MoneyTransferPage;
/** The drawer stays as it is. */
const SAME = null;

describe('MoneyTransferService', () => {
  const transporter = new FakeTransporter();
  const toast = vi.fn();
  const network = { isNetworkConnected: true };
  let answer: () => unknown;
  let transfers: MoneyTransferService;
  let data: MoneyTransferDataService;
  let drawer: MoneyTransferDrawerService;
  let page: MoneyTransferPage | null;

  const sent = () => transporter.calls.filter(({ request }) => request.url.endsWith('/transferBalance'));

  beforeEach(() => {
    toast.mockReset();
    network.isNetworkConnected = true;
    transporter.calls.length = 0;
    answer = () => ({});
    transporter.answer = ({ request }) => (request.url.endsWith('/transferBalance') ? answer() : refuse(500)); // no statistic ever arrives
    const wordings: Record<string, { name: string; link: string }> = {
      [LinkKey.MONEY_TRANSFER_SUCCESS_TEXT]: { name: SENT, link: '{{amount}} to {{number}}' },
      [LinkKey.MONEY_TRANSFER_ERROR_TEXT]: { name: '', link: REFUSED },
      [LinkKey.MONEY_TRANSFER_OTP_ERROR]: { name: '', link: WRONG_CODE },
    };
    TestBed.configureTestingModule({
      providers: [
        provideMemoryStorage(new Map()),
        transporter.provider,
        { provide: AnalyticsService, useValue: { logEvent: () => undefined } },
        { provide: BalanceService, useValue: { getBalanceAmount: () => of({ mma: 5, ama: 0 }) } },
        { provide: CatalogService, useValue: { settings: () => ({}) } },
        { provide: NetworkService, useValue: network },
        { provide: PhoneDirectoryPresentationService, useValue: {} },
        { provide: SessionService, useValue: { getParentSession: () => '671112233' } },
        { provide: ToasterService, useValue: { init: toast } },
        { provide: TranslateService, useValue: { instant: (key: string) => key } },
        {
          provide: TopUpMoneyService,
          useValue: { outdateFigures: () => EMPTY, refreshFigures: () => EMPTY },
        },
        {
          provide: WordingService,
          useValue: { getWording: (key: string) => wordings[key] ?? { name: '', link: 'Usual words' } },
        },
      ],
    });
    transfers = TestBed.inject(MoneyTransferService);
    data = TestBed.inject(MoneyTransferDataService);
    drawer = TestBed.inject(MoneyTransferDrawerService);
    Object.assign(data, { account: '0671112244', amount: 40, requestCount: 1 });
    drawer.current = { dismiss: () => undefined };
    drawer.observeOnPage().subscribe((shown) => (page = shown));
  });

  it.each<
    [what: string, code: string | undefined, answer: () => unknown, page: string | null, title?: string]
  >([
    ['a start', undefined, () => ({}), OTP],
    ['the right code', '1234', () => ({}), CONFIRMATION, SENT],
    ['another SMS', 'RESEND', () => ({}), SAME],
    ['a refusal', undefined, () => refuse(400, { error_description: 'No' }), CONFIRMATION, REFUSED],
    ['a refusal that nobody can read', '1234', () => refuse(400), CONFIRMATION, REFUSED],
    ['a command that never left', '1234', () => null, CONFIRMATION, REFUSED],
    ['a start without an answer', undefined, () => refuse(-1), SAME],
    ['a code without an answer', '1234', () => refuse(-1), CONFIRMATION, UNKNOWN],
    ['a code that met a broken server', '1234', () => refuse(502), CONFIRMATION, UNKNOWN],
    ['a code that was not let in', '1234', () => refuse(403), SAME],
  ])('after %s', (_what, code, given, shown, title) => {
    answer = given;
    transfers.sendRequest(code);
    expect(page).toBe(shown);
    expect(transfers.result()?.title).toBe(title);
    expect(transfers.result()?.primaryBtn).toBeUndefined();
    expect(toast).toHaveBeenCalledTimes(shown === SAME && code !== 'RESEND' ? 1 : 0);
  });

  it('takes a code again that was typed without a connection: it has not left', () => {
    network.isNetworkConnected = false;
    answer = () => refuse(-1);
    let isAnswered: boolean | undefined;
    transfers.sendRequest('1234').subscribe((answered) => (isAnswered = answered));
    expect([isAnswered, page]).toEqual([false, SAME]);
    expect(toast).toHaveBeenCalledOnce();
  });

  it('offers to start anew after a wrong code, not for ever', () => {
    const offers = [1, 2, 3].map(() => {
      answer = () => refuse(400, { error_description: WRONG_CODE });
      transfers.sendRequest('1234');
      answer = () => ({});
      const offer = transfers.result()?.primaryBtn;
      transfers.sendRequest();
      return offer;
    });
    expect(offers).toEqual(['buttons.retry', 'buttons.retry', undefined]);
  });

  it('sends one command at a time', () => {
    Object.assign(TestBed.inject(TransporterService), {
      of: vi.fn(transporter.of.bind(transporter)).mockReturnValueOnce(NEVER),
    });
    transfers.sendRequest('1234');
    transfers.sendRequest('1234');
    transfers.sendRequest();
    expect([transfers.isBusy(), sent().length]).toEqual([true, 0]);
  });

  it('tells of the money also when the drawer is gone, and turns no page of the next one', () => {
    const next = { dismiss: () => undefined };
    answer = () => {
      drawer.current = next;
      return {};
    };
    transfers.sendRequest('1234');
    expect(page).toBe(SAME);
    expect(toast.mock.lastCall?.[0]).toMatchObject({ type: 'success' });
  });
});
