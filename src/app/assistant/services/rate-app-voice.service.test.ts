/*
 * Checks when the assistant asks for a rating and what each answer leaves behind. The first table
 * drives `whenDue` with a stored count, a setting and the operator's reply; the later cases draw
 * the question into a real element through `init` and click its buttons. Storage is a plain map
 * and the transporter a fake, so the tests read results straight from them.
 */
import { TestBed } from '@angular/core/testing';
import { ModuleInjectorService } from '../../core/common/module-injector.service';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { FakeTransporter, refuse } from '../../core/middleware/testing/fake-transporter';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { RateAppVoiceService } from './rate-app-voice.service';

/**
 * Prefixes the storage keys below. In the request the same number appears with 380 in front.
 */
const OWNER = '671112233';
const OPENINGS = `${OWNER}.appOpeningsAmount`;
const NEVER_ASK = `${OWNER}.neverAsk`;

describe('RateAppVoiceService', () => {
  const transporter = new FakeTransporter();
  const toaster = { init: vi.fn() };
  const errors = { explain: vi.fn() };
  let stored: Map<string, unknown>;
  let settings: Record<string, string>;
  let host: HTMLElement;

  beforeEach(() => {
    // The date is built in local time, so the time stamp checked at the end has the same hours in
    // whatever zone the tests run.
    vi.useFakeTimers({ now: new Date(2027, 0, 5, 14, 3, 9) });
    vi.clearAllMocks();
    // The transporter is shared by the cases, and its calls are a plain array that `clearAllMocks`
    // does not empty.
    transporter.calls.length = 0;
    stored = new Map();
    settings = {};
    host = document.createElement('div');
    document.body.append(host);
    TestBed.configureTestingModule({
      providers: [
        transporter.provider,
        provideMemoryStorage(stored),
        { provide: AnalyticsService, useValue: { logEvent: () => {} } },
        { provide: CatalogService, useValue: { settings: () => settings, links: () => ({}) } },
        { provide: ErrorToasterService, useValue: errors },
        { provide: SessionService, useValue: { getParentSession: () => OWNER } },
        { provide: ToasterService, useValue: toaster },
        {
          provide: WordingService,
          useValue: {
            getWording: (name: string) => ({ name, link: `${name} text` }),
            // Returns the key itself, so the buttons carry their keys as labels and `answer` can
            // find them by these.
            getTranslation: (key: string) => key,
          },
        },
      ],
    });
  });
  afterEach(() => {
    host.remove();
    vi.useRealTimers();
  });

  // Each row gives a title, the circumstances, the count expected afterwards and whether the
  // question is due. Without a usable setting the limit is 20, and '0' counts as unusable. After
  // "never" the opening is still counted, 30 to 31, but while the operator says 'false' the count
  // stays at 30.
  it.each<[string, { setting?: string; before?: number; mayAsk?: string; never?: boolean }, number, boolean]>(
    [
      ['at the 20th opening', { before: 19 }, 20, true],
      ['not at the 19th', { before: 18 }, 19, false],
      ['at the 20th when the setting names none', { before: 19, setting: '0' }, 20, true],
      ['at the 5th when the setting says so', { before: 4, setting: '5' }, 5, true],
      ['never again, once that was wanted', { before: 30, never: true }, 31, false],
      ['not while the operator has his answer', { before: 30, mayAsk: 'false' }, 30, false],
    ],
  )('asks %s', (_when, { setting = '', before = 0, mayAsk = 'true', never }, counted, isDue) => {
    settings = { Login_app_for_RateNew: setting };
    stored.set(OPENINGS, before);
    // The key is left out otherwise, as it is for a subscriber who never refused.
    if (never) stored.set(NEVER_ASK, true);
    // The operator replies with a text, 'true' or 'false', within a list of characteristics.
    transporter.answer = () => [{ characteristic: [{ name: 'shouldBeShown', value: mayAsk }] }];
    const due = vi.fn();
    TestBed.inject(RateAppVoiceService).whenDue().subscribe(due);
    // Moves the fake clock, so that timers of up to two seconds fire before the check.
    vi.advanceTimersByTime(2000);
    expect([stored.get(OPENINGS), due.mock.calls.length > 0]).toEqual([counted, isDue]);
  });

  // Draws the question, clicks one button and reports which drawers were asked for and the count
  // left in storage. Null stands for a click beside the question: the backdrop has no text, so it
  // matches the empty label.
  function answer(button: string | null) {
    stored.set(OPENINGS, 20);
    const followed: string[] = [];
    // Listens before the click, so that a drawer requested during it is not missed.
    TestBed.inject(ModuleInjectorService).injectionDrawer$.subscribe((kind) => followed.push(kind));
    const ended = vi.fn();
    TestBed.inject(RateAppVoiceService).init(host).subscribe({ complete: ended });
    const buttons = [...host.querySelectorAll<HTMLElement>('button, .backdrop')];
    buttons.find(({ textContent }) => textContent.trim() === (button ?? ''))!.click();
    // Holds for every answer tried here, including the one whose request is refused: the question
    // must complete exactly once.
    expect(ended).toHaveBeenCalledOnce();
    return { followed, openings: stored.get(OPENINGS) };
  }

  // Yes and no open a drawer and leave the count at 20. A click on the backdrop opens none and
  // sets the count to 0, so the counting starts over.
  it.each([
    ['buttons.yes', ['LIKE'], 20],
    ['buttons.no', ['DISLIKE'], 20],
    [null, [], 0],
  ])('is answered with %s', (button, followed, openings) => {
    expect(answer(button)).toEqual({ followed, openings });
    // None of these three answers sends a request by itself.
    expect(transporter.calls).toEqual([]);
  });

  it('asks no more once the operator knows, and not before', () => {
    // With a refusal the error is explained and the flag stays unset, so the subscriber can be
    // asked again.
    transporter.answer = () => refuse(500);
    answer('buttons.do-not-want-to-rate');
    expect([stored.get(NEVER_ASK), errors.explain.mock.calls.length]).toEqual([undefined, 1]);

    // The same button with a request that succeeds: now the flag is stored and a toaster confirms
    // it.
    transporter.answer = () => ({});
    answer('buttons.do-not-want-to-rate');
    expect([stored.get(NEVER_ASK), toaster.init.mock.calls.length]).toEqual([true, 1]);
    expect(transporter.last.request.url).toMatch(/\/v3\/customer\/380671112233$/);
    // A single change that adds one characteristic, whose value is the moment of the refusal:
    // local time to the second, followed by an offset or Z.
    expect(transporter.last.request.body).toEqual([
      {
        op: 'replace',
        path: '/characteristic/-',
        value: {
          name: 'MYTL-APP-RATING:NEVERASK',
          value: expect.stringMatching(/^2027-01-05T14:03:09([+-]\d\d:\d\d|Z)$/),
        },
      },
    ]);
  });
});
