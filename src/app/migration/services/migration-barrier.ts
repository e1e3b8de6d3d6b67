import { kyivClock } from '../../core/common/kyiv-time';
import { LinkKey } from '../../core/tables/link-key';
import { OrderCharacteristic, OrderValues } from '../../core/tables/product-order';

/** Why the person cannot have a contract; null if he can. If the age is not known, it is no reason. */
export function migrationBarrier(
  order: OrderValues,
  allowedAge?: number,
  now = kyivClock(new Date()),
): LinkKey | null {
  if (order[OrderCharacteristic.FINANCIAL_BARRING] === 'true') return LinkKey.PRP_TO_POP_FINANCIAL_BARRING;
  if (allowedAge === undefined) return null;
  const birthday = order[OrderCharacteristic.CARD_ID_BIRTHDAY];
  if (!birthday) return LinkKey.PERSON_CONFIRMATION_PASSPORT_DATA_EMPTY_ERROR;
  return ageOn(now, birthday) < allowedAge ? LinkKey.PRP_TO_POP_MIGRATION_ALLOWED_AGE_ERROR : null;
}

/** `birthday` is written as "24.08.1991". */
function ageOn(now: Date, birthday: string): number {
  const [day, month, year] = birthday.split('.').map(Number);
  const isBefore = now.getMonth() + 1 < month || (now.getMonth() + 1 === month && now.getDate() < day);
  return now.getFullYear() - year - Number(isBefore);
}
