import { BarcodeFormat, BrowserMultiFormatReader } from '@zxing/browser';
import type { BarcodeResult } from '../barcode-scanner';

/** Reads the code from a picture: a chosen file, or the camera where the browser offers it. */
export async function startScan(): Promise<BarcodeResult> {
  const picture = await choosePicture();
  if (!picture) return { hasContent: false, content: '' };
  const address = URL.createObjectURL(picture);
  try {
    const code = await new BrowserMultiFormatReader().decodeFromImageUrl(address);
    return { hasContent: true, content: code.getText(), format: BarcodeFormat[code.getBarcodeFormat()] };
  } finally {
    URL.revokeObjectURL(address);
  }
}

export async function stopScan(): Promise<void> {}

function choosePicture(): Promise<File | undefined> {
  const input = document.createElement('input');
  input.type = 'file';
  input.accept = 'image/*';
  input.setAttribute('capture', 'environment');
  return new Promise((resolve) => {
    input.addEventListener('change', () => resolve(input.files?.[0]));
    input.addEventListener('cancel', () => resolve(undefined));
    input.click();
  });
}
