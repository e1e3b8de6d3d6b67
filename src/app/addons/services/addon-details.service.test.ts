/*
 * Checks when AddonDetailsService.read() replaces the add-on on screen and when it keeps the
 * object it has. The add-ons have no templateId, so no template is requested and an empty
 * AddOnsService will do.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { AddonItem } from '../../core/tables/addon-item';
import { AddOnsService } from './add-ons.service';
import { AddonDetailsService } from './addon-details.service';
import { AddonsPresentationService } from './addons-presentation.service';

describe('AddonDetailsService', () => {
  // Each call builds a new object with equal content, so toBe can tell a kept add-on from a
  // replaced one.
  const read = (name = '+5') => ({ id: 'NET5GB', name }) as AddonItem;
  let productOffering: AddonItem[];
  let details: AddonDetailsService;

  beforeEach(() => {
    productOffering = [read()];
    // Reads the variable at each call, so a test can swap the list after the setup.
    const getServices = () => of({ myServices: [], ultra: [], productOffering });
    TestBed.configureTestingModule({
      providers: [
        AddonDetailsService,
        { provide: AddonsPresentationService, useValue: { getServices } },
        { provide: AddOnsService, useValue: {} },
      ],
    });
    details = TestBed.inject(AddonDetailsService);
  });

  // The first read finds equal JSON and keeps the object. By the second, services() is filled, so
  // the add-on is shown again even though nothing differs.
  it('begins nothing anew for what a card has handed over, but with every later look', () => {
    const handedOver = read();
    details.show(handedOver);
    details.read('NET5GB').subscribe();
    expect(details.addon()).toBe(handedOver);
    details.read('NET5GB').subscribe();
    expect(details.addon()).toBe(productOffering[0]);
  });

  it('shows at once what has changed since the card was drawn', () => {
    details.show(read());
    productOffering = [read('+10')];
    details.read('NET5GB').subscribe();
    expect(details.addon()?.name).toBe('+10');
  });
});
