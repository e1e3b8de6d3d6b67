/*
 * Checks which price the confirmation would show for an add-on that is renewed or resumed. The
 * confirmation is replaced by a mock that records its arguments, and toAcceptance() turns those
 * into the price to compare.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { EventStatusService } from '../../core/account/event-status.service';
import { StorageService } from '../../core/storage/storage.service';
import { AddonItem } from '../../core/tables/addon-item';
import { ServiceOrderField } from '../../core/tables/service-order';
import { DoubleDataSimService } from '../../sim/services/double-data-sim.service';
import { toAcceptance } from './acceptance';
import { AcceptanceRequest } from './acceptance-request';
import { AddonChangeService } from './addon-change.service';
import { AddonsPresentationService } from './addons-presentation.service';
import { ConfirmationService } from './confirmation.service';

describe('AddonChangeService', () => {
  const price = (priceType: string, value: number) => ({
    priceType,
    price: { taxIncludedAmount: { value } },
  });

  it.each([
    { case: 'anew before its end, for its first price', flags: { isReactivation: true }, expected: 150 },
    { case: 'again after a suspension, for what recurs', flags: { isUltraActivation: true }, expected: 45 },
  ])('orders an add-on $case', ({ flags, expected }) => {
    // The mock never calls the order callback it is given, so nothing is ordered and the empty
    // stubs for events and storage are enough.
    const handleAcceptance = vi.fn((..._request: AcceptanceRequest) => of(undefined));
    // ADD keeps the change from being treated as a deactivation.
    const buildChangeServiceParams = () => ({ serviceCode: 'TALK', state: ServiceOrderField.ADD });
    TestBed.configureTestingModule({
      providers: [
        { provide: AddonsPresentationService, useValue: { buildChangeServiceParams } },
        { provide: ConfirmationService, useValue: { handleAcceptance } },
        { provide: DoubleDataSimService, useValue: { isDoubleDataSim: () => false } },
        { provide: EventStatusService, useValue: {} },
        { provide: StorageService, useValue: {} },
      ],
    });
    // isAllowedToActivate starts as false. For isReactivation the service passes on a copy with
    // true, which gives the one-time 150; for isUltraActivation the add-on goes through as it is,
    // which gives the recurrent 45.
    const addon = {
      id: 'TALK',
      productCharacteristics: { isAllowedToActivate: false },
      price: { recurrent: { value: 45, period: '' } },
      productPrice: [price('one-time', 150), price('recurrent', 45)],
    } as unknown as AddonItem;
    TestBed.inject(AddonChangeService)
      .change({ addon, ...flags }, {})
      .subscribe();
    expect(toAcceptance(handleAcceptance.mock.lastCall!, {}).price).toBe(expected);
  });
});
