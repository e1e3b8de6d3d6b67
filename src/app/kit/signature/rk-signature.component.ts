import {
  Component,
  DestroyRef,
  ElementRef,
  afterNextRender,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, fromEvent, timer } from 'rxjs';
import { RkIconButtonComponent } from '../button/rk-icon-button.component';
import { IconRegistry } from '../icons/icon-registry';
import { DeleteIcon } from '../icons/kit-icons';
import { SignatureResult, SignatureService } from './signature.service';

/** Milliseconds after which the page has arrived, and the canvas has its final size. */
const START_DELAY = 500;
const SAMPLING_PERIOD = 300;

/** An area to sign in with a finger. After each stroke it reports the drawing, or that it is too short. */
@Component({
  selector: 'rk-signature',
  imports: [RkIconButtonComponent, TranslatePipe],
  templateUrl: './rk-signature.component.html',
  styleUrl: './rk-signature.component.scss',
  providers: [SignatureService],
})
export class RkSignatureComponent {
  /** Length in pixels that a signature must reach. */
  readonly validSignatureDistance = input(30);
  readonly signaturePlaceholder = input<string>();
  /** The signature as a PNG in a data address; an empty text after clearing. */
  readonly source = output<string>();
  readonly isError = output<boolean>();

  protected readonly isEmpty = signal(true);

  private readonly signature = inject(SignatureService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');

  constructor() {
    inject(IconRegistry).registerIcon([DeleteIcon]);
    afterNextRender(() => {
      timer(START_DELAY)
        .pipe(takeUntilDestroyed(this.destroyRef))
        .subscribe(() => this.start());
    });
  }

  protected handlePadState(): void {
    this.isEmpty.set(this.signature.isEmpty);
  }

  protected handleClear(): void {
    this.signature.clear();
    this.handlePadState();
    this.source.emit('');
  }

  private start(): void {
    const canvas = this.canvas().nativeElement;
    this.signature.validSignatureDistance = this.validSignatureDistance();
    this.signature.createSignaturePad(canvas);
    this.signature
      .getSource()
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((result) => this.report(result));
    let sampledAt = -Infinity;
    fromEvent<PointerEvent>(canvas, 'pointermove')
      .pipe(
        filter(({ buttons, timeStamp }) => buttons > 0 && timeStamp - sampledAt >= SAMPLING_PERIOD),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe(({ clientX, clientY, timeStamp }) => {
        sampledAt = timeStamp;
        this.signature.addPosition(clientX, clientY);
      });
  }

  private report({ src, isError }: SignatureResult): void {
    if (src) this.source.emit(src);
    if (isError) this.isError.emit(true);
    this.handlePadState();
  }
}
