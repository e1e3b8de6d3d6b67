/*
 * Checks which notice an add-on gets and how much money it names. Each case runs
 * `findMissingInclusion` and passes its result to `toNotice`, so the two are tested as a pair. A
 * case names just what differs from the defaults: a balance of 100, and a number that has no
 * add-ons.
 */
import { AddonItem } from '../../core/tables/addon-item';
import { AddonServices } from '../../core/tables/addon-services';
import { findMissingInclusion, toNotice } from './addon-notice';

describe('the notice of an add-on', () => {
  const wordings = {
    missing: { name: 'Needs another', link: 'First {{name}}' },
    coming: { name: 'Soon', link: '{{name}} is on its way' },
  };
  // The price of 50 is covered by the default balance; with a balance of 30 it leaves the 20 of
  // the top-up case.
  const costs = { price: { oneTime: { value: 50 } } };
  const warning = { title: 'Ends soon', description: 'Renew it' };
  // The price is a text, as `toNotice` converts it. 12.3 is rounded up to 13; with a debt of 12.4
  // it makes 24.7, so 25.
  const ultra = { name: 'Suspended', description: 'No money', price: '12.3' };
  // The first has a category and is therefore skipped, which makes `B` the one required. The
  // markup in its name shows that names are escaped.
  const inclusions = [
    { id: 'PACKAGE', name: 'Package', category: {} },
    { id: 'B', name: 'Bold <b>' },
  ];

  it.each([
    { case: 'nothing to tell', addon: {}, notice: null },
    { case: 'a warning, with money', addon: { warning }, notice: { mirrorState: 'reactivate-service' } },
    {
      case: 'a warning, 20 short',
      addon: { warning },
      balance: 30,
      notice: { mirrorState: 'top-up', cost: 20 },
    },
    { case: 'a warning that was followed', addon: { warning, process: 'activation' }, notice: null },
    { case: 'a suspension', addon: { ultra }, notice: { title: 'Suspended', cost: 13 } },
    { case: 'a suspension, in debt', addon: { ultra }, balance: -12.4, notice: { cost: 25 } },
    {
      case: 'a suspension, before the balance is known',
      addon: { ultra },
      balance: NaN,
      notice: { cost: 13 },
    },
    { case: 'another add-on first', addon: { inclusions }, notice: { text: 'First Bold &lt;b&gt;' } },
    {
      case: 'that add-on on its way',
      addon: { inclusions },
      own: [{ id: 'B', process: 'activation' }],
      notice: { title: 'Soon' },
    },
    { case: 'that add-on there', addon: { inclusions }, own: [{ id: 'B' }], notice: null },
    { case: 'another add-on that the number may have', addon: { inclusions }, own: null, notice: null },
  ])('with $case', ({ addon, balance = 100, own = [], notice }) => {
    const item = { ...costs, ...addon } as unknown as AddonItem;
    // Null stands for add-ons that are not loaded, unlike an empty list, which says that the
    // number has none. Just the empty list leads to a notice.
    const services = own && ({ myServices: own } as unknown as AddonServices);
    const found = toNotice(item, balance, findMissingInclusion(item, services), wordings);
    // `toMatchObject` compares just the fields that a case names, so a case does not fix the rest
    // of the notice.
    if (notice) expect(found).toMatchObject(notice);
    else expect(found).toBeNull();
  });
});
