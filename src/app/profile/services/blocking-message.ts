import { amountToLift } from '../../blocks/services/barring-issue';
import { Blockers } from '../../blocks/tables/blockers';
import { writeAmount } from '../../core/common/numbers';
import { fillHtml } from '../../core/common/placeholders';

/** Why a number is blocked, as markup. Empty while an amount in the text is not known. */
export function blockingMessage(blockers: Blockers | null, balance: number | null): string {
  const own = blockers?.barrings?.find(({ canUnblock }) => canUnblock);
  const barring = own ?? (blockers?.graceBarring ? blockers.graceBarrings?.[0] : undefined);
  const description = barring?.description ?? '';
  if (balance !== null) return fillHtml(description, { cost: writeAmount(amountToLift(balance)) });
  return description.includes('{{cost}}') ? '' : description;
}
