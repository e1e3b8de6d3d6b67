import { DestroyRef, Service, inject } from '@angular/core';
import { BehaviorSubject, Observable } from 'rxjs';
import SignaturePad from 'signature_pad';

export interface SignatureResult {
  /** The drawing as a PNG in a data address; empty while it is no signature. */
  readonly src: string;
  readonly isError: boolean;
}

const PEN_WIDTH = 1;

/** Draws on one canvas and judges whether the drawing is long enough for a signature. Each pad has its own. */
@Service({ autoProvided: false })
export class SignatureService {
  /** Length in pixels that the path of the pointer must reach. */
  validSignatureDistance = 100;

  private readonly results = new BehaviorSubject<SignatureResult>({ src: '', isError: false });
  private readonly mousePositions: (readonly [x: number, y: number])[] = [];
  private pad?: SignaturePad;
  private signatureDistance = 0;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.pad?.off());
  }

  get isEmpty(): boolean {
    return this.pad?.isEmpty() ?? true;
  }

  getSource(): Observable<SignatureResult> {
    return this.results;
  }

  createSignaturePad(canvas: HTMLCanvasElement): void {
    const ratio = Math.max(window.devicePixelRatio, 1);
    canvas.width = canvas.offsetWidth * ratio;
    canvas.height = canvas.offsetHeight * ratio;
    canvas.getContext('2d')?.scale(ratio, ratio);
    this.pad = new SignaturePad(canvas, { minWidth: PEN_WIDTH, maxWidth: PEN_WIDTH });
    this.pad.addEventListener('endStroke', () => this.judge());
  }

  addPosition(x: number, y: number): void {
    this.mousePositions.push([x, y]);
  }

  clear(): void {
    this.pad?.clear();
    this.mousePositions.length = 0;
    this.signatureDistance = 0;
  }

  private judge(): void {
    this.signatureDistance += this.getPathLength();
    const isValid = this.signatureDistance >= this.validSignatureDistance;
    this.results.next({ src: isValid ? (this.pad?.toDataURL() ?? '') : '', isError: !isValid });
  }

  /** The way through all positions since the last clearing, and back to the first. */
  private getPathLength(): number {
    const positions = this.mousePositions;
    return positions.reduce((length, [x, y], index) => {
      const [nextX, nextY] = positions[(index + 1) % positions.length];
      return length + Math.hypot(nextX - x, nextY - y);
    }, 0);
  }
}
