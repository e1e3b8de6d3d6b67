import { EOkAction, EOkCheck, EOkIssue } from '../../core/tables/e-ok';

/** The number does not work as it should until the subscriber does this. */
const URGENT: readonly unknown[] = [EOkAction.TOP_UP, EOkAction.REMOVE_BARRING, EOkAction.PPM_ACTIVATION];

/** Of all that was found, what the dashboard offers to mend; `checks` come in their order. */
export function nextIssue(checks: readonly EOkCheck[]): EOkIssue | null {
  const mendable = checks
    .flatMap(({ items }) => items)
    .filter(({ action, actionButtonText }) => actionButtonText && action !== EOkAction.OK);
  return mendable.find(({ action }) => URGENT.includes(action)) ?? mendable[0] ?? null;
}
