/*
 * Checks how raw offers are mapped, and then how loading, reading, answering and removing them
 * work together against a fake server and a fake clock. Each test sets the answer of the server,
 * acts through the services, and looks at the lists they expose or at the calls that were sent.
 * The setup runs anew before each service test, so call counts start afresh there.
 */
import { TestBed } from '@angular/core/testing';
import { MINUTE_MS } from '../../core/common/times';
import { HttpCall } from '../../core/middleware/http.service';
import { outcome, refuse, setUpRoad, signIn } from '../../core/middleware/testing/road';
import { SessionService } from '../../core/session/session.service';
import { DuaAnswer, DuaElement, DuaItem, RtmOffer } from '../../core/tables/offers';
import { RtmContactPoint, RtmPlacement, RtmResult } from '../../core/tables/rtm';
import { AnsweredOffersService } from './answered-offers.service';
import { mapDuaToRtm } from './dua-mapper';
import { DuaService } from './dua.service';
import { OffersService } from './offers.service';
import { provideOfferOrders } from './testing/offer-orders';

const element = (name: string, value = 'text', response?: DuaElement['response']): DuaElement => ({
  name,
  value,
  response,
});
/**
 * The key differs from the placement, so a mix-up of the two would show in an expectation.
 */
const template = (placement: string, ...elements: DuaElement[]) => ({
  key: `template of ${placement}`,
  placementObject: { key: placement, name: 'place' },
  blocks: [{ elements }],
});
/**
 * The ids of the promotion and the offer are derived from the campaign id, so campaign 1 gives
 * "promotion 1" and "offer 1" in the expectations below.
 */
const offer = (
  campaignId: string,
  offerPriority: unknown,
  ...templates: ReturnType<typeof template>[]
): DuaItem => ({
  promotion: {
    id: `promotion ${campaignId}`,
    characteristic: {
      campaignId,
      offerId: `offer ${campaignId}`,
      offerPriority: offerPriority as string,
      duaContactPoints: [{ key: 'point', templates }],
    },
  },
});
/**
 * An offer with a single text, its template id, for tests where just priority and kind matter.
 */
const simple = (campaignId: string, priority: unknown, templateId = 'STANDART') =>
  offer(campaignId, priority, template('any', element('templateId', templateId)));
const answerOf = (...items: DuaItem[]): DuaAnswer => ({ id: 'answer', promotionQualificationItem: items });

/**
 * Just the part of a sent answer that the tests read. Within this file the name hides the global
 * type of the same name.
 */
interface Response {
  promotionQualificationResponseItem: {
    promotionQualification: { characteristic: { name: string }[] };
  }[];
}

describe('mapDuaToRtm', () => {
  const map = (item: DuaItem, contactPoint: RtmContactPoint = RtmContactPoint.OFFER) =>
    mapDuaToRtm(answerOf(item), contactPoint)!.promotionQualificationItem[0]?.promotion;
  // The details come first and the main template second. The order matters: the texts must come
  // from the main one, while the response names the first.
  const gift = offer(
    '1',
    '7',
    template(RtmPlacement.FRIENDS_GIFT_RTM, element('offerHeader', 'Details')),
    template(
      RtmPlacement.FRIENDS_GIFT_RTM_MAIN,
      element('offerHeader', 'Gift'),
      element('offerId', 'other'),
      element('link', 'null'),
      element('submitButton1', 'OK', { type: RtmResult.GO_TO_DETAIL, isPropagated: true }),
      element('submitButton2', 'null', { type: RtmResult.DISAGREE }),
    ),
  );

  it('reads the main template and answers with the first one', () => {
    const promotion = map(gift)!;
    // The offer id of the promotion wins over the "other" in the template, the link with the text
    // "null" is dropped, and the priority "7" becomes a number.
    expect(promotion.characteristic).toEqual({
      offerHeader: 'Gift',
      submitButton1: 'OK',
      offerId: 'offer 1',
      campaignId: '1',
      offerPriority: 7,
    });
    // The second button has a response, but its text is "null", so it must not be answerable.
    expect(promotion.interactionConfig).toEqual({
      submitButton1: { result: 'GO_TO_DETAIL', isPropagated: true },
    });
    // The id joins those of the answer and the promotion with a colon.
    expect(promotion.responseConfig).toMatchObject({
      id: 'answer:promotion 1',
      response: { placementObject: RtmPlacement.FRIENDS_GIFT_RTM },
    });
    // The texts of the first template are not lost; they stay reachable under its placement.
    expect(promotion.additionalDetailsBlock[RtmPlacement.FRIENDS_GIFT_RTM]?.characteristic).toEqual({
      offerHeader: 'Details',
    });
  });

  it('leaves a gap for what this place cannot show', () => {
    // The same gift that maps for the offers page has no template for the add-ons. An item without
    // any content gives a gap too, but a missing priority alone does not.
    expect(map(gift, RtmContactPoint.ADDONS)).toBeUndefined();
    expect(map({ promotion: { characteristic: {} } })).toBeUndefined();
    expect(map(simple('2', undefined), RtmContactPoint.ADDONS)?.campaignId).toBe('2');
  });
});

describe('Offers', () => {
  let server: ReturnType<typeof setUpRoad>['server'];
  let answer: (call: HttpCall) => unknown;
  let offers: OffersService;
  let told: string[];

  const sent = (part: string) => server.calls.filter(({ url }) => url.includes(part));
  const bodies = () =>
    sent('partyInteraction?profile=DUA').map(
      ({ json }) => (json as Response).promotionQualificationResponseItem,
    );
  // Returns a cold call: nothing is awaited here, so a test decides whether to wait for the end.
  const takeAway = (campaignId: string) =>
    TestBed.inject(AnsweredOffersService).takeAway(campaignId, ['START', 'OFFER']);
  const statistics = () => sent('profile=MYTL-STATISTICS');

  beforeEach(() => {
    // The clock is set before the services are created, so that all times they take come from it.
    // Months count from zero, so this is noon on the first of March.
    vi.useFakeTimers({ now: new Date(2026, 2, 1, 12) });
    ({ server } = setUpRoad());
    ({ told } = provideOfferOrders());
    signIn(server, 100_000);
    // The wrapper looks up the variable at each call, so a test can change the answer midway.
    server.answer = (call) => answer(call);
    // Two offers share priority 7 to test a tie, and the empty item at the end must not break the
    // lists.
    answer = () =>
      answerOf(
        simple('read', 5),
        simple('first', 7),
        simple('second', 7),
        simple('quick', 3, 'QUICKACCESS'),
        simple('quiz', 1, 'STORIES'),
        {},
      );
    offers = TestBed.inject(OffersService);
  });
  afterEach(() => vi.useRealTimers());

  it('tells news from what was read, and finds the best of them', async () => {
    await outcome(offers.getRTM('START'));
    // Marks the offer "read", the first in the list. Unread are then "first", "second" and
    // "quick", which makes three, as a quiz counts as read.
    await outcome(offers.setReadingRTMMessages(offers.rtmOffers[0]));
    await outcome(offers.getRTM('START'));
    const { unreadRTM, bestRtm, quizRtm } = offers;
    expect([unreadRTM, bestRtm?.promotion.campaignId, quizRtm.length]).toEqual([3, 'first', 1]);
    // The mark is now 25 hours old and the default is 24, so it has run out. "read" is best again
    // because its 5 comes before the 7 of the others: lower numbers rank higher.
    vi.setSystemTime(new Date(2026, 2, 2, 13));
    await outcome(offers.getRTM('START'));
    expect(offers.bestRtm?.promotion.campaignId).toBe('read');
  });

  it('keeps the gifts of the quizzes on home, whatever the inbox holds', async () => {
    await outcome(offers.getRTM('START'));
    // The second answer holds no quiz, so the one found afterwards must come from the list of
    // home.
    answer = () => answerOf(simple('first', 7));
    await outcome(offers.getRTM('OFFER'));
    expect(offers.quizRtm).toHaveLength(1);
  });

  it('no longer shows what was answered, however long that took', async () => {
    await outcome(offers.getRTM('START'));
    await vi.advanceTimersByTimeAsync(180_000);
    await outcome(takeAway('first'));
    await outcome(offers.getRTM('START'));
    expect(offers.rtmOffers.map(({ promotion }) => promotion.campaignId)).not.toContain('first');
    // A single request in all proves that the offer left the stored list, and was not merely
    // absent from a new answer.
    expect(sent('promotionQualification')).toHaveLength(1);
  });

  it('does not offer again what the operator still names, for a quarter of an hour', async () => {
    // Nothing is loaded yet, and the operator goes on naming the offer, so the answered campaign
    // itself must be remembered.
    await outcome(takeAway('first'));
    const shown = async () => {
      await outcome(offers.getRTM('OFFER'));
      return offers.rtmOffers.some(({ promotion }) => promotion.campaignId === 'first');
    };
    await vi.advanceTimersByTimeAsync(14 * MINUTE_MS);
    expect(await shown()).toBe(false);
    // Makes 16 minutes in all, just past the limit, while the check before was at 14.
    await vi.advanceTimersByTimeAsync(2 * MINUTE_MS);
    expect(await shown()).toBe(true);
  });

  it('shows no answered offer to who comes back before the cache has changed', async () => {
    await outcome(offers.getRTM('START'));
    // Deliberately not awaited, so that the next load starts while the removal may still be
    // running.
    takeAway('first').subscribe();
    await outcome(offers.getRTM('START'));
    expect(offers.rtmOffers.map(({ promotion }) => promotion.campaignId)).not.toContain('first');
  });

  it.each([
    ['an answer to an offer got lost', RtmResult.AGREE_DETAIL, 1],
    ['an offer was only looked at', RtmResult.GO_TO_DETAIL, 0],
  ])('after %s: looks at the operator’s offers', async (_what, type, looks) => {
    const button = element('offerAgreeButton', 'Yes', { type });
    // The offers load, but every other call fails with 504, so the answer to the offer is left
    // without a reply.
    answer = ({ url }) =>
      url.includes('Qualification') ? answerOf(offer('1', 1, template('any', button))) : refuse(504);
    await outcome(offers.getRTM('OFFER'));
    await outcome(offers.sendDuaResponse('offerAgreeButton', offers.rtmOffers[0].promotion));
    // Counted after the sending, so that requests made during it are not taken for the look that
    // the next load may cause.
    const { length } = sent('promotionQualification');
    await outcome(offers.getRTM('OFFER'));
    expect(sent('promotionQualification')).toHaveLength(length + looks);
  });

  it('lets no other number accept what was offered to this one', async () => {
    const button = element('offerAgreeButton', 'Yes', { type: RtmResult.AGREE_DETAIL });
    answer = () => answerOf(offer('1', 1, template('any', button)));
    await outcome(offers.getRTM('OFFER'));
    const [{ promotion }] = offers.rtmOffers;
    // The offer was loaded for the number signed in before, and now another one is on view.
    TestBed.inject(SessionService).setSession({ id: '380679999999' });
    // Ends without a value, unlike the null of a button that needs no response. Nothing was sent,
    // and the user was told.
    expect(await outcome(offers.sendDuaResponse('offerAgreeButton', promotion))).toBeUndefined();
    expect([bodies(), told]).toEqual([[], ['left']]);
  });

  it('gives the place of an answered offer on home free', async () => {
    await outcome(offers.getRTM('START'));
    const shown: unknown[] = [];
    // Subscribed after the load, so just the removal is recorded. "read" was the best offer with
    // its 5; at both signals its place is already empty and not yet filled by "first".
    offers.removed$.subscribe(() => shown.push(offers.bestRtm));
    await outcome(takeAway('read'));
    expect(shown).toEqual([null, null]);
  });

  it('answers as the offer says, and only then', async () => {
    const button = element('offerAgreeButton', 'Yes', { type: RtmResult.AGREE_DETAIL, isPropagated: false });
    answer = ({ url }) =>
      url.includes('Qualification') ? answerOf(offer('1', 1, template('any', button))) : {};
    await outcome(offers.getRTM('OFFER'));
    const [{ promotion }] = offers.rtmOffers as RtmOffer[];
    // The offer has no such button, so the result is null and no body is sent. That is why two
    // bodies, not three, are expected below.
    expect(await outcome(offers.sendDuaResponse('offerCancelButton', promotion))).toBeNull();
    await outcome(offers.sendDuaResponse('offerAgreeButton', promotion));
    await outcome(TestBed.inject(DuaService).handleResponseSending({}, promotion.responseConfig));
    const names = bodies().map(([item]) =>
      item.promotionQualification.characteristic.map(({ name }) => name),
    );
    // The first body names isPropagated although its value is false; the second leaves it out
    // because its config has none. What counts is whether the value is given, not whether it is
    // true.
    expect(names).toEqual([
      ['campaign', 'contactPoint', 'template', 'placementObject', 'offerId', 'isPropagated'],
      ['campaign', 'contactPoint', 'template', 'placementObject', 'offerId'],
    ]);
  });

  describe('offered plan', () => {
    // Everything a complete plan needs except the two prices, which each test adds or leaves out.
    const texts = {
      cancelBtn: 'No',
      okBtn: 'Yes',
      offerCode: 'RTM1',
      tariffName: 'Mine',
      templateId: 'T',
      offerPriority: '1',
    };
    const planOffer = (values: Record<string, string>) =>
      answerOf(
        offer(
          '1',
          1,
          template(
            'any',
            ...Object.entries({ ...texts, ...values }).map(([name, value]) => element(name, value)),
          ),
        ),
      );
    const ask = () => outcome(TestBed.inject(DuaService).getRTMAvailablePlan());

    // The expected pair is the transfer price and then the monthly one. With "none" the constant
    // price moves to the transfer and the monthly one stays undefined.
    it.each([
      [{ offerFirstPrice: '50', offerConstantPrice: '150' }, [50, 150]],
      [{ offerFirstPrice: 'none', offerConstantPrice: '150' }, [150, undefined]],
    ])('costs what %j says', async (prices, expected) => {
      answer = () => planOffer(prices);
      const plan = (await ask()) as { productPrice: { price: { taxIncludedAmount: { value: number } } }[] };
      expect(plan.productPrice.map(({ price }) => price.taxIncludedAmount.value)).toEqual(expected);
    });

    it('is none when it is not complete', async () => {
      // The constant price is missing, and one missing element is enough for null.
      answer = () => planOffer({ offerFirstPrice: '50' });
      expect(await ask()).toBeNull();
    });

    it('is there although its statistic fails, which is sent until it arrives once a day', async () => {
      let isStatisticBroken = true;
      answer = ({ url }) => {
        if (url.includes('Qualification'))
          return planOffer({ offerFirstPrice: '50', offerConstantPrice: '150' });
        return isStatisticBroken ? refuse(500) : {};
      };
      expect(await ask()).toMatchObject({ id: 'RTM1', isRTM: true });
      isStatisticBroken = false;
      // The failed first try counts as one. The next plan sends the statistic again and makes it
      // two; after that success the third plan sends none.
      for (const expected of [2, 2]) {
        await ask();
        expect(statistics()).toHaveLength(expected);
      }
      // Just over twelve hours later but past midnight: the statistic is due by calendar day, not
      // after 24 hours.
      vi.setSystemTime(new Date(2026, 2, 2, 0, 1));
      await ask();
      expect(statistics()).toHaveLength(3);
    });
  });
});
