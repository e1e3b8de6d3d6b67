import { parseMoment } from '../common/dates';
import { sortByOrder } from '../common/readers';
import {
  AllowanceBucket,
  Allowances,
  BalanceBucket,
  CounterCategory,
  CounterCategoryGroup,
  CounterUnlimited,
  CounterZone,
  CounterZoneGroup,
  Shaping,
} from '../tables/counters';

/** A bucket as it is answered: each of the two operations writes its zones in its own way. */
export interface AnsweredBucket extends Omit<AllowanceBucket, 'zone'> {
  readonly zone?: string | readonly string[];
  readonly zoneList?: readonly string[];
}

/** With this priority a regional package comes before what is left of the plan. */
const REGION_PRIORITY = 10;

const ZONE_ORDER: Readonly<Record<string, number>> = { [CounterZone.HOME]: 1, [CounterZone.ABROAD]: 2 };

const ZONE_ICONS: Readonly<Record<string, string>> = {
  [CounterZone.HOME]: 'home',
  [CounterZone.ABROAD]: 'international',
  [CounterZone.ROAMING]: 'roaming',
};

const CATEGORY_ICONS: Readonly<Record<string, string>> = {
  [CounterCategory.INTERNET]: 'data',
  [CounterCategory.MINUTE]: 'call',
  [CounterCategory.SMS]: 'sms',
};

/** Puts the answers about data and about money, minutes and messages together. */
export function toAllowances(data: readonly AnsweredBucket[], talk: readonly AnsweredBucket[]): Allowances {
  const balance = (type: BalanceBucket) => {
    const bucket = talk.find(({ bucketType }) => bucketType === type);
    return bucket ? inZone(bucket) : null;
  };
  const counters = toCounters(data, talk);
  return {
    mainBalance: balance(BalanceBucket.MMA),
    additionalBalance: balance(BalanceBucket.AMA),
    shaping: toShaping(data),
    counters,
    zones: toZones(counters),
  };
}

function toShaping(data: readonly AnsweredBucket[]): Shaping {
  const bucket = data.find(({ categoryType }) => categoryType === CounterCategory.SHAPING);
  if (!bucket) return { isShapingActive: false };
  const { validFor, remainingValue } = bucket;
  const isRunning = !!validFor?.endDateTime && parseMoment(validFor.endDateTime).getTime() > Date.now();
  const isLimited = remainingValue.amount !== CounterUnlimited.UNLIMITED && !!Number(remainingValue.amount);
  return { ...inZone(bucket), isShapingActive: isRunning && isLimited };
}

/** One counter for each zone of a bucket: home first, then abroad; within a zone data, minutes, the rest. */
function toCounters(data: readonly AnsweredBucket[], talk: readonly AnsweredBucket[]): AllowanceBucket[] {
  const dataCounters = data
    .filter(({ categoryType }) => categoryType !== CounterCategory.SHAPING)
    .flatMap((bucket) =>
      bucket.zoneList && bucket.zoneList.length > 1 ? inEachZone(bucket, bucket.zoneList) : inZone(bucket),
    );
  const talkCounters = talk
    .filter(({ categoryType }) => categoryType !== CounterCategory.BALANCE)
    .map((bucket) => inEachZone(bucket, typeof bucket.zone === 'string' ? [] : bucket.zone))
    .sort((one, other) => Number(one.length > 1) - Number(other.length > 1))
    .flat()
    .map((counter) => ({ ...counter, zone: counter.zone?.toLowerCase() }));
  const counters = [
    ...dataCounters,
    ...sortByOrder(talkCounters, ({ categoryType }) => (categoryType === CounterCategory.MINUTE ? 1 : 2)),
  ];
  return sortByOrder(counters.map(toHomeZone), ({ zone }) => ZONE_ORDER[zone ?? '']);
}

function inZone({ zone, zoneList: _, ...bucket }: AnsweredBucket): AllowanceBucket {
  return { ...bucket, zone: typeof zone === 'string' ? zone : undefined };
}

function inEachZone(bucket: AnsweredBucket, zones: readonly string[] = []): AllowanceBucket[] {
  return zones.map((zone) => inZone({ ...bucket, zone }));
}

/** What can be used in the own region is shown among what can be used at home. */
function toHomeZone(counter: AllowanceBucket): AllowanceBucket {
  if (counter.zone !== CounterZone.REGION) return counter;
  const isFirst = counter.categoryType === CounterCategory.INTERNET && counter.priority === REGION_PRIORITY;
  return { ...counter, zone: CounterZone.HOME, priority: isFirst ? 1 : counter.priority };
}

function toZones(counters: readonly AllowanceBucket[]): CounterZoneGroup[] {
  return groupBy(counters, ({ zone = '' }) => zone).map(([zone, ofZone]) => ({
    zone,
    zoneIcon: ZONE_ICONS[zone],
    counters: groupBy(ofZone, ({ categoryType }) => categoryType).map(toCategory),
  }));
}

function toCategory([categoryType, counters]: [string, AllowanceBucket[]]): CounterCategoryGroup {
  const items = sortByOrder(
    sortByOrder(counters, ({ priority }) => priority),
    ({ isPrimary }) => (isPrimary ? 0 : 1),
  );
  const [{ bucketType, maximumAmount, remainingValue, displayMaximum, unusedPercent }] = items;
  return {
    categoryType,
    categoryIcon: CATEGORY_ICONS[categoryType],
    items,
    bucketType,
    maximumAmount,
    remainingValue,
    displayMaximum,
    percentage: unusedPercent,
  };
}

/** Groups the items by name, in the order in which the names first appear. */
function groupBy<T>(list: readonly T[], nameOf: (item: T) => string): [string, T[]][] {
  const groups = new Map<string, T[]>();
  for (const item of list) groups.set(nameOf(item), [...(groups.get(nameOf(item)) ?? []), item]);
  return [...groups];
}
