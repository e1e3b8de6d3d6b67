import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BarcodeScannerService } from '../device/camera/barcode-scanner.service';
import { RkButtonComponent } from '../kit/button/rk-button.component';
import { RkIconButtonComponent } from '../kit/button/rk-icon-button.component';
import { IconRegistry } from '../kit/icons/icon-registry';
import { CloseIcon } from '../kit/icons/kit-icons';
import { SimHolderComponent } from '../shell/sim-serial/sim-holder.component';

/** The frame around the camera's picture while the barcode of a SIM card is read. */
@Component({
  selector: 'app-barcode-scanner',
  imports: [RkButtonComponent, RkIconButtonComponent, SimHolderComponent, TranslatePipe],
  templateUrl: './barcode-overlay.component.html',
  styleUrl: './barcode-overlay.component.scss',
})
export class BarcodeOverlayComponent {
  private readonly scanner = inject(BarcodeScannerService);

  protected readonly closeIcon = CloseIcon.name;

  constructor() {
    inject(IconRegistry).registerIcon([CloseIcon]);
  }

  protected stop(): void {
    this.scanner.stopScanBarcode();
  }
}
