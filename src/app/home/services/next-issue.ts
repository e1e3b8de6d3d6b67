import { EOkAction, EOkCategory, EOkCheck, EOkIssue } from '../../core/tables/e-ok';

/** The number does not work as it should until the subscriber does this. */
const URGENT: readonly unknown[] = [EOkAction.TOP_UP, EOkAction.REMOVE_BARRING, EOkAction.PPM_ACTIVATION];

/** Of all that was found, what the dashboard offers to mend, else to know; `checks` come in their order. */
export function nextIssue(checks: readonly EOkCheck[]): EOkIssue | null {
  const offered = checks.flatMap(({ items }) => items).filter(({ actionButtonText }) => actionButtonText);
  const mendable = offered.filter(({ action }) => action !== EOkAction.OK);
  return mendable.find(({ action }) => URGENT.includes(action)) ?? mendable[0] ?? nextNews(checks) ?? null;
}

/** A limit of the internet speed stands beside the counters already. */
function nextNews(checks: readonly EOkCheck[]): EOkIssue | undefined {
  return checks
    .filter(({ categoryID }) => categoryID !== EOkCategory.INTERNET)
    .flatMap(({ items }) => items)
    .find(({ action, actionButtonText }) => actionButtonText && action === EOkAction.OK);
}
