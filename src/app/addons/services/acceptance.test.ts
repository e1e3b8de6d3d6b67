import { ConfirmationKind } from '../../core/tables/modal-role';
import { Acceptance, costsOf } from './acceptance';

const base: Acceptance = {
  kind: ConfirmationKind.ADD_ONS,
  product: {},
  additions: {},
  exclusions: [],
  price: 0,
  isFree: false,
  isRoaming: false,
  purpose: {},
};
const monthly = { price: 45, period: 'на місяць' };

it.each([
  ['what is paid once', { price: 60 }, ['now 60 грн']],
  ['what goes on at the same price', { price: 45, later: monthly }, ['now 45 грн на місяць']],
  ['what begins cheaper', { price: 0, later: monthly }, ['now 0 грн', 'later 45 грн на місяць']],
  ['nothing', { later: { price: 0, period: '' } }, []],
  ['a gift for bonuses', { kind: ConfirmationKind.BONUS, price: 50 }, []],
  ['what is switched off', { price: 45, additions: { isDeactivation: true } }, []],
] as const)('the last question names the price of %s', (_, acceptance, costs) => {
  const lines = costsOf({ ...base, ...acceptance }, 'грн');
  expect(lines.map(({ text, amount }) => `${text.replace('costs.', '')} ${amount}`)).toEqual(costs);
});
