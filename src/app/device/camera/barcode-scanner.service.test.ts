import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { SharedService } from '../../core/bus/shared.service';
import { PermissionService } from '../permissions/permission.service';
import { BARCODE_SCANNER } from '../plugins/barcode-scanner';
import { BarcodeScannerService } from './barcode-scanner.service';

describe('BarcodeScannerService', () => {
  const stopScan = vi.fn(async () => {});
  const code = { hasContent: true, content: '8938000' };

  function scan(startScan: () => Promise<unknown>, status = 'GRANTED') {
    TestBed.configureTestingModule({
      providers: [
        { provide: BARCODE_SCANNER, useValue: { startScan, stopScan } },
        { provide: PermissionService, useValue: { getCameraAuthorizationStatus: () => of(status) } },
      ],
    });
    const frames: boolean[] = [];
    const answer = vi.fn();
    TestBed.inject(SharedService)
      .getBarcodeScanStatus()
      .subscribe((isShown) => frames.push(isShown));
    const scanner = TestBed.inject(BarcodeScannerService);
    scanner.scan().subscribe(answer);
    return { scanner, frames, answer };
  }

  beforeEach(() => {
    vi.useFakeTimers();
    stopScan.mockClear();
  });

  afterEach(() => vi.useRealTimers());

  it.each([
    { ends: 'with a code', start: () => Promise.resolve(code), answer: code },
    { ends: 'with a failure', start: () => Promise.reject(new Error('dark')), answer: new Error('dark') },
  ])('ends $ends; the frame goes before the camera', async ({ start, answer: expected }) => {
    const { frames, answer } = scan(start);
    await vi.advanceTimersByTimeAsync(0);
    expect(answer).toHaveBeenCalledExactlyOnceWith(expected);
    expect(frames).toEqual([true, false]);
    expect(stopScan).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(150);
    expect(stopScan).toHaveBeenCalledOnce();
    expect(document.body.className).toBe('');
  });

  it('can be given up', async () => {
    const { scanner, frames, answer } = scan(() => new Promise(() => {}));
    scanner.stopScanBarcode();
    expect(frames).toEqual([true, false]);
    expect(answer).toHaveBeenCalledExactlyOnceWith(null);
    await vi.advanceTimersByTimeAsync(150);
  });

  it('does not begin without the camera', () => {
    const { frames, answer } = scan(() => Promise.resolve(code), 'cancel');
    expect(answer).toHaveBeenCalledExactlyOnceWith(null);
    expect(frames).toEqual([]);
  });
});
