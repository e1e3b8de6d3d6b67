/*
 * Runs migrationBarrier on a fixed day; the last row shows that debt is reported ahead of youth.
 */
import { LinkKey } from '../../core/tables/link-key';
import { migrationBarrier } from './migration-barrier';

const TOO_YOUNG = LinkKey.PRP_TO_POP_MIGRATION_ALLOWED_AGE_ERROR;

describe('migrationBarrier', () => {
  it.each([
    ['of age today', { CARD_ID_BIRTHDAY: '02.03.2009' }, 18, null],
    ['of age tomorrow', { CARD_ID_BIRTHDAY: '03.03.2009' }, 18, TOO_YOUNG],
    ['of age next month', { CARD_ID_BIRTHDAY: '01.04.2009' }, 18, TOO_YOUNG],
    ['of any age', { CARD_ID_BIRTHDAY: '01.04.2020' }, undefined, null],
    ['of an unknown age', {}, 18, LinkKey.PERSON_CONFIRMATION_PASSPORT_DATA_EMPTY_ERROR],
    [
      'in debt, and too young',
      { CARD_ID_BIRTHDAY: '01.04.2020', FINANCIAL_BARRING: 'true' },
      18,
      LinkKey.PRP_TO_POP_FINANCIAL_BARRING,
    ],
  ])('somebody %s', (_name, order, age, barrier) => {
    // Months count from zero, so this is 2 March 2027: 02.03.2009 gives 2027 - 2009 = 18, while
    // 03.03.2009 gives 18 - 1 = 17, below the limit.
    expect(migrationBarrier(order, age, new Date(2027, 2, 2))).toBe(barrier);
  });
});
