/*
 * Runs workState with a patience of two minutes, on both sides of the two limits that end work
 * without a visible effect.
 */
import { MINUTE_MS } from '../common/times';
import { workState } from './accepted-work';

it.each([
  { what: 'its effect shows', begun: 1, isShown: true, state: true },
  { what: 'it goes on', begun: 14, isShown: false, state: null },
  { what: 'nobody says anything of it for long', begun: 16, isShown: null, state: true },
  { what: 'it has just ended, after a long time', begun: 30, ended: 1, isShown: false, state: null },
  { what: 'it has ended, and its effect never shows', begun: 4, ended: 3, isShown: false, state: true },
])('tells how accepted work stands: $what', ({ begun, ended, isShown, state }) => {
  const ago = (minutes: number) => Date.now() - minutes * MINUTE_MS;
  // Without endedAt, the 15 minutes of LONGEST_WORK count from the start, so 14 gives null and 16
  // true.
  const order = { startedAt: ago(begun), ...(ended !== undefined && { endedAt: ago(ended) }) };
  expect(workState(order, isShown, 2 * MINUTE_MS)).toBe(state);
});
