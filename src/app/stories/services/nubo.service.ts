import { Service } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { NuboAnimationOptions } from '../../kit/nubo/rk-nubo.component';

/** What the assistant in the bottom panel is asked to do. */
@Service()
export class NuboService {
  readonly animationOptions$ = new BehaviorSubject<NuboAnimationOptions | null>(null);
}
