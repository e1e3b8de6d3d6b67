import { DOCUMENT, Service, inject } from '@angular/core';
import { Observable, Subject, catchError, defer, of, race, switchMap, take, tap } from 'rxjs';
import { SharedService } from '../../core/bus/shared.service';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { PermissionService } from '../permissions/permission.service';
import { BARCODE_SCANNER, BarcodeResult } from '../plugins/barcode-scanner';
import { PermissionStatus } from '../tables/permission';

/** The frame goes first, the picture of the camera after it. */
const CAMERA_DELAY = 150;

/** On the body: the page and its drawers let the camera's picture through. */
const SCANNING = 'is-scanning';

/** Reads the barcode of a SIM card. */
@Service()
export class BarcodeScannerService {
  private readonly scanner = inject(BARCODE_SCANNER);
  private readonly permissions = inject(PermissionService);
  private readonly shared = inject(SharedService);
  private readonly document = inject(DOCUMENT);
  private readonly drawers = inject(DrawerService);
  private readonly stopped$ = new Subject<null>();

  /** What was read, the error when that failed, or null: when it was stopped or may not begin. Never fails itself. */
  scan(): Observable<BarcodeResult | Error | null> {
    return this.permissions.getCameraAuthorizationStatus().pipe(
      take(1),
      switchMap((status) =>
        status === PermissionStatus.GRANTED || status === PermissionStatus.AUTHORIZED
          ? this.read()
          : of(null),
      ),
      catchError((error: unknown) => of(toError(error))),
    );
  }

  /** Gives up the scan under way. */
  stopScanBarcode(): void {
    this.stopped$.next(null);
  }

  private read(): Observable<BarcodeResult | Error | null> {
    return defer(() => {
      this.document.body.classList.add(SCANNING);
      this.drawers.setAside(true);
      this.shared.setBarcodeScanStatus(true);
      const result = defer(() => this.scanner.startScan()).pipe(
        catchError((error: unknown) => of(toError(error))),
      );
      return race(this.stopped$, result).pipe(
        take(1),
        tap(() => this.end()),
      );
    });
  }

  private end(): void {
    this.shared.setBarcodeScanStatus(false);
    setTimeout(() => {
      this.scanner.stopScan().catch((error: unknown) => console.warn('The camera did not stop', error));
      this.document.body.classList.remove(SCANNING);
      this.drawers.setAside(false);
    }, CAMERA_DELAY);
  }
}

function toError(error: unknown): Error {
  return error instanceof Error ? error : new Error(String(error));
}
