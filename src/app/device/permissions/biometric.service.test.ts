/*
 * Checks how `BiometricService` turns the plugin's answers into the app's kinds and error codes.
 * Each test builds the service over a fake `BIOMETRY`: its check returns a fixed state, and its
 * prompt is one shared mock whose outcome must be queued before the call that uses it.
 */
import { TestBed } from '@angular/core/testing';
import { WordingService } from '../../core/settings/wording.service';
import { BIOMETRY } from '../plugins/biometry';
import { BiometricService } from './biometric.service';

describe('BiometricService', () => {
  const authenticate = vi.fn();

  function create(state: { isAvailable: boolean; biometryType: number; code: string }): BiometricService {
    TestBed.configureTestingModule({
      providers: [
        { provide: BIOMETRY, useValue: { checkBiometry: async () => state, authenticate } },
        { provide: WordingService, useValue: { getWording: () => ({ name: '', link: '' }) } },
      ],
    });
    return TestBed.inject(BiometricService);
  }

  it.each([
    { state: { isAvailable: true, biometryType: 3, code: '' }, answer: 'finger' },
    { state: { isAvailable: true, biometryType: 2, code: '' }, answer: 'biometric' },
    { state: { isAvailable: false, biometryType: 0, code: 'biometryNotAvailable' }, answer: -101 },
    { state: { isAvailable: false, biometryType: 3, code: 'biometryNotEnrolled' }, answer: -106 },
    { state: { isAvailable: false, biometryType: 3, code: 'news' }, answer: -100 },
  ])('tells what kind there is, or why none: $answer', async ({ state, answer }) => {
    const told = vi.fn();
    // Kinds and error codes land in the same spy, so one call in total also proves that no kind
    // was emitted before a failure. The code `news` is unknown to the service's table and falls
    // back to -100.
    create(state)
      .handleBiometricAvailability()
      .subscribe({ next: told, error: ({ code }) => told(code) });
    await vi.waitFor(() => expect(told).toHaveBeenCalledExactlyOnceWith(answer));
  });

  it('tells a refusal from a dismissed prompt', async () => {
    const told = vi.fn();
    const service = create({ isAvailable: true, biometryType: 1, code: '' });
    // Subscribing opens the prompt at once, so each round uses up the rejection it has just
    // queued.
    for (const code of ['authenticationFailed', 'userCancel']) {
      authenticate.mockRejectedValueOnce(Object.assign(new Error(), { code }));
      service.handleBiometricIdentity().subscribe({ error: (error) => told(error.code) });
    }
    await vi.waitFor(() => expect(told.mock.calls).toEqual([[-102], [-108]]));
  });
});
