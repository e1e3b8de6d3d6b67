import { ComponentFixture, TestBed } from '@angular/core/testing';
import { LottieLoader } from './lottie-loader.service';
import { RkLottieComponent } from './rk-lottie.component';

/** Records what the player is told; ends a play on request. */
class AnimationFake {
  readonly firstFrame = 0;
  readonly totalFrames = 90;
  readonly frameRate = 60;
  currentFrame = 0;
  readonly calls: string[] = [];
  private readonly listeners = new Map<string, () => void>();

  constructor(readonly file: unknown) {}

  addEventListener(event: string, listener: () => void): void {
    this.listeners.set(event, listener);
  }
  reach(frame: number): void {
    this.currentFrame = frame;
    this.listeners.get('drawnFrame')?.();
  }
  complete(): void {
    this.listeners.get('complete')?.();
  }
  goToAndPlay(frame: number): void {
    this.calls.push(`on from ${frame}`);
  }
  setLoop(isLooping: boolean): void {
    this.calls.push(isLooping ? 'loop' : 'once');
  }
  playSegments(segment: readonly number[]): void {
    this.calls.push(segment.join('-'));
  }
  goToAndStop(frame: number): void {
    this.calls.push(`still ${frame}`);
  }
  pause(): void {
    this.calls.push('pause');
  }
  play(): void {
    this.calls.push('play');
  }
  destroy(): void {
    this.calls.push('destroyed');
  }
}

describe('RkLottieComponent', () => {
  let fixture: ComponentFixture<RkLottieComponent>;
  let finished: number;
  const opened: AnimationFake[] = [];
  const arrivals = new Map<string, (file: unknown) => void>();
  const failures = new Map<string, (error: Error) => void>();
  const loader = {
    load: (path: string) =>
      new Promise((resolve, reject) => {
        arrivals.set(path, resolve);
        failures.set(path, reject);
      }),
  };
  const player = {
    loadAnimation: ({ animationData }: { animationData: unknown }) => {
      const animation = new AnimationFake(animationData);
      opened.push(animation);
      return animation;
    },
  };

  const set = (inputs: Record<string, unknown>) => {
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    fixture.detectChanges();
  };
  const arrive = async (path: string, markers: readonly object[] = []) => {
    arrivals.get(path)?.({ player, text: JSON.stringify({ path, markers }) });
    await fixture.whenStable();
  };
  const calls = () => opened.flatMap(({ calls: all }) => all.splice(0));

  beforeEach(() => {
    opened.length = 0;
    finished = 0;
    TestBed.configureTestingModule({ providers: [{ provide: LottieLoader, useValue: loader }] });
    fixture = TestBed.createComponent(RkLottieComponent);
    fixture.componentInstance.finished.subscribe(() => finished++);
  });
  afterEach(() => vi.restoreAllMocks());

  it('plays the file that was asked for last, whichever comes first', async () => {
    set({ path: 'slow.json' });
    set({ path: 'quick.json' });
    await arrive('quick.json');
    await arrive('slow.json');
    expect(opened.map(({ file }) => file)).toMatchObject([{ path: 'quick.json' }]);
    expect(calls()).toEqual(['once', '0-90']);
  });

  it('starts anew with each new segment, without opening the file again', async () => {
    set({ path: 'nubo.json', segment: [10, 20], loop: true });
    await arrive('nubo.json');
    set({ segment: [10, 20], loop: false });
    await fixture.whenStable();
    expect(calls()).toEqual(['loop', '10-20', 'once', '10-20']);
    expect(opened).toHaveLength(1);
  });

  it('waits for play(), also when that comes before the file', async () => {
    set({ path: 'cake.json', autoplay: false });
    await arrive('cake.json');
    expect(calls()).toEqual([]);
    fixture.componentInstance.play();
    fixture.detectChanges();
    await fixture.whenStable();
    expect(calls()).toEqual(['once', '0-90']);
    opened[0].complete();
    expect(finished).toBe(1);
  });

  it('counts a file that cannot be loaded as played, so that nobody waits for its end', async () => {
    set({ path: 'gone.json' });
    failures.get('gone.json')?.(new Error('404'));
    await fixture.whenStable();
    await Promise.resolve();
    expect(finished).toBe(1);
  });

  it.each([
    { loop: true, still: 'still 0', ends: 0 },
    { loop: false, still: 'still 89', ends: 1 },
  ])('shows a still picture to who wants less motion (loop: $loop)', async ({ loop, still, ends }) => {
    vi.spyOn(globalThis, 'matchMedia').mockReturnValue({ matches: true } as MediaQueryList);
    set({ path: 'check.json', loop });
    await arrive('check.json');
    expect(calls().at(-1)).toBe(still);
    expect(finished).toBe(ends);
  });

  it('sleeps through the stretches on which nothing moves', async () => {
    vi.useFakeTimers();
    set({ path: 'nubo.json', loop: true });
    await arrive('nubo.json', [{ cm: 'rest', tm: 30, dr: 60 }]);
    calls();
    opened[0].reach(29.5);
    expect(calls()).toEqual([]);
    opened[0].reach(30);
    expect(calls()).toEqual(['pause']);
    vi.advanceTimersByTime(999);
    expect(calls()).toEqual([]);
    vi.advanceTimersByTime(1);
    expect(calls()).toEqual(['on from 90']);
    vi.useRealTimers();
  });

  it('is gone with its element', async () => {
    set({ path: 'a.json' });
    await arrive('a.json');
    calls();
    fixture.destroy();
    expect(calls()).toEqual(['destroyed']);
  });
});
