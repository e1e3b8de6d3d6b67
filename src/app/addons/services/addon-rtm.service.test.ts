/*
 * Runs the add-on offers service against a fixed catalogue of two add-ons in one category, with
 * the offer request replaced by a mock. Each test hands over offers, lets the service fetch them
 * through `getAddons`, and then compares what `updateAddons` makes of the same catalogue. Real
 * settings and network answers play no part: the switch and the offers are set in the tests
 * themselves.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { AnsweredOffersService } from '../../bonuses/services/answered-offers.service';
import { DuaService } from '../../bonuses/services/dua.service';
import { outcome, setUpRoad, signIn } from '../../core/middleware/testing/road';
import { CatalogService } from '../../core/settings/catalog.service';
import { AddonItem } from '../../core/tables/addon-item';
import { AddonServices } from '../../core/tables/addon-services';
import { RtmOffer } from '../../core/tables/offers';
import { AddonRtmService } from './addon-rtm.service';

const internet = { name: 'Internet', type: 'NET', priority: 2 };
const addon = (id: string, priority: number) =>
  ({ id, category: internet, productCharacteristics: { priority, isAllowedToActivate: true } }) as AddonItem;
/**
 * Listed with priority 9 before priority 1, so a result that starts with 'first' proves that the
 * list was sorted. Only the fields needed here are filled, hence the cast.
 */
const services = {
  productOffering: [addon('last', 9), addon('first', 1)],
  categories: [internet],
} as unknown as AddonServices;
const offer = (campaignId: string, characteristic: Record<string, string | number>): RtmOffer => ({
  promotion: {
    id: campaignId,
    campaignId,
    characteristic,
    interactionConfig: {},
    responseConfig: { id: '', response: {}, description: '' },
    additionalDetailsBlock: {},
  },
});

describe('AddonRtmService', () => {
  let rtm: AddonRtmService;
  const getOffers = vi.fn();
  // Fetches first and merges afterwards, because `updateAddons` reads only what the last
  // `getAddons` has kept.
  const idsWith = async (...offers: RtmOffer[]) => {
    getOffers.mockReturnValue(of({ id: 'answer', promotionQualificationItem: offers }));
    await outcome(rtm.getAddons());
    return rtm.updateAddons(services).productOffering.map(({ id }) => id);
  };

  beforeEach(() => {
    vi.useFakeTimers();
    const { server } = setUpRoad();
    signIn(server);
    getOffers.mockReset();
    const catalog = TestBed.inject(CatalogService);
    vi.spyOn(catalog, 'whenLoaded').mockReturnValue(of(true));
    // The spaces are deliberate: the switch has to count as on once the value is trimmed.
    vi.spyOn(catalog, 'settings').mockReturnValue({ servicesRTM: ' true ' });
    vi.spyOn(TestBed.inject(DuaService), 'getOffers').mockImplementation(getOffers);
    rtm = TestBed.inject(AddonRtmService);
  });

  afterEach(() => vi.useRealTimers());

  it('puts offers into the category that they name, or into one of their own', async () => {
    const ids = await idsWith(
      offer('own', { parentId: 'unknown', parentName: 'Friends', offerPriority: 1 }),
      offer('equal', { parentId: 'NET', parentName: 'Other', offerPriority: 1 }),
      offer('homeless', { parentId: 'unknown', offerPriority: 1 }),
    );
    // 'equal' has priority 1 and joins 'first' ahead of 'last' with 9. 'own' opens a category
    // named Friends, while 'homeless', with an unknown id and no name, is dropped.
    expect(ids).toEqual(['first', 'equal', 'last', 'own']);
    expect(rtm.updateAddons(services).categories.map(({ type }) => type)).toEqual(['NET', 'Friends']);
  });

  it('leaves the add-ons as they are without an offer among them', async () => {
    await idsWith(offer('homeless', {}));
    // `toBe` asks for the very same object, not an equal copy.
    expect(rtm.updateAddons(services)).toBe(services);
  });

  it('drops an offer once it was answered', async () => {
    await idsWith(offer('answered', { parentId: 'NET' }));
    // Answering reaches the service through `removed$`, without another fetch.
    await outcome(TestBed.inject(AnsweredOffersService).takeAway('answered', ['SERVICES']));
    expect(rtm.updateAddons(services)).toBe(services);
  });

  it('asks for nothing while it is switched off', async () => {
    vi.spyOn(TestBed.inject(CatalogService), 'settings').mockReturnValue({});
    expect(await outcome(rtm.getAddons())).toBeNull();
    expect(getOffers).not.toHaveBeenCalled();
  });
});
