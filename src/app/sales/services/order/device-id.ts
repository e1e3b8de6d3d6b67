import { StorageService } from '../../../core/storage/storage.service';
import { StorageKey } from '../../../core/tables/storage-key';

/** The id of the phone on which a sale is begun; empty until the phone has answered. */
export function deviceId(storage: StorageService): string {
  return storage.get<{ identifier?: string }>(StorageKey.DEVICE_ID)?.identifier ?? '';
}
