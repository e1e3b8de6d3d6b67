import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { EMPTY, NEVER, Observable, of, throwError } from 'rxjs';
import { NuboService } from '../../../assistant/services/nubo.service';
import { RateAppVoiceService } from '../../../assistant/services/rate-app-voice.service';
import { VoiceService } from '../../../assistant/services/voice.service';
import { VoiceType } from '../../../assistant/tables/voice';
import { pressBack } from '../../../core/common/testing/press-back';
import { SessionService } from '../../../core/session/session.service';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { WordingService } from '../../../core/settings/wording.service';
import { provideMemoryStorage } from '../../../core/storage/testing/memory-storage';
import { UpdateService } from '../../../device/update.service';
import { WidgetsService } from '../../../device/widgets/widgets.service';
import { RkVoiceCardComponent } from '../../../kit/voice/rk-voice-card.component';
import { RkVoiceService } from '../../../kit/voice/rk-voice.service';
import { RkVoiceEvent } from '../../../kit/voice/voice-result';
import { UnfinishedPromptService } from '../../services/unfinished-prompt.service';
import { HomeVoiceComponent } from './home-voice.component';

const { DIIA, E_SIM, RATE_APP, UPDATE_APP, WIDGET_TUTORIAL } = VoiceType;
const ppmInfo = {};

interface Situation {
  readonly store?: () => Observable<unknown>;
  readonly isAskedToday?: boolean;
  readonly isOldWidget?: boolean;
  readonly hasNoWords?: boolean;
  readonly stored?: Readonly<Record<string, unknown>>;
  readonly isOwner?: boolean;
  readonly isRatingDue?: boolean;
  readonly openings?: number;
  readonly greetingEmotionName?: string;
  readonly unfinished?: VoiceType;
}

describe('HomeVoiceComponent', () => {
  const said = vi.fn();
  const pose = vi.fn();
  let place: HTMLElement;

  function open({
    store,
    isAskedToday,
    isOldWidget,
    hasNoWords,
    stored,
    isOwner = true,
    isRatingDue,
    openings,
    greetingEmotionName,
    unfinished,
  }: Situation) {
    const update = {
      isUpdateAvailable: false,
      isUpdateRequestAvailable: !isAskedToday,
      getAppUpdateInformation: () => store?.() ?? of(null),
    };
    if (store) update.isUpdateAvailable = true;
    TestBed.configureTestingModule({
      providers: [
        provideRouter([]),
        provideMemoryStorage(new Map(Object.entries(stored ?? {}))),
        { provide: CatalogConstants, useValue: { widgetReworkShowTutorial: () => 'true' } },
        {
          provide: NuboService,
          useValue: {
            greetingEmotionName,
            animationOptions$: { next: pose },
            greetingAnimation$: { next: vi.fn() },
          },
        },
        {
          provide: RateAppVoiceService,
          useValue: { appOpeningsAmount: openings, whenDue: () => (isRatingDue ? of(undefined) : EMPTY) },
        },
        { provide: SessionService, useValue: { isParentSession: isOwner, getSession: () => '671111111' } },
        { provide: UnfinishedPromptService, useValue: { find: () => of(unfinished ?? null) } },
        { provide: UpdateService, useValue: update },
        { provide: VoiceService, useValue: { add: said, closeAll: vi.fn() } },
        { provide: WidgetsService, useValue: { isOldWidgetInstalled: () => of(!!isOldWidget) } },
        { provide: WordingService, useValue: { hasOperatorWords: () => !hasNoWords } },
      ],
    });
    const fixture = TestBed.createComponent(HomeVoiceComponent);
    fixture.componentRef.setInput('isDecided', false);
    fixture.componentRef.setInput('ppmInfo', null);
    fixture.detectChanges();
    place = fixture.nativeElement;
    return (inputs: Readonly<Record<string, unknown>>, milliseconds = 0) => {
      for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
      fixture.detectChanges();
      vi.advanceTimersByTime(milliseconds);
      return said.mock.calls.map(([{ type }]) => type);
    };
  }

  beforeEach(() => {
    vi.useFakeTimers();
    vi.clearAllMocks();
  });
  afterEach(() => vi.useRealTimers());

  const seen = { widgetTutorialIsShow: true };
  const waiting = { ...seen, eSimNotEndFlow: true };
  it.each<Situation & { name: string; says: VoiceType[] }>([
    { name: 'a tutorial that nobody has seen', says: [WIDGET_TUTORIAL] },
    { name: 'a tutorial that was seen', stored: seen, says: [] },
    { name: 'a tutorial for which the operator has no words', hasNoWords: true, says: [] },
    { name: 'a widget of the former kind', stored: seen, isOldWidget: true, says: [WIDGET_TUTORIAL] },
    { name: 'a new version, in place of the tutorial', store: () => of({}), says: [UPDATE_APP] },
    {
      name: 'a new version that was refused today',
      store: () => of({}),
      isAskedToday: true,
      stored: seen,
      says: [],
    },
    {
      name: 'a rating that is due, and nothing else',
      store: () => of({}),
      isRatingDue: true,
      says: [RATE_APP],
    },
    {
      name: 'a registration that was left on the way, before all news',
      unfinished: DIIA,
      store: () => of({}),
      isRatingDue: true,
      says: [DIIA],
    },
    { name: 'an eSIM that waits', stored: waiting, says: [E_SIM] },
    {
      name: 'an eSIM that was put off in this run',
      stored: { ...waiting, showNuboESimNextTime: true },
      says: [],
    },
    { name: 'an eSIM of the owner while another number is shown', stored: waiting, isOwner: false, says: [] },
  ])('$name: $says', ({ says, ...situation }) => {
    const pass = open(situation);
    pass({ ppmInfo });
    expect(pass({ isDecided: true }, 2000)).toEqual(says);
  });

  it('takes the back key for a tap beside the bubble', () => {
    open({});
    const closed = vi.fn();
    TestBed.inject(RkVoiceService).init(RkVoiceCardComponent, place, {}).subscribe(closed);
    const leave = vi.fn();
    pressBack(leave);
    expect(closed).toHaveBeenCalledExactlyOnceWith({ event: RkVoiceEvent.BACKDROP_DISMISS });
    expect(leave).not.toHaveBeenCalled();
    pressBack(leave);
    expect(leave).toHaveBeenCalledOnce();
  });

  it.each<{ when: string; happen: (pass: ReturnType<typeof open>) => void }>([
    { when: 'the page goes', happen: () => TestBed.resetTestingModule() },
    { when: 'a push opens the panel', happen: (pass) => pass({ isCovered: true }) },
  ])('takes its bubble away unanswered when $when, and the assistant is at rest', ({ happen }) => {
    const pass = open({});
    const closed = vi.fn();
    TestBed.inject(RkVoiceService).init(RkVoiceCardComponent, place, {}).subscribe(closed);
    happen(pass);
    expect(closed).toHaveBeenCalledExactlyOnceWith(undefined);
    expect(pose.mock.lastCall).toEqual([null]);
  });

  it('does not wait for a store that never answers', () => {
    const pass = open({ store: () => NEVER, isAskedToday: true });
    expect(pass({ isDecided: true }, 4000)).toEqual([]);
    expect(pass({}, 2000)).toEqual([WIDGET_TUTORIAL]);
  });

  it.each([
    { openings: 3, isPatriotic: true },
    { openings: 4, isPatriotic: false },
    { openings: 3, greetingEmotionName: 'winking', isPatriotic: false },
  ])(
    'shows his colours at every third opening, unless he greets: $isPatriotic',
    ({ isPatriotic, ...how }) => {
      open(how)({ isEOkCompleted: true });
      expect(pose.mock.calls).toEqual(isPatriotic ? [[{ state: 'patriotic', path: 4 }]] : []);
    },
  );

  it('interrupts nobody, and then says one thing after the other', () => {
    const pass = open({ store: () => throwError(() => new Error('no store')), stored: waiting });
    const drawer = document.body.appendChild(document.createElement('rk-drawer'));
    pass({ ppmInfo, isDecided: true }, 5000);
    pass({ isCovered: true });
    drawer.remove();
    expect(pass({}, 5000)).toEqual([]);
    const closed = vi.fn();
    said.mockImplementationOnce(() =>
      TestBed.inject(RkVoiceService).init(RkVoiceCardComponent, place, {}).subscribe(closed),
    );
    expect(pass({ isCovered: false }, 5000)).toEqual([E_SIM]);
    expect(closed).not.toHaveBeenCalled();
    TestBed.inject(RkVoiceService).dismiss();
    expect(pass({}, 500)).toEqual([E_SIM, UPDATE_APP]);
  });
});
