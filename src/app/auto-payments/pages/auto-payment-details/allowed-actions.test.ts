import { AutoPaymentParam, AutoPaymentRule } from '../../../payments/tables/auto-payment';
import { toAllowedActions } from './allowed-actions';

describe('toAllowedActions', () => {
  it.each([
    ['an own rule at work', true, false, true, 'ACTIVE', 'ACTIVE', 'change delete'],
    ['an own rule without its card', true, false, true, 'NO_SAVED_CARD', 'INACTIVE', 'change resend delete'],
    ['an own rule being activated', true, false, true, 'ACTIVATION', 'INACTIVE', 'resend delete'],
    ['an own rule for a number that has left the account', true, false, false, 'ACTIVE', 'ACTIVE', 'delete'],
    ['a friend’s rule for the active number', false, true, true, 'ACTIVE', 'ACTIVE', 'change delete'],
    ['a friend’s rule for another number', false, false, true, 'ACTIVE', 'ACTIVE', ''],
  ] as const)('%s', (_which, isOwner, isActiveNumber, isOnAccount, changeStatus, status, actions) => {
    const param: AutoPaymentParam = { receiverMsisdn: '380671112233', portalAccount: { isOwner }, rules: [] };
    const rule: AutoPaymentRule = {
      ruleType: 'REGULAR',
      cycle: { cycleType: 'DAY_OF_MONTH' },
      changeStatus,
      status,
    };
    const allowed = toAllowedActions(param, rule, { isActiveNumber, isOnAccount });
    expect(
      Object.entries(allowed)
        .flatMap(([name, isAllowed]) => (isAllowed ? name : []))
        .join(' '),
    ).toBe(actions);
  });
});
