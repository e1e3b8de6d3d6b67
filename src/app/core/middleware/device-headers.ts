import { Environment } from '../common/environment';
import { StorageService } from '../storage/storage.service';
import { StorageKey } from '../tables/storage-key';

interface DeviceInfo {
  operatingSystem?: string;
  osVersion?: string;
  manufacturer?: string;
  model?: string;
}

/** What every call tells about the app and the phone. */
export function deviceHeaders(storage: StorageService): Record<string, string> {
  const { operatingSystem, osVersion, manufacturer, model } =
    storage.get<DeviceInfo>(StorageKey.DEVICE_INFO) ?? {};
  return {
    'X-APP-VERSION': Environment.version,
    'X-DEVICE-SOURCE': [operatingSystem, osVersion].filter(Boolean).join(' '),
    'X-DEVICE-MANUFACTURE': [manufacturer, model].filter(Boolean).join(' '),
    'X-ZuZududuri-App-Source': 'application',
  };
}
