import { ConfirmationCost } from '../tables/confirmation-step';

/** A line below a card, such as its number, unless the operator's texts on it have the same. */
export function unlessSaid(texts: readonly string[], line: ConfirmationCost): readonly ConfirmationCost[] {
  const isSaid = texts.join(' ').replaceAll('\u00a0', ' ').includes(line.amount);
  return isSaid ? [] : [line];
}
