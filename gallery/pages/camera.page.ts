/*
 * Shows the sheet for choosing a photo and the frame for scanning a barcode, without a camera.
 * Each opens by its button, or at once when the address holds sheet or scan, so that a picture can
 * be taken without a tap.
 */
import { Component, inject, signal } from '@angular/core';
import { BarcodeScannerService } from '../../src/app/device/camera/barcode-scanner.service';
import { DrawerService } from '../../src/app/kit/drawer/drawer.service';
import { GalleryIcon } from '../../src/app/kit/icons/app-icons';
import { IconRegistry } from '../../src/app/kit/icons/icon-registry';
import { CameraIcon, DeleteIcon } from '../../src/app/kit/icons/kit-icons';
import { ActionSheetComponent } from '../../src/app/shell/action-sheet/action-sheet.component';
import { BarcodeOverlayComponent } from '../../src/app/start/barcode-overlay.component';

/**
 * An empty object takes the place of the scanner, so the frame can be drawn but nothing may be
 * called on the service.
 */
@Component({
  selector: 'gallery-camera',
  imports: [BarcodeOverlayComponent],
  template: `
    <button type="button" (click)="offer()">photo sheet</button>
    <button type="button" (click)="isScanning.set(true)">barcode frame</button>
    @if (isScanning()) {
      <app-barcode-scanner />
    }
  `,
  providers: [{ provide: BarcodeScannerService, useFactory: () => ({}) }],
})
export class CameraPage {
  private readonly drawers = inject(DrawerService);

  protected readonly isScanning = signal(location.search.includes('scan'));

  constructor() {
    // The icons come first, since the sheet may open in the next line and names all three.
    inject(IconRegistry).registerIcon([CameraIcon, DeleteIcon, GalleryIcon]);
    if (location.search.includes('sheet')) this.offer();
  }

  protected offer(): void {
    const buttons = [
      { icon: 'camera', name: 'buttons.take-photo', type: 'CAMERA' },
      { icon: 'gallery', name: 'buttons.gallery-photo', type: 'PHOTOS' },
      { icon: 'delete', name: 'buttons.delete', type: 'delete' },
    ];
    // The buttons go to the sheet by the name of its input, so the key in bindings has to match
    // it.
    this.drawers.init(ActionSheetComponent, {
      title: 'Змінити фото',
      isDismissible: true,
      bindings: { buttons },
    });
  }
}
