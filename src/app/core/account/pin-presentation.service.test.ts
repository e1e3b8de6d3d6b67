import { TestBed } from '@angular/core/testing';
import { SessionService } from '../session/session.service';
import { provideMemoryStorage } from '../storage/testing/memory-storage';
import { PinApiService } from './pin-api.service';
import { PinPresentationService } from './pin-presentation.service';

it.each([
  { who: 'the owner who has chosen it goes on', hasUsedPin: true, isUsed: true },
  { who: 'whoever signs in next does not inherit it', hasUsedPin: false, isUsed: false },
])('a finger that an earlier version kept for the whole phone: $who', ({ hasUsedPin, isUsed }) => {
  const stored = new Map<string, unknown>([
    ['isBiometricUsed', true],
    ['isHandlePin', hasUsedPin],
  ]);
  TestBed.configureTestingModule({
    providers: [
      provideMemoryStorage(stored),
      { provide: PinApiService, useValue: {} },
      { provide: SessionService, useValue: { getParentSession: () => '671112233' } },
    ],
  });
  const pin = TestBed.inject(PinPresentationService);
  expect(pin.isBiometricUsed).toBe(isUsed);
  // a PIN that is entered later changes nothing
  stored.set('isHandlePin', true);
  expect(pin.isBiometricUsed).toBe(isUsed);
});
