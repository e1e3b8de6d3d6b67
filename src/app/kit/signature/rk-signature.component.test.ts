/*
 * Draws strokes on the signature field with pointer events and checks what it reports. Both
 * outputs, the image and the error flag, go into one list, so the tests see their values and their
 * order together. The canvas is replaced by stubs and time by fake timers. Each test begins with a
 * freshly opened component, and one of them opens it a second time.
 */
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { RkSignatureComponent } from './rk-signature.component';

type Point = readonly [x: number, y: number];

describe('RkSignatureComponent', () => {
  let fixture: ComponentFixture<RkSignatureComponent>;
  let reports: unknown[];

  const element = (): HTMLElement => fixture.nativeElement;
  const point = (type: string, [clientX, clientY]: Point) => {
    // A bit mask of the buttons held down: 1 is the main button, and at pointerup none is held any
    // more.
    const buttons = type === 'pointerup' ? 0 : 1;
    const event = new PointerEvent(type, { clientX, clientY, buttons, pointerId: 1, bubbles: true });
    element().querySelector('canvas')!.dispatchEvent(event);
  };
  /** A slow stroke: every point is far enough in time to be taken as a sample. */
  const draw = (start: Point, ...way: Point[]) => {
    point('pointerdown', start);
    for (const place of way) {
      // Must run before the move is sent, as the time between two points decides whether the
      // second is sampled.
      vi.advanceTimersByTime(301);
      point('pointermove', place);
    }
    // The pointer is lifted where the stroke ended; without further points that is the start,
    // which makes a dot.
    point('pointerup', way.at(-1) ?? start);
    fixture.detectChanges();
  };
  const open = () => {
    fixture = TestBed.createComponent(RkSignatureComponent);
    fixture.componentRef.setInput('signaturePlaceholder', 'Sign here');
    reports = [];
    // Subscribed before the first render, so a report made while opening would also land in the
    // list.
    fixture.componentInstance.source.subscribe((source) => reports.push(source));
    fixture.componentInstance.isError.subscribe((isError) => reports.push(isError));
    fixture.detectChanges();
    vi.advanceTimersByTime(500);
  };

  beforeEach(() => {
    vi.useFakeTimers();
    // Reading any property gives a function that does nothing, and every write is accepted, so
    // drawing calls pass without a real canvas.
    const paper = new Proxy({}, { get: () => () => undefined, set: () => true });
    vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(paper as CanvasRenderingContext2D);
    // A fixed image makes an accepted signature comparable as a plain string.
    vi.spyOn(HTMLCanvasElement.prototype, 'toDataURL').mockReturnValue('data:image/png;base64,AA');
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    open();
  });
  afterEach(() => {
    vi.restoreAllMocks();
    vi.useRealTimers();
  });

  // The distance from the start counts twice: from x 10 to 24 is 14 px, so 28 there and back,
  // which is an error; to 30 it is 20 px, so 40, which is accepted. A single sample 40 px away is
  // still an error, so length alone is not enough.
  it.each<[string, Point[], unknown]>([
    ['a dot', [], true],
    ['one sample', [[50, 10]], true],
    [
      'a way of 28 px there and back',
      [
        [10, 10],
        [24, 10],
      ],
      true,
    ],
    [
      'a way of 40 px there and back',
      [
        [10, 10],
        [30, 10],
      ],
      'data:image/png;base64,AA',
    ],
  ])('judges %s', (_name, way, report) => {
    draw([10, 10], ...way);
    expect(reports).toEqual([report]);
  });

  it('shows its hint while it is empty, and takes the signature back when cleared', () => {
    expect(element().textContent).toContain('Sign here');
    draw([10, 10], [10, 10], [90, 10]);
    expect(element().textContent).not.toContain('Sign here');
    element().querySelector<HTMLElement>('rk-icon-button button')!.click();
    fixture.detectChanges();
    expect(element().textContent).toContain('Sign here');
    // Just 2 px long, so the error shows that the long stroke before the clearing no longer
    // counts.
    draw([10, 10], [12, 10]);
    // In order: the accepted image, the empty source sent by the clearing, and the error of the
    // short stroke.
    expect(reports).toEqual(['data:image/png;base64,AA', '', true]);
  });

  it('reports nothing of an earlier signature when it opens again', () => {
    draw([10, 10], [10, 10], [90, 10]);
    // The first component is destroyed with a valid signature in it. Anything kept outside the
    // instance would show up in the new list or make the dot below pass.
    fixture.destroy();
    open();
    expect(reports).toEqual([]);
    draw([10, 10]);
    expect(reports).toEqual([true]);
  });
});
