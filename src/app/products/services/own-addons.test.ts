/*
 * Checks the order of add-ons on one mixed list: activations, deactivations, then falling
 * priorityByStatus.
 */
import { AddonItem } from '../../core/tables/addon-item';
import { sortOwnAddons } from './own-addons';

it('shows first what changes, then what ends soon', () => {
  const addons = [
    { id: 'lasting' },
    { id: 'ends later', priorityByStatus: 98 },
    { id: 'off', process: 'deactivation' },
    { id: 'ends tomorrow', priorityByStatus: 99 },
    { id: 'on', process: 'activation' },
    { id: 'lasting, too' },
  ] as unknown as AddonItem[];
  // Add-ons without a process or a priority tie, so they keep their given order.
  expect(sortOwnAddons(addons).map(({ id }) => id)).toEqual([
    'on',
    'off',
    'ends tomorrow',
    'ends later',
    'lasting',
    'lasting, too',
  ]);
});
