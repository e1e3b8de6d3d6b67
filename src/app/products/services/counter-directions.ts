import { readJson } from '../../core/storage/read-json';
import { AllowanceBucket, CounterZone } from '../../core/tables/counters';

const FAR_ZONES: readonly string[] = [CounterZone.ABROAD, CounterZone.ROAMING];

/** The keys of the wordings that list where the counter holds; none for what is used at home. */
export function directionsOf(
  { zone = '', direction = [] }: Pick<AllowanceBucket, 'zone' | 'direction'>,
  setting: unknown,
): string[] {
  if (!FAR_ZONES.some((far) => zone.includes(far))) return [];
  // the operator writes them as JSON, by the code of the direction
  const keys = readJson<Readonly<Record<string, unknown>>>(String(setting)) ?? {};
  return direction.flatMap((code) => (typeof keys[code] === 'string' && keys[code] ? [keys[code]] : []));
}
