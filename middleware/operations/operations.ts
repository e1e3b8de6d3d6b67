import type { Operation } from '../operation.ts';
import { codeOperations } from './codes.ts';
import { contentOperations } from './content.ts';
import { linkedNumberOperations } from './linked-numbers.ts';
import { moneyOperations } from './money.ts';
import { statisticOperations } from './statistics.ts';
import { tokenOperations } from './tokens.ts';

/** Every operation that the middleware knows: one file for each area. */
export const operations: readonly Operation[] = [
  ...tokenOperations,
  ...codeOperations,
  ...contentOperations,
  ...linkedNumberOperations,
  ...moneyOperations,
  ...statisticOperations,
];
