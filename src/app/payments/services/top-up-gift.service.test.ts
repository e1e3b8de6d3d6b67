/*
 * Runs the gift service against a fake server and a fake clock, and looks at what comes out: the
 * offer that is read from an answer, the states the subscriber is told, and the number of requests
 * sent.
 */
import { TestBed } from '@angular/core/testing';
import { outcome, refuse, setUpRoad, signIn } from '../../core/middleware/testing/road';
import { OrderWordsService } from '../../core/orders/order-words.service';
import { TopUpGiftService } from './top-up-gift.service';

describe('TopUpGiftService', () => {
  let server: ReturnType<typeof setUpRoad>['server'];
  let told: string[];
  let gifts: TopUpGiftService;

  beforeEach(() => {
    vi.useFakeTimers();
    ({ server } = setUpRoad());
    signIn(server);
    told = [];
    // Only the state is kept, so an empty list means that the subscriber was told nothing.
    vi.spyOn(TestBed.inject(OrderWordsService), 'tell').mockImplementation((_order, { state }) => {
      told.push(state);
    });
    gifts = TestBed.inject(TopUpGiftService);
  });
  afterEach(() => vi.useRealTimers());

  it.each([
    ['QUALIFIED', { id: '2', description: 'More', 'AGREE-BUTTON': 150 }],
    ['UNQUALIFIED', null],
  ])('offers something after a top-up when the number is %s', async (qualificationItemResult, expected) => {
    const promotion = { description: 'More', characteristic: [{ name: 'AGREE-BUTTON', value: 150 }] };
    // Both rows send the same promotion, so the null can only come from the qualification result.
    server.answer = () => ({ promotionQualificationItem: [{ id: '2', qualificationItemResult, promotion }] });
    expect(await outcome(gifts.find(100, 'login'))).toEqual(expected);
  });

  it.each([
    ['was lost is said again, and told of when it stays lost', 504, ['not-known'], 3],
    ['was refused is told of', 400, ['refused'], 1],
    ['was heard needs no word', 200, [], 1],
  ])('a yes that %s', async (_what, status, expected, yeses) => {
    server.answer = () => (status === 200 ? {} : refuse(status));
    gifts.accept({ id: 'gift' });
    // A lost yes waits 2000 ms before each of its two repeats, which fits well into these 30
    // seconds of fake time.
    await vi.advanceTimersByTimeAsync(30_000);
    expect(told).toEqual(expected);
    expect(server.calls.filter(({ url }) => url.includes('partyInteraction'))).toHaveLength(yeses);
  });
});
