import { BarringKey } from '../../core/tables/e-ok';
import { toBarringIssue } from './barring-issue';

it.each([
  [BarringKey.LOW_BALANCE, -12.4, 13],
  [BarringKey.GRACE_CODE, -12.4, 13],
  [BarringKey.GRACE_CODE, -0.5, 5],
  [BarringKey.GRACE_CODE, 20, 5],
])('the barring %s at %d UAH names and asks for %i', (key, balance, amount) => {
  const barring = { serviceCode: 'CODE', description: 'Pay {{cost}}' };
  expect(toBarringIssue({ barring, key }, balance)).toMatchObject({
    description: `Pay ${amount}`,
    topUpAmount: amount,
  });
});
