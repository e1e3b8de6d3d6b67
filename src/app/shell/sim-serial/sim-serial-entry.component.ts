import { Component, DestroyRef, inject, input, model, output, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { BarcodeScannerService } from '../../device/camera/barcode-scanner.service';
import { IconRegistry } from '../../kit/icons/icon-registry';
import { CameraIcon } from '../../kit/icons/kit-icons';
import { RkImageComponent } from '../../kit/image/rk-image.component';
import { RkOutlinedInputComponent } from '../../kit/outlined-input/rk-outlined-input.component';
import { SERIAL_DIGITS, SERIAL_PREFIX, serialDigits } from './sim-serial';

/** Takes the serial number of a SIM card, typed, pasted or read by the camera. What is inside stands under the field. */
@Component({
  selector: 'app-sim-serial-entry',
  imports: [RkImageComponent, RkOutlinedInputComponent, TranslatePipe],
  template: `
    <rk-image [name]="icon()" />
    <div class="description" [innerHTML]="description()"></div>
    <rk-outlined-input
      type="tel"
      autocomplete="off"
      suffix="camera"
      mask="0000 0000 0000"
      [prefix]="prefix"
      [label]="'products.add-ons.sim-change.label' | translate"
      [value]="value()"
      [error]="scanError() || errorText() | translate"
      (valueChange)="edit($event)"
      (triggerClear)="edit('')"
      (triggerSuffix)="scan()"
      (paste)="paste($event)"
    />
    <ng-content />
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--space-24);
      align-items: center;
      width: 100%;
    }

    rk-outlined-input {
      width: 100%;
    }

    .description {
      color: var(--color-text-muted);
      text-align: center;
      overflow-wrap: anywhere;
    }

    // a small phone has no room for the large picture above its keyboard
    @container (max-height: 440px) {
      rk-image {
        display: none;
      }
    }
  `,
})
export class SimSerialEntryComponent {
  /** The twelve digits after the prefix, or as many of them as were typed. */
  readonly value = model('');
  readonly icon = input('');
  /** Markup. */
  readonly description = input('');
  /** Translation key, or the text itself. */
  readonly errorText = input('');

  readonly scanStarted = output();
  readonly scanned = output();

  private readonly scanner = inject(BarcodeScannerService);
  private readonly wording = inject(WordingService);
  private readonly field = viewChild.required(RkOutlinedInputComponent);

  protected readonly prefix = `${SERIAL_PREFIX} |`;
  protected readonly scanError = signal('');

  constructor() {
    inject(IconRegistry).registerIcon([CameraIcon]);
    // the back key leaves this screen during a scan, and the camera would stay on
    inject(DestroyRef).onDestroy(() => this.scanner.stopScanBarcode());
  }

  protected edit(digits: string): void {
    this.scanError.set('');
    this.value.set(digits);
  }

  /** Of a longer number that is pasted, the field takes the last digits: it shows the prefix already. */
  protected paste({ clipboardData }: ClipboardEvent): void {
    const digits = serialDigits(clipboardData?.getData('text/plain') ?? '');
    this.field().write(digits);
    this.edit(digits);
  }

  protected scan(): void {
    this.scanStarted.emit();
    this.edit('');
    this.scanner.scan().subscribe((result) => {
      // the scan was stopped, or the camera is not allowed
      if (!result || ('hasContent' in result && !result.hasContent)) return;
      const digits = 'content' in result ? serialDigits(result.content) : '';
      if (digits.length < SERIAL_DIGITS) {
        this.scanError.set(this.wording.getWording(LinkKey.SIM_CHANGE_SCANNER_ERROR).link);
        return;
      }
      this.edit(digits);
      this.scanned.emit();
    });
  }
}
