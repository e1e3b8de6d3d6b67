/*
 * Checks what follows from a subscriber's answer to an offer: which requests go out, which places
 * lose the offer, and what the subscriber is told. The services come from `TestBed` and talk to a
 * test server, which the tests steer through `isOffered` for questions and `hear` for answers. The
 * results are read from the server's calls, from `removed` and from `ends`, which are all set up
 * anew before each test. The second group runs the recommendation flow, with the balance, the
 * phone directory and the question drawer replaced by mocks.
 */
import { TestBed } from '@angular/core/testing';
import { EMPTY, of } from 'rxjs';
import { BalanceService } from '../../core/account/balance.service';
import { RefillService } from '../../core/account/refill.service';
import { QuestionDrawerService } from '../../core/common/question-drawer.service';
import { HttpCall } from '../../core/middleware/http.service';
import { outcome, refuse, setUpRoad, signIn } from '../../core/middleware/testing/road';
import { RtmInteractions, RtmPromotion } from '../../core/tables/offers';
import { OfferStartPoint } from '../../core/tables/process';
import { RtmContactPoint, RtmContext, RtmPlacement } from '../../core/tables/rtm';
import { BrowserService } from '../../device/browser.service';
import { RedirectionService } from '../../device/links/redirection.service';
import { PhoneDirectoryPresentationService } from '../../shell/phone-directory/phone-directory-presentation.service';
import { RemovedOffer } from './answered-offers.service';
import { OfferAnswerService } from './offer-answer.service';
import { OffersService } from './offers.service';
import { RecommendationFlowService } from './recommendation-flow.service';
import { RecommendationService } from './recommendation.service';
import { provideOfferOrders } from './testing/offer-orders';

/**
 * The default buttons cover both groups: one for agreeing to an offer, one for confirming a
 * recommendation.
 */
const buttons: RtmInteractions = {
  offerAgreeButton: { result: 'AGREE_DETAIL' },
  confirmButton: { result: 'CONFIRMED' },
};
/**
 * The campaign id must equal the one that the server names in `beforeEach`, or the offer would
 * count as gone. There is no number in `responseConfig`, so `handleResponseSending` takes the
 * number in use and does not reject the response as unsent.
 */
const promotionWith = (
  characteristic: Record<string, string>,
  interactionConfig: RtmInteractions = buttons,
): RtmPromotion => ({
  id: 'promotion',
  campaignId: 'campaign',
  characteristic,
  interactionConfig,
  responseConfig: {
    id: 'answer:promotion',
    response: { template: 'main', placementObject: 'main' },
    description: '',
  },
  additionalDetailsBlock: {},
});

let road: ReturnType<typeof setUpRoad>;
let removed: RemovedOffer[];
let ends: ReturnType<typeof provideOfferOrders>;
/** Whether the operator still names the offer, and what he says to a yes. */
let isOffered: boolean;
/**
 * Runs at the moment the response reaches the server, so a test can also change the state in the
 * middle of a request.
 */
let hear: () => unknown;
/**
 * Picks the responses out of all calls by their address. The questions about offers go elsewhere.
 */
const sent = (): HttpCall[] => road.server.calls.filter(({ url }) => url.includes('partyInteraction'));

beforeEach(() => {
  vi.useFakeTimers();
  road = setUpRoad();
  ends = provideOfferOrders();
  signIn(road.server);
  [isOffered, hear] = [true, () => ({})];
  const item = { promotion: { characteristic: { campaignId: 'campaign' } } };
  // Reads both variables on each call, so a test may change them at any time. An empty list means
  // that the operator no longer has the offer.
  road.server.answer = ({ method }) =>
    method === 'POST' ? hear() : { promotionQualificationItem: isOffered ? [item] : [] };
  removed = [];
  // Listens before the test acts, so that no removal is missed.
  TestBed.inject(OffersService).removed$.subscribe((offer) => removed.push(offer));
});

afterEach(() => vi.useRealTimers());

describe('OfferAnswerService', () => {
  it('takes an offer away only after the operator has heard the answer', async () => {
    const answers = TestBed.inject(OfferAnswerService);
    const offers = TestBed.inject(OffersService);
    offers.rtmIdValue = { promotionPage: OfferStartPoint.SERVICES };
    const offer = { promotion: promotionWith({}) };
    // A refusal must leave the offer in its places for another try.
    hear = () => refuse(400);
    await outcome(answers.agree(offer));
    expect(removed).toEqual([]);
    hear = () => {
      // the subscriber has opened another offer meanwhile
      offers.rtmIdValue = { promotionPage: OfferStartPoint.START };
      return {};
    };
    await outcome(answers.agree(offer));
    // `agree` reads the places before it sends. If it read them after the answer, START and OFFER
    // would stand here.
    expect(removed).toEqual([{ campaignId: 'campaign', context: 'SERVICES' }]);
  });

  // In the first row the operator still names the offer after the lost answer, so the outcome
  // stays unknown. In the second the offer is gone, which counts as proof that the yes was heard.
  it.each([
    ['is said once while the offer may be accepted', true, 'not-known', 1],
    ['is found out by the offer, which is gone', false, undefined, 1],
  ])('a yes whose answer got lost %s', async (_what, isStillOffered, explained, yeses) => {
    const answers = TestBed.inject(OfferAnswerService);
    const offer = { promotion: promotionWith({}) };
    hear = () => {
      isOffered = isStillOffered;
      return refuse(504);
    };
    expect(await outcome(answers.agree(offer))).toBe(explained ? undefined : true);
    // The second try must send nothing, as the first yes may still take effect. It is explained
    // again, hence two explanations but one response.
    if (isStillOffered) await outcome(answers.agree(offer));
    expect(ends.explained).toEqual(explained ? [explained, explained] : []);
    expect(sent()).toHaveLength(yeses);
    // No start point is set here, so an accepted offer leaves two places, START and OFFER.
    expect(removed).toHaveLength(isStillOffered ? 0 : 2);
  });

  it('leaves at once where the list that has it is fresh', async () => {
    // Fills the list first, so that `agree` finds it fresh and need not ask whether the offer
    // still stands.
    await outcome(TestBed.inject(OffersService).getRTM(RtmContext.OFFER));
    const { calls } = road.server;
    // Empties the array in place, because `sent` reads the same one.
    calls.length = 0;
    await outcome(TestBed.inject(OfferAnswerService).agree({ promotion: promotionWith({}) }));
    // The very first call must be the yes itself, with no question before it.
    expect(calls[0]).toBe(sent()[0]);
  });

  it('is not said to what another phone has accepted since it was shown', async () => {
    isOffered = false;
    const offer = { promotion: promotionWith({}) };
    expect(await outcome(TestBed.inject(OfferAnswerService).agree(offer))).toBeUndefined();
    // The question finds the offer gone, so no yes is sent. The offer still leaves both places, as
    // nobody can accept it any more.
    expect([sent(), ends.explained]).toEqual([[], ['refused']]);
    expect(removed.map(({ context }) => context)).toEqual(['START', 'OFFER']);
  });

  // Here the contact point in the response decides the places, not the page on which the offer was
  // opened. The last row cuts off what follows the colon, and the add-ons must still be
  // recognised.
  it.each([
    ['home and the inbox', RtmContactPoint.OFFER, ['START', 'OFFER']],
    ['the add-ons', RtmContactPoint.ADDONS, ['SERVICES']],
    ['the add-ons, named without a version', RtmContactPoint.ADDONS.split(':')[0], ['SERVICES']],
  ])('takes away what was accepted on a card of %s', async (_, contactPoint, places) => {
    const promotion = promotionWith({}, { responseOffer: { result: 'AGREE_DETAIL' } });
    const responseConfig = { ...promotion.responseConfig, response: { contactPoint } };
    const offers = TestBed.inject(OffersService);
    await outcome(offers.sendDuaResponse('responseOffer', { ...promotion, responseConfig }));
    expect(removed.map(({ context }) => context)).toEqual(places);
    // Collects the place that each call asks about. Calls without this parameter, such as the
    // response, add nothing.
    const asked = road.server.calls.flatMap(
      ({ params }) => params?.['characteristic[CONTEXT_PARAM_1]'] ?? [],
    );
    expect(asked).toEqual(places);
  });

  it.each([
    ['accepted', true],
    ['refused', false],
  ])('tells whoever has gone on that it was %s', async (end, isStillOffered) => {
    isOffered = isStillOffered;
    const listening = TestBed.inject(OfferAnswerService)
      .agree({ promotion: promotionWith({}) })
      .subscribe();
    // Lets the work begin before the listener leaves. The next five seconds let it end without
    // one, and the result must then be told exactly once.
    await vi.advanceTimersByTimeAsync(10);
    listening.unsubscribe();
    await vi.advanceTimersByTimeAsync(5000);
    expect(ends.told).toEqual([end]);
  });

  // `follow` gives true if the page can close. A `link` keeps the page open, a `webLink` lets it
  // close, and where nothing was opened a toaster is shown instead.
  it.each([
    ['nowhere', {}, { isOver: true, toasters: 1 }],
    ['to a page outside, and stays', { link: 'https://shop.example' }, { isOver: false, opened: 1 }],
    ['to a page outside, and is done', { webLink: 'https://shop.example' }, { isOver: true, opened: 1 }],
    ['to what is no address', { link: 'javascript:alert(1)' }, { isOver: true, toasters: 1 }],
  ])('an agreed offer leads %s', async (_name, elements, { isOver, opened = 0, toasters = 0 }: Outcome) => {
    // Replaces only the inner browser, so that `openBrowser` itself still runs. The last row needs
    // this, as it expects that such a link never gets as far as `open`.
    const open = vi.spyOn(TestBed.inject(BrowserService)['browser'], 'open').mockResolvedValue();
    const redirection = vi.spyOn(TestBed.inject(RedirectionService), 'checkRedirectUrl');
    const offer = { promotion: promotionWith({ offerAgreeText: 'Yours', ...elements }) };
    expect(await outcome(TestBed.inject(OfferAnswerService).follow(offer))).toBe(isOver);
    expect(open).toHaveBeenCalledTimes(opened);
    expect(road.toaster.init).toHaveBeenCalledTimes(toasters);
    expect(redirection).not.toHaveBeenCalled();
  });
});

/**
 * A count that is left out is read as 0.
 */
interface Outcome {
  readonly isOver: boolean;
  readonly opened?: number;
  readonly toasters?: number;
}

describe('RecommendationFlowService', () => {
  let balance = 0;
  const topUp = vi.fn();
  const pick = vi.fn(() => of({ event: '', data: '0631234567' }));

  beforeEach(() => {
    // `topUp` and `pick` are made once for the whole group, so their calls would add up from test
    // to test.
    vi.clearAllMocks();
    // Builds the value on each call, as the tests set `balance` only after this has run.
    vi.spyOn(TestBed.inject(BalanceService), 'getBalanceInfo').mockImplementation(() => of(balance));
    vi.spyOn(TestBed.inject(PhoneDirectoryPresentationService), 'init').mockImplementation(pick);
    vi.spyOn(TestBed.inject(QuestionDrawerService), 'ask').mockReturnValue(of({ event: 'submit' }));
    TestBed.inject(RefillService).getTopUpState().subscribe(topUp);
  });

  // The promotion has to be handed over first, because `handleStartFlow` takes no arguments.
  const start = (promotion: RtmPromotion) => {
    const initializer = RtmContext.START;
    void TestBed.inject(RecommendationService).navigateToRecommendation({ promotion, initializer });
    return outcome(TestBed.inject(RecommendationFlowService).handleStartFlow());
  };

  // The cost is the amount less the balance: 80 - 50.5 = 29.5. An empty amount counts as 0, so a
  // debt of 12 gives 0 + 12 = 12. With 80 for 80 nothing is missing.
  it.each([
    ['an amount of nothing', '', 0, undefined],
    ['enough', '80', 80, undefined],
    ['too little', '80', 50.5, 29.5],
    ['debts', '', -12, 12],
  ])('asks for the missing money first: %s', async (_name, amount, money, cost) => {
    balance = money;
    await start(promotionWith({ amount }));
    expect(topUp.mock.calls.map(([wish]) => wish.cost)).toEqual(cost ? [cost] : []);
    // The friend's number is asked for only if no money is missing.
    expect(pick).toHaveBeenCalledTimes(cost ? 0 : 1);
  });

  it('answers as the gift itself says, for the friend', async () => {
    balance = 0;
    const block = {
      characteristic: {},
      interactionConfig: { confirmButton: { result: 'PRE_AGREE' } } as const,
      templateKey: 'gift',
      placementObjectKey: RtmPlacement.FRIENDS_GIFT_RTM,
    };
    const additionalDetailsBlock = { [RtmPlacement.FRIENDS_GIFT_RTM]: block };
    // The promotion itself has no buttons, so `PRE_AGREE` can come only from the block of the
    // gift.
    await start({ ...promotionWith({}, {}), additionalDetailsBlock });
    const [{ json }] = sent();
    // The chosen number 0631234567 is sent with 38 in front. The template and the placement of the
    // block replace `main`. Arrays must match in length, so this also shows that no propagation
    // flag is sent for a button without one.
    expect(json).toMatchObject({
      promotionQualificationResponseItem: [
        {
          responseItemResult: 'PRE_AGREE',
          responseDescription: '380631234567',
          promotionQualification: {
            characteristic: [
              { name: 'template', value: 'gift' },
              { name: 'placementObject', value: RtmPlacement.FRIENDS_GIFT_RTM },
            ],
          },
        },
      ],
    });
    expect(removed.map(({ context }) => context)).toEqual(['START', 'OFFER']);
  });

  it('tells of no success where nothing can be sent', async () => {
    balance = 0;
    const ask = vi.spyOn(TestBed.inject(QuestionDrawerService), 'ask').mockReturnValue(EMPTY);
    // With neither buttons nor a block there is no result to send, so the flow must end before the
    // drawer opens.
    await start(promotionWith({}, {}));
    expect(sent()).toEqual([]);
    expect(ask).not.toHaveBeenCalled();
  });
});
