import { InjectionToken, inject } from '@angular/core';
import { BRIDGE } from './bridge';

export interface BarcodeResult {
  readonly hasContent: boolean;
  readonly content: string;
  readonly format?: string;
}

/** Reads one code. Meanwhile the phone shows the picture of its camera behind the page. */
export interface BarcodeScanner {
  startScan(): Promise<BarcodeResult>;
  stopScan(): Promise<void>;
}

export const BARCODE_SCANNER = new InjectionToken('BARCODE_SCANNER', {
  factory: (): BarcodeScanner => {
    const load = inject(BRIDGE).isPhone
      ? () => import('./phone/barcode-scanner')
      : () => import('./browser/barcode-scanner');
    return {
      startScan: async () => (await load()).startScan(),
      stopScan: async () => (await load()).stopScan(),
    };
  },
});
