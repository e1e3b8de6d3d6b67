import { StorageService } from '../../../core/storage/storage.service';
import { StorageKey } from '../../../core/tables/storage-key';

/** Names the phone on which a sale was begun; empty until the phone has told it. */
export function deviceId(storage: StorageService): string {
  return storage.get<{ identifier?: string }>(StorageKey.DEVICE_ID)?.identifier ?? '';
}
