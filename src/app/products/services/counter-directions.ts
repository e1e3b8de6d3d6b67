import { readJson } from '../../core/storage/read-json';
import { AllowanceBucket, CounterZone } from '../../core/tables/counters';

const FAR_ZONES: readonly string[] = [CounterZone.ABROAD, CounterZone.ROAMING];

/** The keys of the texts that list where the counter is valid. Empty for counters of this country. */
export function directionsOf(
  { zone = '', direction = [] }: Pick<AllowanceBucket, 'zone' | 'direction'>,
  setting: unknown,
): string[] {
  if (!FAR_ZONES.some((far) => zone.includes(far))) return [];
  // the operator's setting is JSON: for each direction the key of its text
  const keys = readJson<Readonly<Record<string, unknown>>>(String(setting)) ?? {};
  return direction.flatMap((code) => (typeof keys[code] === 'string' && keys[code] ? [keys[code]] : []));
}
