import { Service, inject } from '@angular/core';
import { RefillService } from '../../core/account/refill.service';

/** What taps on the dashboard's blocks do. */
@Service()
export class HomeTapsService {
  private readonly refill = inject(RefillService);

  handleTopUp(): void {
    this.refill.setTopUpState();
  }
}
