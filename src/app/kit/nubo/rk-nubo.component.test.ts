import { Component, input, output } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { LottieSegment, RkLottieComponent } from '../lottie/rk-lottie.component';
import { NuboAnimationState } from './nubo-animation-state';
import { NuboSkinName } from './nubo-skin';
import { NuboAnimationOptions, RkNuboComponent } from './rk-nubo.component';

@Component({ selector: 'rk-lottie', template: '' })
class PlayerStub {
  readonly path = input<string>();
  readonly segment = input<LottieSegment>();
  readonly loop = input(false);
  readonly shown = output();
  readonly finished = output();
}

describe('RkNuboComponent', () => {
  let fixture: ComponentFixture<RkNuboComponent>;
  const player = () =>
    fixture.debugElement.query((element) => element.name === 'rk-lottie').componentInstance as PlayerStub;
  const plays = () => {
    const { path, segment, loop } = player();
    return [
      path()?.match(/nubo(\d)\.json/)?.[1],
      segment()?.join('-') ?? 'whole',
      loop() ? 'loop' : 'once',
    ].join(' ');
  };
  const ask = (animationOptions: NuboAnimationOptions | null) => {
    fixture.componentRef.setInput('animationOptions', animationOptions);
    fixture.detectChanges();
  };
  const pass = (milliseconds: number) => {
    vi.advanceTimersByTime(milliseconds);
    fixture.detectChanges();
  };
  const finish = () => {
    player().finished.emit();
    fixture.detectChanges();
  };
  const create = (skinName?: NuboSkinName | 'unknown') => {
    fixture = TestBed.createComponent(RkNuboComponent);
    fixture.componentRef.setInput('skinName', skinName);
    fixture.detectChanges();
  };

  beforeEach(() => {
    vi.useFakeTimers();
    TestBed.overrideComponent(RkNuboComponent, {
      remove: { imports: [RkLottieComponent] },
      add: { imports: [PlayerStub] },
    });
  });
  afterEach(() => vi.useRealTimers());

  const idle = '350-1400 loop';

  it.each([
    {
      skin: undefined,
      options: { state: NuboAnimationState.PATRIOTIC, path: 4 },
      shows: '4 whole once',
      then: `1 ${idle}`,
    },
    {
      skin: 'unknown',
      options: { state: NuboAnimationState.WINK },
      shows: '1 2190-2260 once',
      then: `1 ${idle}`,
    },
    {
      skin: NuboSkinName.SCHOOL,
      options: { state: NuboAnimationState.PATRIOTIC, path: 4 },
      shows: '7 whole once',
      then: `7 ${idle}`,
    },
    {
      skin: undefined,
      options: { state: NuboAnimationState.YES, isPaused: true },
      shows: '1 2260-2430 once',
      then: '1 2260-2430 once',
    },
    {
      skin: NuboSkinName.KOZAK,
      options: { state: NuboAnimationState.BIRTHDAY },
      shows: '5 2550-2710 once',
      then: `5 ${idle}`,
    },
  ] as const)('in skin $skin shows $shows, then $then', ({ skin, options, shows, then }) => {
    create(skin);
    ask(options);
    expect(plays()).toBe(shows);
    finish();
    expect(plays()).toBe(then);
  });

  it('keeps idling until the delay of a request is over, whatever is asked meanwhile', () => {
    create();
    ask({ state: NuboAnimationState.ANGRY, startDelay: 3000 });
    ask({ state: NuboAnimationState.DEFAULT });
    pass(2999);
    expect(plays()).toBe(`1 ${idle}`);
    pass(1);
    expect(plays()).toBe('1 2940-3180 once');
  });

  it('plays what came with its first inputs, and ignores an empty request', () => {
    fixture = TestBed.createComponent(RkNuboComponent);
    ask({ state: NuboAnimationState.LOVE, loop: true, startDelay: 1 });
    pass(1);
    ask(null);
    expect(plays()).toBe('1 4590-4825 loop');
  });

  it('shows a still picture of the base skin until the animation is drawn', () => {
    const still = () => fixture.nativeElement.querySelector('img') !== null;
    create(NuboSkinName.KOZAK);
    expect(still()).toBe(false);
    create();
    expect(still()).toBe(true);
    player().shown.emit();
    fixture.detectChanges();
    expect(still()).toBe(false);
  });
});
