import { TestBed } from '@angular/core/testing';
import { RefillService } from './refill.service';

describe('RefillService', () => {
  it.each([
    { what: 'an amount', cost: 45.2, prefill: 45.2 },
    { what: 'a difference that is a hair too much', cost: 8.3 - 3.3, prefill: 5 },
    { what: 'nothing missing', cost: -3, prefill: 0 },
  ])('begins the next top-up with $what', ({ cost, prefill }) => {
    const refill = TestBed.inject(RefillService);
    const opened = vi.fn();
    refill.getTopUpState().subscribe(opened);
    refill.setTopUpState({ cost, isOpenTopUp: false });
    let amount: number | undefined;
    refill.getTopUpValue().subscribe((value) => (amount = value));
    expect(amount).toBe(prefill);
    expect(opened).not.toHaveBeenCalled();
  });
});
