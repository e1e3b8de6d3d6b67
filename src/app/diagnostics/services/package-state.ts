import { Plan } from '../../core/account/plan';
import { parseMoment } from '../../core/common/dates';
import { formatInKyiv, getNextMonthFirstDay } from '../../core/common/kyiv-time';
import { roundNumber } from '../../core/common/numbers';
import { readFlag } from '../../core/common/readers';
import { HOUR_MS } from '../../core/common/times';
import { segment } from '../../core/session/session-account';
import { LinkEntry } from '../../core/tables/link-key';
import { PpmAction, PpmInfo, PpmIssueId } from '../tables/ppm';

export interface PackageFacts {
  readonly plan: Plan;
  /** The main balance in hryvnias. */
  readonly balance: number;
  /** When an active year of service ends; missing without one. */
  readonly yearOfServiceEnd?: string;
  /** The add-ons are not known, so there may be a year of service. */
  readonly isYearUnknown?: boolean;
  /** Hryvnias that every top-up for the package contains in addition. */
  readonly reserve: number;
  /** Another plan was ordered. */
  readonly isPlanChanging?: boolean;
}

/** Whole hryvnias to top up for the package; 0 when there are enough. The balance may be a debt. */
export function missingForPackage(price: number, balance: number, reserve: number): number {
  const shortfall = Math.ceil(roundNumber(price - balance));
  return shortfall > 0 ? shortfall + reserve : 0;
}

type GetWording = (id: PpmIssueId) => LinkEntry;

/** Nothing is known of the package. Callers compare with this very object. */
export const UNKNOWN_PACKAGE: PpmInfo = {
  id: null,
  action: null,
  title: null,
  message: null,
  additionalMessage: null,
  cost: null,
  isActive: null,
  isFewDaysBeforeExpiration: null,
};

/** The package comes with another plan that was ordered. Callers compare with this very object. */
export const COMING_PACKAGE: PpmInfo = { ...UNKNOWN_PACKAGE, isActive: false };

/** How the monthly package stands, and in which words the subscriber learns it. */
export function toPpmInfo(facts: PackageFacts, getWording: GetWording): PpmInfo {
  const { plan, balance } = facts;
  // that a contract has no package is known, and nothing is wrong with it
  if (plan.paymentSchema === segment.POP) {
    return { ...yearOfService(facts, getNextMonthFirstDay(), getWording) };
  }
  if (facts.isPlanChanging) return COMING_PACKAGE;
  const missing = missingForPackage(plan.recurrentCost ?? 0, balance, facts.reserve);
  if (readFlag(plan['monthlyPackageActive'])) return toActive(facts, missing, getWording);
  if (readFlag(plan['monthlyPackageAvailable'])) return toAvailable(missing, getWording);
  const id = PpmIssueId.MANUAL_ACTIVATION_IS_NOT_AVAILABLE;
  return { ...UNKNOWN_PACKAGE, id, action: PpmAction.OK, message: getWording(id).link };
}

function yearOfService({ yearOfServiceEnd }: PackageFacts, planEnd: string, getWording: GetWording): PpmInfo {
  if (!yearOfServiceEnd) return UNKNOWN_PACKAGE;
  const id = PpmIssueId.GBA_AVAILABLE;
  const message = fill(getWording(id).link, {
    DATE_TP_TOKEN: planEnd,
    DATE_GBA_TOKEN: formatInKyiv(yearOfServiceEnd),
  });
  return { ...UNKNOWN_PACKAGE, id, isActive: true, message };
}

function toActive(facts: PackageFacts, missing: number, getWording: GetWording): PpmInfo {
  const end = String(facts.plan['monthlyPackageEndDate'] ?? '');
  const day = formatInKyiv(end);
  const year = yearOfService(facts, day, getWording);
  if (year.id) return { ...year, additionalMessage: year.message };

  const renewal = fill(getWording(PpmIssueId.PPM_AVAILABLE).link, { DATE_TOKEN: day });
  const renewed: PpmInfo = {
    ...UNKNOWN_PACKAGE,
    id: PpmIssueId.PPM_AVAILABLE,
    isActive: true,
    message: renewal,
    additionalMessage: renewal,
  };
  const id = endingSoon(parseMoment(end).getTime() - Date.now());
  // with a year of service that is paid for, nobody must be asked for money
  if (!id || facts.isYearUnknown) return renewed;
  const { name: title, link } = getWording(id);
  const cost = String(missing);
  return {
    ...renewed,
    id,
    action: PpmAction.TOP_UP,
    title,
    message: fill(link, { COST_TOKEN: cost }),
    cost,
    isActive: !missing,
    isFewDaysBeforeExpiration: true,
  };
}

function endingSoon(rest: number): PpmIssueId | null {
  if (rest < 48 * HOUR_MS) return PpmIssueId.NEED_TOP_UP_BEFORE_AUTO_ACTIVATION_1_DAY;
  return rest < 72 * HOUR_MS ? PpmIssueId.NEED_TOP_UP_BEFORE_AUTO_ACTIVATION_2_DAYS : null;
}

function toAvailable(missing: number, getWording: GetWording): PpmInfo {
  if (!missing) {
    const id = PpmIssueId.PPM_ACTIVATION_AVAILABLE;
    const { name: title, link: message } = getWording(id);
    return { ...UNKNOWN_PACKAGE, id, action: PpmAction.REACTIVATE, title, message };
  }
  const id = PpmIssueId.NEED_TOP_UP_BEFORE_MANUAL_ACTIVATION;
  const { name: title, link } = getWording(id);
  const cost = String(missing);
  const message = fill(link, { PRICE_ACT_TOKEN: cost });
  return { ...UNKNOWN_PACKAGE, id, action: PpmAction.TOP_UP, title, message, cost };
}

/** Puts values in place of the words in capitals. If one is missing, the text is left out. */
function fill(text: string, values: Readonly<Record<string, string>>): string {
  if (Object.values(values).includes('')) return '';
  return Object.entries(values).reduce((filled, [token, value]) => filled.replace(token, () => value), text);
}
