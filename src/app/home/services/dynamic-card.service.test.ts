/*
 * Checks which two cards the service picks for a subscriber and what is written on them. Each test
 * describes a situation by its differences from a newcomer; `cardsOf` turns it into mocked
 * answers, builds the service and returns the cards that it emits. One table compares the types of
 * the cards, the other their texts and accents, and the last test covers repeated requests. Cases
 * with failures run on fake timers, because the service waits between its tries.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { Observable, defer, lastValueFrom, of, throwError } from 'rxjs';
import { BlockService } from '../../blocks/services/block.service';
import { BonusService } from '../../bonuses/services/bonus.service';
import { OffersService } from '../../bonuses/services/offers.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { DynamicCardType } from '../tables/dynamic-card';
import { DynamicCardService } from './dynamic-card.service';

const { ADDONS, BONUSES, EXPENSES, OFFER } = DynamicCardType;

/**
 * Unread unless told otherwise, and an unread offer is what gives the first card its accent.
 */
const offer = (templateId: string, read = false) => ({ promotion: { characteristic: { templateId, read } } });
/**
 * Fails anew for each subscriber, so a retry meets the same error.
 */
const fails = throwError(() => new Error('no answer'));
/**
 * Not in the programme but free to join, so the card can invite without a wallet.
 */
const outsider = { bonusProgram: false, bonusProgramAvailable: true };
const member = { bonusProgram: true, bonusProgramAvailable: true };
/**
 * A member gets the card of the bonuses only with `isBonusPointsManager`; a balance without it
 * leads to the add-ons.
 */
const wallet = { balance: 150, isBonusPointsManager: true };

/**
 * The answers are `unknown` so that a case can give a plain value or an Observable that fails.
 */
interface Situation {
  offers: unknown;
  blockers: unknown;
  balance: unknown;
  category: string;
  plan: string;
  settings: object;
  isPending: boolean;
}

describe('DynamicCardService', () => {
  async function cardsOf(situation: Partial<Situation>) {
    const {
      offers = [],
      blockers = outsider,
      balance = null,
      category = '1080',
      plan = '1',
      settings = {},
    } = situation;
    // An Observable passes unchanged, so `fails` reaches the service as an error and not as a
    // value.
    const answer = (value: unknown) => (value instanceof Observable ? value : of(value));
    // The key has to be the one that `pendingKeyOf` builds for the number in the session mock
    // below.
    const stored = new Map(situation.isPending ? [['671112233.isPending', true]] : []);
    // Only a list is wrapped like an answer; `fails` is no array and goes through as it is.
    const offersAnswer = Array.isArray(offers) ? { id: '1', promotionQualificationItem: offers } : offers;
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        provideMemoryStorage(stored),
        { provide: OffersService, useValue: { getRTM: () => answer(offersAnswer) } },
        { provide: BlockService, useValue: { getBlocks: () => answer(blockers) } },
        { provide: BonusService, useValue: { get: () => answer(balance) } },
        { provide: CatalogService, useValue: { settings: () => settings } },
        {
          provide: SessionService,
          useValue: {
            getSession: () => '671112233',
            getTariffPlan: () => plan,
            getSessionMarketingCategoryKey: () => category,
          },
        },
      ],
    });
    // Resolves when the stream completes, so a stream that stayed open would hang the test.
    return lastValueFrom(TestBed.inject(DynamicCardService).getDynamicCards());
  }

  it.each<[string, Partial<Situation>, [DynamicCardType, DynamicCardType]]>([
    ['a newcomer without offers', {}, [EXPENSES, BONUSES]],
    [
      'entries that the app cannot show, and quizzes',
      { offers: [null, offer('STORIES', true)] },
      [EXPENSES, BONUSES],
    ],
    ['offers that do not load', { offers: fails }, [EXPENSES, BONUSES]],
    ['blocks that do not load', { offers: [offer('STANDART')], blockers: fails }, [OFFER, EXPENSES]],
    ['bonuses that do not load', { balance: fails }, [EXPENSES, ADDONS]],
    ['a programme that is closed', { blockers: { bonusProgramAvailable: false } }, [EXPENSES, ADDONS]],
    [
      'bonuses that belong to somebody else',
      { blockers: member, balance: { balance: 1 } },
      [EXPENSES, ADDONS],
    ],
    ['a member without a wallet', { blockers: member }, [EXPENSES, ADDONS]],
    ['staff', { category: '1747' }, [EXPENSES, ADDONS]],
    ['a plan without bonuses', { plan: '4554', offers: [offer('STANDART')] }, [OFFER, EXPENSES]],
    [
      'a plan that the operator excludes',
      { plan: '7', settings: { BonusTariffPlanExclusion: '5,7' } },
      [EXPENSES, ADDONS],
    ],
  ])('finds the cards for %s', async (_who, situation, types) => {
    // Failed blocks are asked for again after 500 milliseconds, twice. The promise is taken first
    // and awaited after the timers have run, as it could not settle while the clock stands still.
    vi.useFakeTimers();
    const cards = cardsOf(situation);
    await vi.runAllTimersAsync();
    expect((await cards).map(({ type }) => type)).toEqual(types);
    vi.useRealTimers();
  });

  // In the second case the null entry is dropped, so three entries give '2'; with nothing unread
  // the accent goes to the invitation.
  it.each<[string, Partial<Situation>, object[]]>([
    [
      'only news is accented, and one card alone',
      { offers: [offer('STANDART'), offer('PPM', true)] },
      [
        { text: 'offers.show-all', isAccent: true, isLightText: true },
        { text: 'bonuses.explore-bonus', isAccent: false, isLightText: true },
      ],
    ],
    [
      'old offers are counted, and the invitation stands out',
      { offers: [offer('STANDART', true), offer('PPM', true), null] },
      [
        { text: '2', isAccent: false, isLightText: false },
        { text: 'bonuses.explore-bonus', isAccent: true, isLightText: true },
      ],
    ],
    [
      'a member sees the bonuses',
      { blockers: member, balance: wallet },
      [{}, { text: '150', isAccent: false, isLightText: false }],
    ],
    [
      'a fresh member waits for them',
      { blockers: member, balance: wallet, isPending: true },
      [{}, { text: 'bonus.pending_process', isAccent: false, isLightText: true }],
    ],
  ])('%s', async (_what, situation, cards) => {
    // Compares just the listed fields, so `{}` accepts any first card. Without translations
    // `instant` returns the key itself, hence the keys among the expected texts.
    expect(await cardsOf(situation)).toMatchObject(cards);
  });

  it('asks again for blocks that failed for a moment', async () => {
    vi.useFakeTimers();
    let tries = 0;
    // `defer` runs its function at each subscription, and `retry` subscribes again: tries 1 and 2
    // fail, try 3 answers. A `count` of 2 allows no fourth try, so one more failure would give the
    // add-ons card.
    const blockers = defer(() => (++tries < 3 ? fails : of(outsider)));
    const cards = cardsOf({ blockers });
    await vi.runAllTimersAsync();
    expect((await cards)[1].type).toBe(BONUSES);
    vi.useRealTimers();
  });
});
