import { directionsOf } from './counter-directions';

const setting = '{"EU":"counterEurope","US":"","PL":"counterPoland"}';

it.each([
  [
    'in the order of the counter, without those that have no text',
    'abroad',
    ['PL', 'US', 'XX', 'EU'],
    setting,
    ['counterPoland', 'counterEurope'],
  ],
  ['never at home', 'home', ['EU'], setting, []],
  ['not without the setting', 'roaming', ['EU'], undefined, []],
  ['not with a broken one', 'roaming', ['EU'], '{"EU":', []],
  ['not with an empty one', 'roaming', ['EU'], 'null', []],
])('names the directions of a counter: %s', (_case, zone, direction, value, expected) => {
  expect(directionsOf({ zone, direction }, value)).toEqual(expected);
});
