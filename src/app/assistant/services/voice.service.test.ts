/*
 * Tests the queue of VoiceService through the bubbles it draws: the tests add requests on a host
 * element in the document, tap buttons by their text and look at titles, pose, storage and logged
 * events. The eSIM, update and widget questions run with their own services, while storage, texts,
 * navigation, analytics and toasts are replaced. Storage and host are made anew before each test,
 * and the host is removed after it.
 */
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/common';
import { BehaviorSubject, Observable, Subject, of } from 'rxjs';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { WordingService } from '../../core/settings/wording.service';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { UpdateService } from '../../device/update.service';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { PresentationViewESimService } from '../../sim/services/presentation-view-e-sim.service';
import { VoiceType } from '../tables/voice';
import { DiiaVoiceService } from './diia-voice.service';
import { MigrationVoiceService } from './migration-voice.service';
import { NuboService } from './nubo.service';
import { RateAppVoiceService } from './rate-app-voice.service';
import { VoiceService } from './voice.service';

const { E_SIM, UPDATE_APP, WIDGET_TUTORIAL } = VoiceType;

describe('VoiceService', () => {
  const events = vi.fn();
  const toaster = { init: vi.fn() };
  const errors = { show: vi.fn() };
  const navigation = { navigateForward: vi.fn(() => Promise.resolve(true)) };
  const change = { showToasterAfterCompleteCancel: vi.fn() };
  let stored: Map<string, unknown>;
  let update: { updateTime?: Date; handleInAppUpdate: () => Observable<unknown> };
  let host: HTMLElement;
  let voices: VoiceService;

  // Adds the requests one after another in the same turn, so a later one can push away an earlier
  // one.
  const ask = (...types: VoiceType[]) => types.forEach((type) => voices.add({ type, insertInto: host }));
  const shown = () => [...host.querySelectorAll('h2')].map(({ textContent }) => textContent);
  const tap = (text: string) =>
    [...host.querySelectorAll('button')].find(({ textContent }) => textContent.trim() === text)!.click();
  const tapBeside = () => host.querySelector<HTMLElement>('.backdrop')!.click();
  const pose = () => TestBed.inject(NuboService).animationOptions$.value;

  beforeEach(() => {
    // The mocks outlive a single test, so their recorded calls must be cleared for the call counts
    // to hold.
    vi.clearAllMocks();
    stored = new Map();
    update = { handleInAppUpdate: () => of(null) };
    host = document.createElement('div');
    document.body.append(host);
    // VoiceService injects the service of each kind when it is created, so even the kinds that are
    // not opened here need at least an empty object.
    TestBed.configureTestingModule({
      providers: [
        provideMemoryStorage(stored),
        { provide: AnalyticsService, useValue: { logEvent: events } },
        { provide: DiiaVoiceService, useValue: {} },
        { provide: ErrorToasterService, useValue: errors },
        { provide: MigrationVoiceService, useValue: {} },
        { provide: NavController, useValue: navigation },
        { provide: NuboService, useValue: { animationOptions$: new BehaviorSubject(null) } },
        { provide: PresentationViewESimService, useValue: change },
        { provide: RateAppVoiceService, useValue: {} },
        { provide: ToasterService, useValue: toaster },
        { provide: UpdateService, useValue: update },
        {
          provide: WordingService,
          useValue: {
            // A title is the link key itself and a button shows its translation key, which is how
            // the tests find them.
            getWording: (name: string) => ({ name, link: `${name} text` }),
            getTranslation: (key: string) => key,
          },
        },
      ],
    });
    voices = TestBed.inject(VoiceService);
  });
  afterEach(() => host.remove());

  it('speaks of one thing at a time, and the latest wins', () => {
    ask(UPDATE_APP, E_SIM);
    expect(shown()).toEqual(['eSimNuboComplete']);
    // The update question did open before the eSIM replaced it, hence the time; being pushed away,
    // it logs no action below.
    expect(update.updateTime).toBeInstanceOf(Date);
    expect(pose()).toMatchObject({ isPaused: true });
    tap('buttons.cancel');
    expect(shown()).toEqual([]);
    expect(change.showToasterAfterCompleteCancel).toHaveBeenCalledOnce();
    expect(pose()).toMatchObject({ isPaused: false, startDelay: 3000 });
    expect(events.mock.calls).toEqual([
      ['nubo_show', { initializer: UPDATE_APP }],
      ['nubo_show', { initializer: E_SIM }],
      ['nubo_action', { initializer: E_SIM, action: 'buttons.cancel' }],
    ]);
  });

  it.each([
    { end: 'pushed away', answer: () => ask(UPDATE_APP), comesAgain: true },
    { end: 'followed in vain', answer: () => tap('buttons.e-sim-close-continue'), comesAgain: true },
    { end: 'put off', answer: tapBeside, comesAgain: false },
  ])(
    'reminds of an eSIM again in the same run: $comesAgain, when that was $end',
    async ({ answer, comesAgain }) => {
      navigation.navigateForward.mockResolvedValueOnce(false);
      ask(E_SIM);
      expect(stored.get('showNuboESimNextTime')).toBe(true);
      answer();
      // The navigation answers through a promise, so its result can be acted on only after this
      // turn.
      await Promise.resolve();
      // The key is expected to be gone exactly when the reminder may come again.
      expect(stored.has('showNuboESimNextTime')).toBe(!comesAgain);
    },
  );

  it('does nothing for a tap beside the bubble but to let it go', () => {
    ask(E_SIM);
    tapBeside();
    expect(shown()).toEqual([]);
    expect(pose()).toMatchObject({ isPaused: false });
    expect(events).toHaveBeenCalledTimes(1);
    expect(change.showToasterAfterCompleteCancel).not.toHaveBeenCalled();
  });

  it.each(['done', 'failed'])('waits while an answer is carried out, and goes on when that has %s', (end) => {
    // Stays open until the test ends it, which keeps the update as the current request after its
    // bubble has closed.
    const work = new Subject<void>();
    update.handleInAppUpdate = () => work;
    ask(UPDATE_APP);
    tap('buttons.update');
    // Only the latest request is kept while the answer runs: the eSIM takes the place of the
    // widget tutorial, which therefore never opens and never marks itself as shown.
    ask(WIDGET_TUTORIAL, E_SIM);
    expect(shown()).toEqual([]);
    if (end === 'done') work.complete();
    else work.error(new Error('no store'));
    expect(errors.show).toHaveBeenCalledTimes(end === 'done' ? 0 : 1);
    expect(shown()).toEqual(['eSimNuboComplete']);
    expect(stored.has('widgetTutorialIsShow')).toBe(false);
  });

  it('goes on after a bubble that could not be drawn', () => {
    const handler = vi.spyOn(TestBed.inject(ErrorHandler), 'handleError').mockReturnValue();
    // Without an element the opening fails; the error reaches the handler and the turn is freed,
    // so the next request can show.
    voices.add({ type: E_SIM, insertInto: null as unknown as HTMLElement });
    expect(handler).toHaveBeenCalledOnce();
    ask(UPDATE_APP);
    expect(shown()).toEqual(['update_version']);
  });

  it('leaves a bubble that nobody waits for to its answer, and never shows another over it', () => {
    ask(E_SIM);
    // Forgets the request but not its bubble, which has to be dismissed before the next request
    // opens its own.
    voices.closeAll();
    expect(shown()).toEqual(['eSimNuboComplete']);
    ask(UPDATE_APP);
    expect(shown()).toEqual(['update_version']);
    voices.close();
    tap('buttons.cancel');
    expect(shown()).toEqual([]);
    // The tapped cancel belongs to the update question, so the eSIM's own reaction to a cancel
    // must not follow.
    expect(change.showToasterAfterCompleteCancel).not.toHaveBeenCalled();
  });

  // Each way to end the bubble uses up the offer, and all but the details button lead to the
  // toast. A replaced bubble has no result and is logged as a close, like a tap beside it.
  it.each([
    { answer: () => tap('buttons.details'), action: 'buttons.details', isOpened: true },
    { answer: () => tap('buttons.not-now'), action: 'buttons.not-now', isOpened: false },
    { answer: tapBeside, action: 'close', isOpened: false },
    { answer: () => ask(E_SIM), action: 'close', isOpened: false },
  ])('offers the widget tutorial once; then $action', ({ answer, action, isOpened }) => {
    ask(WIDGET_TUTORIAL);
    answer();
    expect(stored.get('widgetTutorialIsShow')).toBe(true);
    expect(events).toHaveBeenCalledWith('nubo_action', { initializer: WIDGET_TUTORIAL, action });
    expect(navigation.navigateForward).toHaveBeenCalledTimes(isOpened ? 1 : 0);
    expect(toaster.init).toHaveBeenCalledTimes(isOpened ? 0 : 1);
  });
});
