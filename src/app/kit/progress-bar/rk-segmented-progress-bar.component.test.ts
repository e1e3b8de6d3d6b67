import { ComponentFixture, TestBed } from '@angular/core/testing';
import { RkSegmentedProgressBarComponent } from './rk-segmented-progress-bar.component';

/** Time passes only when it is told to. */
class AnimationFake {
  playState = 'running';
  finish!: () => void;
  private reject!: (reason: Error) => void;
  readonly finished = new Promise<void>((resolve, reject) => {
    this.finish = () => {
      this.playState = 'finished';
      resolve();
    };
    this.reject = reject;
  });

  constructor(readonly duration: unknown) {}

  play(): void {
    this.playState = 'running';
  }
  pause(): void {
    this.playState = 'paused';
  }
  cancel(): void {
    this.playState = 'idle';
    this.reject(new Error('cancelled'));
  }
}

describe('RkSegmentedProgressBarComponent', () => {
  let fixture: ComponentFixture<RkSegmentedProgressBarComponent>;
  let animations: AnimationFake[];
  const done = vi.fn();
  const bar = () => fixture.componentInstance;
  const full = () =>
    [...fixture.nativeElement.querySelectorAll('.fill')].map((fill) => fill.matches('.full'));

  beforeEach(async () => {
    animations = [];
    done.mockClear();
    Element.prototype.animate = (_frames, options) => {
      const animation = new AnimationFake(typeof options === 'object' && options.duration);
      animations.push(animation);
      return animation as unknown as Animation;
    };
    fixture = TestBed.createComponent(RkSegmentedProgressBarComponent);
    fixture.componentRef.setInput('length', 3);
    bar().triggerSegmentAnimationDone.subscribe(done);
    await fixture.whenStable();
  });
  afterEach(() => Reflect.deleteProperty(Element.prototype, 'animate'));

  it('fills one segment after the other, each in the time that holds when it starts', async () => {
    bar().startSegmentAnimation(1);
    fixture.componentRef.setInput('animationTime', 30_000);
    await fixture.whenStable();
    expect(full()).toEqual([true, true, false]);
    bar().startSegmentAnimation(2);
    bar().startSegmentAnimation(3);
    await fixture.whenStable();
    expect(animations.map(({ duration, playState }) => [duration, playState])).toEqual([
      [7000, 'idle'],
      [30_000, 'running'],
    ]);
    expect(done).not.toHaveBeenCalled();
  });

  it('ends a segment once, also one that rests', async () => {
    bar().startSegmentAnimation(0);
    bar().pauseSegmentAnimation();
    bar().finishSegmentAnimation();
    bar().finishSegmentAnimation();
    bar().playSegmentAnimation();
    await fixture.whenStable();
    expect(done).toHaveBeenCalledOnce();
    expect(animations[0].playState).toBe('finished');
  });

  it('lets no time pass for who sets the pace', async () => {
    fixture.componentRef.setInput('isStill', true);
    await fixture.whenStable();
    bar().startSegmentAnimation(0);
    bar().playSegmentAnimation();
    expect(animations[0].playState).toBe('paused');
    fixture.componentRef.setInput('isStill', false);
    await fixture.whenStable();
    expect(animations[0].playState).toBe('running');
  });

  it('says nothing more when it is gone', async () => {
    bar().startSegmentAnimation(0);
    bar().finishSegmentAnimation();
    fixture.destroy();
    await Promise.resolve();
    expect(done).not.toHaveBeenCalled();
  });
});
