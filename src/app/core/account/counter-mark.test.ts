/*
 * Marks a counter as it was before an order and checks whether a later list of counters shows it
 * as filled.
 */
import { AllowanceBucket } from '../tables/counters';
import { hasMoved, markCounter } from './counter-mark';

const counter = (amount: number | string, endDateTime = '2030-01-01'): readonly AllowanceBucket[] => [
  {
    bucketType: 'DATA',
    categoryType: '',
    remainingValue: { amount, units: 'GB' },
    validFor: { endDateTime },
  },
];

// A known state is compared as a whole, so a later end date is enough. With no known state
// anything but 0 counts, also 'Unlimited', which is not a number.
it.each([
  ['was filled', counter(0), counter(5), true],
  ['stays used up', counter(0), counter(0), false],
  ['lasts longer', counter(5), counter(5, '2030-02-01'), true],
  ['has come', [], counter(5), true],
  ['has not come yet', [], [], false],
  ['was not known, and is used up', [], counter(0), false],
  ['was not known, and has no limit', [], counter('Unlimited'), true],
])('a counter %s', (_, before, now, isMoved) => {
  expect(hasMoved(markCounter('DATA', before), now)).toBe(isMoved);
});
