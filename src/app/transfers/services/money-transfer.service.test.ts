/*
 * Runs the transfer service together with the real data, drawer and follower services, while the
 * transporter, balance, session and wordings are fakes. A test sets what the operator replies,
 * sends a command, and then looks at the page, the card, the toasts and the commands that went
 * out. The drawer component is not loaded, as the tests skip the AMOUNT page and the other pages
 * merely change a value. Timers are fake, so pending work moves on when the send helper advances
 * them.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { EMPTY, NEVER, Subject, of } from 'rxjs';
import { BalanceService } from '../../core/account/balance.service';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { FakeTransporter, refuse } from '../../core/middleware/testing/fake-transporter';
import { ORDER_FOLLOWERS } from '../../core/orders/order-follower';
import { OrderWordsService } from '../../core/orders/order-words.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { LinkKey } from '../../core/tables/link-key';
import { OrderKind } from '../../core/tables/orders';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { TopUpMoneyService } from '../../payments/services/top-up-money.service';
import { PhoneDirectoryPresentationService } from '../../shell/phone-directory/phone-directory-presentation.service';
import { MoneyTransferPage } from '../tables/money-transfer';
import { MoneyTransferDataService } from './money-transfer-data.service';
import { MoneyTransferDrawerService } from './money-transfer-drawer.service';
import { MoneyTransferFollowerService } from './money-transfer-follower.service';
import { MoneyTransferService } from './money-transfer.service';

const WRONG_CODE = 'Wrong code';
const SENT = 'Sent';
const REFUSED = 'Refused';
const UNKNOWN = 'money-on-its-way.title';
const { OTP, CONFIRMATION } = MoneyTransferPage;
/** The drawer keeps its page. */
const SAME = null;

describe('MoneyTransferService', () => {
  const transporter = new FakeTransporter();
  const toast = vi.fn();
  // Called anew for a transfer request, so a test can change the reply between two sends.
  let answer: () => unknown;
  let transfers: MoneyTransferService;
  let data: MoneyTransferDataService;
  let drawer: MoneyTransferDrawerService;
  let page: MoneyTransferPage | null;
  let balance: number;
  const tell = vi.fn();
  // Gives undefined if no answer has come by then, as with a request that is still running or one
  // that the busy check turned away.
  const send = async (code?: string) => {
    let isAnswered: boolean | undefined;
    transfers.sendRequest(code).subscribe((answered) => (isAnswered = answered));
    // Zero milliseconds are enough: awaiting them runs due timers and lets pending promises
    // settle, such as the loading of the follower.
    await vi.advanceTimersByTimeAsync(0);
    return isAnswered;
  };

  // Leaves out requests to other URLs, such as those of the statistic, which run through the same
  // transporter.
  const sent = () => transporter.calls.filter(({ request }) => request.url.endsWith('/transferBalance'));

  beforeEach(() => {
    vi.useFakeTimers();
    // The mocks and the transporter are made once for the whole suite, so what they recorded has
    // to be cleared before a test counts calls.
    toast.mockReset();
    tell.mockReset();
    balance = 50;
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
        { provide: BalanceService, useValue: { getBalanceAmount: () => of({ mma: balance, ama: 0 }) } },
        { provide: CatalogService, useValue: { settings: () => ({}) } },
        { provide: PhoneDirectoryPresentationService, useValue: {} },
        { provide: SessionService, useValue: { getParentSession: () => '671112233' } },
        { provide: ToasterService, useValue: { init: toast } },
        { provide: TranslateService, useValue: { instant: (key: string) => key } },
        {
          provide: TopUpMoneyService,
          useValue: {
            settled: 50,
            // Makes the order remember the settled 50 as the balance before the transfer; without
            // it the follower could not judge later balances.
            isActive: () => true,
            outdateFigures: () => EMPTY,
            refreshFigures: () => EMPTY,
          },
        },
        { provide: CachedRowWriterService, useValue: { distrust: () => undefined } },
        { provide: OrderWordsService, useValue: { tell, askAgain: () => of(false) } },
        {
          provide: ORDER_FOLLOWERS,
          useValue: { [OrderKind.TRANSFER]: () => Promise.resolve(MoneyTransferFollowerService) },
        },
        {
          provide: WordingService,
          useValue: {
            find: () => undefined,
            getWording: (key: string) => wordings[key] ?? { name: '', link: 'Usual words' },
          },
        },
      ],
    });
    transfers = TestBed.inject(MoneyTransferService);
    data = TestBed.inject(MoneyTransferDataService);
    drawer = TestBed.inject(MoneyTransferDrawerService);
    // Stands for a chosen receiver, an entered amount and one start, so a test can send a code at
    // once.
    Object.assign(data, { account: '0671112244', amount: 40, requestCount: 1 });
    drawer.current = { dismiss: () => undefined };
    // The subject behind it repeats its current value to a new subscriber, so page is null before
    // the first send.
    drawer.observeOnPage().subscribe((shown) => (page = shown));
  });

  afterEach(() => vi.useRealTimers());

  // A page of SAME means that nothing was navigated, and a missing title that no card was shown.
  it.each<
    [what: string, code: string | undefined, answer: () => unknown, page: string | null, title?: string]
  >([
    ['a start', undefined, () => ({}), OTP],
    ['the right code', '1234', () => ({}), CONFIRMATION, SENT],
    ['another SMS', 'RESEND', () => ({}), SAME],
    ['a refusal', undefined, () => refuse(400, { error_description: 'No' }), CONFIRMATION, REFUSED],
    ['a refusal that nobody can read', '1234', () => refuse(400), CONFIRMATION, REFUSED],
    ['a command that never left', '1234', () => null, SAME],
    ['a start without an answer', undefined, () => refuse(-1), SAME],
    ['a code without an answer', '1234', () => refuse(-1), CONFIRMATION, UNKNOWN],
    ['a code that met a broken server', '1234', () => refuse(502), CONFIRMATION, UNKNOWN],
    ['a code that was not let in', '1234', () => refuse(403), SAME],
  ])('after %s', async (_what, code, given, shown, title) => {
    answer = given;
    // left by an earlier transfer, which must not count for this one
    data.isAccepted = true;
    const isAnswered = await send(code);
    expect(data.isAccepted).toBe(title === SENT);
    expect(page).toBe(shown);
    expect(transfers.result()?.title).toBe(title);
    // Neither "No" nor a missing reason equals the wording for a wrong code, so no retry is
    // offered although the count would allow one.
    expect(transfers.result()?.primaryBtn).toBeUndefined();
    // Where the page stays, a toast explains why and the answer is false. Another SMS is the
    // exception, as it succeeds without a change of page.
    const isExplained = shown === SAME && code !== 'RESEND';
    expect([toast.mock.calls.length, isAnswered]).toEqual([isExplained ? 1 : 0, !isExplained]);
  });

  it('offers to start anew after a wrong code, not for ever', async () => {
    const offers: unknown[] = [];
    // The count begins at 1 and a send without a code raises it. The three wrong codes thus meet
    // 1, 2 and 3, and 3 is no longer below the limit of 3.
    for (let time = 0; time < 3; time++) {
      answer = () => refuse(400, { error_description: WRONG_CODE });
      await send('1234');
      answer = () => ({});
      offers.push(transfers.result()?.primaryBtn);
      await send();
    }
    expect(offers).toEqual(['buttons.retry', 'buttons.retry', undefined]);
  });

  it('sends one command at a time', async () => {
    answer = () => NEVER;
    await send('1234');
    await send('1234');
    // A start is turned away as well, not just a second code.
    await send();
    expect([transfers.isBusy(), sent().length]).toEqual([true, 1]);
  });

  it('tells of the money also when the drawer is gone, and turns no page of the next one', async () => {
    const answered = new Subject<unknown>();
    answer = () => answered;
    await send('1234');
    // Closing ends the listening and frees the service, but the order given to the ledger still
    // waits for its answer.
    drawer.closed$.next();
    expect(transfers.isBusy()).toBe(false);
    answered.next({});
    expect(page).toBe(SAME);
    expect(tell.mock.lastCall).toMatchObject([{ kind: 'transfer' }, { state: 'accepted' }]);
  });

  // The balance was 50 and the transfer costs 40, as no commission is set. With 10 left, 40 were
  // spent, which proves the transfer. With 50 left nothing was spent yet, and with 1 left 49 were
  // spent, more than the transfer explains.
  it.each([
    ['has gone by now: says so', 10, SENT, 1],
    ['may still go: sends no other', 50, UNKNOWN, 1],
    ['may still go, and something else was paid for: sends no other', 1, UNKNOWN, 1],
  ])('money whose answer was lost %s', async (_what, left, title, count) => {
    answer = () => refuse(-1);
    await send('1234');
    balance = left;
    answer = () => ({});
    // This is a start, not a code: the earlier transfer is looked into first, and the count of 1
    // shows that no second command left.
    await send();
    expect([transfers.result()?.title, sent().length]).toEqual([title, count]);
  });
});
