import { EOkAction, EOkCategory, EOkCheck, EOkIssue } from '../../core/tables/e-ok';

/** The number does not work as it should until the subscriber does this. */
const URGENT: readonly unknown[] = [EOkAction.TOP_UP, EOkAction.REMOVE_BARRING, EOkAction.PPM_ACTIVATION];

/** Picks the issue for the dashboard: an urgent one, else one that can be mended, else one to know. */
export function nextIssue(checks: readonly EOkCheck[]): EOkIssue | null {
  const offered = checks.flatMap(({ categoryID, items }) =>
    items.filter(
      ({ action, actionButtonText }) =>
        // a limit of the internet speed stands beside the counters already
        actionButtonText && !(action === EOkAction.OK && categoryID === EOkCategory.INTERNET),
    ),
  );
  return (
    offered.find(({ action }) => URGENT.includes(action)) ??
    offered.find(({ action }) => action !== EOkAction.OK) ??
    offered[0] ??
    null
  );
}
