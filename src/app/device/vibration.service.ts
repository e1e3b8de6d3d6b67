import { Service, inject } from '@angular/core';
import { HAPTICS } from './plugins/haptics';

/** Lets the phone answer a tap. */
@Service()
export class VibrationService {
  private readonly haptics = inject(HAPTICS);

  vibrate(): void {
    this.haptics.impact().catch(() => {});
  }
}
