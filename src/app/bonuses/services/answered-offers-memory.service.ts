import { Service, inject } from '@angular/core';
import { timeSince } from '../../core/common/dates';
import { MINUTE_MS } from '../../core/common/times';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKey } from '../../core/tables/storage-key';

/**
 * Milliseconds for which an answered offer stays hidden, as the operator may still send it. A second yes
 * would cost money again.
 */
const LIFE = 15 * MINUTE_MS;

/** When the offer of each campaign was answered, in milliseconds since 1970. */
type Answers = Readonly<Record<string, number>>;

/** Which offers were answered a while ago, also before a new start. */
@Service()
export class AnsweredOffersMemoryService {
  private readonly storage = inject(StorageService);

  add(campaignId: string, number: string | null): void {
    const recent = Object.entries(this.read(number)).filter(([, at]) => timeSince(at) < LIFE);
    this.storage.set(keyOf(number), { ...Object.fromEntries(recent), [campaignId]: Date.now() });
  }

  has(campaignId: string | undefined, number: string | null): boolean {
    return timeSince(this.read(number)[campaignId ?? ''] ?? 0) < LIFE;
  }

  private read(number: string | null): Answers {
    return this.storage.get<Answers>(keyOf(number)) ?? {};
  }
}

function keyOf(number: string | null): string {
  return `${number}.${StorageKey.ANSWERED_OFFERS}`;
}
