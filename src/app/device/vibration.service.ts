import { Service, inject } from '@angular/core';
import { HAPTICS } from './plugins/haptics';

/** Makes the phone vibrate lightly at a tap. */
@Service()
export class VibrationService {
  private readonly haptics = inject(HAPTICS);

  vibrate(): void {
    this.haptics.impact().catch(() => {});
  }
}
