import { DOCUMENT, Service, inject } from '@angular/core';
import { Observable, Subject, catchError, defer, of, race, switchMap, take, tap } from 'rxjs';
import { SharedService } from '../../core/bus/shared.service';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { PermissionService } from '../permissions/permission.service';
import { BARCODE_SCANNER, BarcodeResult } from '../plugins/barcode-scanner';
import { PermissionStatus } from '../tables/permission';

/** The frame around the camera's picture shows first, for so many milliseconds. */
const CAMERA_DELAY = 150;

/** This class on the body makes the page and its drawers transparent: the camera's picture is behind them. */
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

  /** Answers what was read, or the error; null if the scan was stopped or not allowed. Never fails. */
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
