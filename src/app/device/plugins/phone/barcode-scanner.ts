/*
 * Turns the scanner's events into one promise for the first barcode. startScan() settles with a
 * barcode or an error but leaves the camera and the listeners on, so stopScan() has to follow in
 * either case.
 */
import { BarcodeScanner } from '@capacitor-mlkit/barcode-scanning';
import type { BarcodeResult } from '../barcode-scanner';

export async function startScan(): Promise<BarcodeResult> {
  return new Promise((resolve, reject) => {
    // Both listeners must be in place before the scan starts, or an early barcode or error could
    // be missed.
    const listening = [
      BarcodeScanner.addListener('barcodesScanned', ({ barcodes: [barcode] }) => {
        // A report without barcodes is passed over and the scan goes on. Later barcodes change
        // nothing, as a promise settles once.
        if (barcode) resolve({ hasContent: true, content: barcode.displayValue, format: barcode.format });
      }),
      BarcodeScanner.addListener('scanError', ({ message }) => reject(new Error(message))),
    ];
    // Also covers a listener that can't be added and a scan that can't start.
    Promise.all(listening)
      .then(() => BarcodeScanner.startScan())
      .catch(reject);
  });
}

export async function stopScan(): Promise<void> {
  await BarcodeScanner.removeAllListeners();
  await BarcodeScanner.stopScan();
}
