/*
 * Checks the drawing service with a stub context that records the notch's depth on each painted
 * frame, while fake timers drive the animation.
 */
import { TestBed } from '@angular/core/testing';
import { NavigationPanelService } from './navigation-panel.service';

describe('NavigationPanelService', () => {
  /** The deepest point of the notch on each painted frame. */
  function watchNotch() {
    const depths: number[] = [];
    const canvas = document.createElement('canvas');
    Object.defineProperties(canvas, { clientWidth: { value: 360 }, clientHeight: { value: 700 } });
    const ignore = () => {};
    const context = {
      canvas,
      scale: ignore,
      clearRect: ignore,
      beginPath: () => depths.push(0),
      moveTo: ignore,
      lineTo: ignore,
      fill: ignore,
      // With a canvas 360 wide the middle is 180, and only the arc along the bottom of the notch
      // heads for that x, so its y is the depth.
      arcTo: (x: number, y: number, toX: number) => {
        if (toX === 180) depths[depths.length - 1] = y;
      },
    };
    vi.spyOn(canvas, 'getContext').mockReturnValue(context as never);
    return { canvas, depths };
  }

  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  it('flattens the notch for a menu, and turns round when the menu closes at once', () => {
    const drawing = TestBed.inject(NavigationPanelService);
    const { canvas, depths } = watchNotch();
    drawing.drawPanel(canvas, false);
    drawing.animatePanel(true);
    vi.advanceTimersByTime(80);
    drawing.animatePanel(false);
    vi.advanceTimersByTime(200);
    expect(depths[0]).toBe(60);
    // At most 80 of the 150 ms have passed at the turn, so the depth is still about 30 or more; a
    // run to the end would have reached 5.
    expect(Math.min(...depths)).toBeGreaterThan(20);
    expect(depths.at(-1)).toBe(60);
    drawing.animatePanel(true);
    vi.advanceTimersByTime(200);
    expect(depths.at(-1)).toBe(5);
  });

  it('paints as many pixels as the screen has', () => {
    vi.stubGlobal('devicePixelRatio', 2.625);
    const { canvas } = watchNotch();
    TestBed.inject(NavigationPanelService).drawPanel(canvas, false);
    // 360 × 2.625 is 945, and 700 × 2.625 is 1837.5, which is rounded down.
    expect([canvas.width, canvas.height]).toEqual([945, 1837]);
    vi.unstubAllGlobals();
  });
});
