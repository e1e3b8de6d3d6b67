/*
 * Checks what toRenewed makes of an add-on whose page was open for long, given the catalogue's
 * present entry. The outcome is the shown object itself, a new one with the present data, or null.
 * Builders make the entries, and each row pairs two of them with the expected outcome.
 */
import { ServiceState } from '../../core/tables/addon';
import { AddonItem } from '../../core/tables/addon-item';
import { ServiceActionState } from '../../core/tables/service-order';
import { toRenewed } from './addon-renewal.service';

describe('An add-on that was shown for hours', () => {
  // Builds a new array on each call, so equal prices must be recognised by content and not by
  // reference.
  const prices = (value: number) => [{ price: { taxIncludedAmount: { value } } }];
  const addon = (changes: Partial<AddonItem> = {}, characteristics = {}) =>
    ({
      id: 'NET',
      qualificationItemResult: ServiceState.QUALIFIED,
      productPrice: prices(60),
      productCharacteristics: { isAllowedToActivate: true, isAllowedToDeactivate: false, ...characteristics },
      ...changes,
    }) as unknown as AddonItem;
  const active = (characteristics: object, changes: Partial<AddonItem> = {}) =>
    addon(
      { qualificationItemResult: ServiceState.ACTIVE, ...changes },
      { isAllowedToActivate: false, isAllowedToDeactivate: true, ...characteristics },
    );
  // Not allowed to be activated, yet still for sale, because a mirrorService is enough for that.
  const gigabytes = active({ dateTo: '2027-02-01', mirrorService: 'NETMIRR0R' });

  // Switched on elsewhere, the end goes from undefined to 2027-02-01; without a mirrorService that
  // gives null. In the last row the end changes too, but the running process makes the shown
  // add-on count.
  it.each<[what: string, shown: AddonItem, now: AddonItem | undefined, expected: 'shown' | 'now' | 'gone']>([
    ['is ordered as it is', addon(), addon({ name: 'Renamed' }), 'shown'],
    ['costs more', addon(), addon({ productPrice: prices(95) }), 'now'],
    ['is sold no more', addon(), undefined, 'gone'],
    [
      'was switched on elsewhere, and can be had once',
      addon(),
      active({ cycleEndDate: '2027-02-01' }),
      'gone',
    ],
    ['was switched on elsewhere, and can be had again', addon(), gigabytes, 'now'],
    ['is ordered anew as it was', gigabytes, gigabytes, 'shown'],
    ['was ordered anew elsewhere', gigabytes, active({ dateTo: '2027-03-01', mirrorService: 'M' }), 'now'],
    ['is on its way already', addon(), active({}, { process: ServiceActionState.ACTIVATION }), 'shown'],
  ])('%s', (_what, shown, now, expected) => {
    const renewed = toRenewed(shown, now);
    // Identity matters here: an equal copy of the shown add-on would count as 'now'.
    const outcome = renewed === shown ? 'shown' : renewed ? 'now' : 'gone';
    expect(outcome).toBe(expected);
    // a yes to "switch on" must never switch the add-on off
    const { isAllowedToDeactivate } = shown.productCharacteristics;
    // For gigabytes against a plain add-on, the catalogue says true and the shown one false, so
    // false must come out.
    if (renewed) expect(renewed.productCharacteristics).toMatchObject({ isAllowedToDeactivate });
  });
});
