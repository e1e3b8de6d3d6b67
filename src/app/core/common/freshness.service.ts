import { Service, inject } from '@angular/core';
import { StorageService } from '../storage/storage.service';
import { RefreshKey } from '../tables/storage-key';
import { readPrice } from './readers';

const DEFAULT_MINUTES = 2;

/** How many minutes a cached answer stays fresh. */
@Service()
export class FreshnessService {
  private readonly storage = inject(StorageService);

  /** The first of these settings that holds a time, else the general one, else two minutes. */
  minutes(...settings: RefreshKey[]): number {
    const times = [...settings, RefreshKey.REFRESH_GLOBAL].map(
      (key) => readPrice(this.storage.get(key)) ?? 0,
    );
    return times.find((time) => time > 0) ?? DEFAULT_MINUTES;
  }
}
