import { Service, inject } from '@angular/core';
import { SessionService } from '../../core/session/session.service';
import { StorageService } from '../../core/storage/storage.service';
import { CounterZoneGroup } from '../../core/tables/counters';
import { StorageKey } from '../../core/tables/storage-key';
import { WidgetsService } from '../../device/widgets/widgets.service';

/** In which order a subscriber wants to see the zones of the active number. */
@Service()
export class CountersOrderService {
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);
  private readonly widgets = inject(WidgetsService);

  save(zones: readonly string[]): void {
    this.storage.set(this.key, zones);
  }

  /**
   * A sorted copy; zones that the chosen order lacks come first. The phone's widgets show the first zone of
   * the order.
   */
  sort(groups: readonly CounterZoneGroup[]): CounterZoneGroup[] {
    const order = this.storage.get<string[]>(this.key);
    if (!order?.length) return [...groups];
    this.widgets.setCurrentRegion(order[0]);
    return [...groups].sort((one, other) => order.indexOf(one.zone) - order.indexOf(other.zone));
  }

  private get key(): string {
    return `${this.session.getSession()}.${StorageKey.COUNTERS_ORDER}`;
  }
}
