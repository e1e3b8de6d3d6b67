import { Service, inject } from '@angular/core';
import { WINDOW } from '../../../device/plugins/window';

/** In CSS pixels, measured from the top of the canvas. */
const TOP = 5;
/** How deep the notch reaches while the panel is closed, and while a menu is open. */
const NotchDepth = { DEEP: 60, FLAT: TOP } as const;
const OUTER_RADIUS = 10;
const NOTCH_HALF_WIDTH = 40;
/** The distance between the middle and the straight parts of the top edge. */
const NOTCH_SPACE = 60;
/** While the notch is shallower than `border` and `bottom`, the corners there have the smallest radius. */
const SHALLOW = { border: 15, bottom: 10, radius: 5 } as const;
const SHADOW = { color: 'rgba(0, 0, 0, 0.32)', blur: 10, offset: 4 } as const;
const DURATION = 150;

/** Paints the band of the bottom panel: its notch holds the assistant's button and flattens while a menu is open. */
@Service()
export class NavigationPanelService {
  private readonly window = inject(WINDOW);

  private context: CanvasRenderingContext2D | null = null;
  private width = 0;
  private height = 0;
  private depth: number = NotchDepth.DEEP;
  private frame = 0;

  /** Paints on this canvas from now on; its text colour is the colour of the band. */
  drawPanel(canvas: HTMLCanvasElement, isFlat: boolean): void {
    // a covered page has no size, and keeps its picture
    if (!canvas.clientWidth) return;
    const scale = this.window.devicePixelRatio || 1;
    [this.width, this.height] = [canvas.clientWidth, canvas.clientHeight];
    canvas.width = Math.floor(this.width * scale);
    canvas.height = Math.floor(this.height * scale);
    this.context = canvas.getContext('2d');
    this.context?.scale(scale, scale);
    this.window.cancelAnimationFrame(this.frame);
    this.depth = toDepth(isFlat);
    this.redraw();
  }

  /** Flattens or deepens the notch from where it is. */
  animatePanel(isFlat: boolean): void {
    this.window.cancelAnimationFrame(this.frame);
    const [from, to] = [this.depth, toDepth(isFlat)];
    if (from === to) return;
    let start: number | undefined;
    const step = (time: number) => {
      start ??= time;
      const progress = Math.min((time - start) / DURATION, 1);
      this.depth = from + (to - from) * progress;
      this.redraw();
      if (progress < 1) this.frame = this.window.requestAnimationFrame(step);
    };
    this.frame = this.window.requestAnimationFrame(step);
  }

  redraw(): void {
    if (!this.context) return;
    this.context.clearRect(0, 0, this.width, this.height);
    this.context.fillStyle = getComputedStyle(this.context.canvas).color;
    this.context.shadowColor = SHADOW.color;
    this.context.shadowBlur = SHADOW.blur;
    this.context.shadowOffsetY = SHADOW.offset;
    this.context.beginPath();
    traceBand(this.context, this.width, this.height, this.depth);
    this.context.fill();
  }
}

function toDepth(isFlat: boolean): number {
  return isFlat ? NotchDepth.FLAT : NotchDepth.DEEP;
}

function traceBand(path: CanvasPath, width: number, height: number, depth: number): void {
  const middle = width / 2;
  const [left, right] = [middle - NOTCH_HALF_WIDTH, middle + NOTCH_HALF_WIDTH];
  const border = depth > SHALLOW.border ? depth / 3 : SHALLOW.radius;
  const bottom = depth > SHALLOW.bottom ? (depth * 2) / 3 : SHALLOW.radius;
  path.moveTo(0, TOP + OUTER_RADIUS);
  path.arcTo(0, TOP, OUTER_RADIUS, TOP, OUTER_RADIUS);
  path.lineTo(middle - NOTCH_SPACE, TOP);
  path.arcTo(left, TOP, left, border, border);
  path.arcTo(left, depth, middle, depth, bottom);
  path.arcTo(right, depth, right, border, bottom);
  path.arcTo(right, TOP, right + border, TOP, border);
  path.lineTo(width - OUTER_RADIUS, TOP);
  path.arcTo(width, TOP, width, TOP + OUTER_RADIUS, OUTER_RADIUS);
  path.lineTo(width, height);
  path.lineTo(0, height);
}
