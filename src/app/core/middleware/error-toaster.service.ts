import { Service, inject } from '@angular/core';
import { ToasterType } from '../../kit/toaster/toaster-options';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { isExplained, markExplained } from './explained-failures';

/** Says in a toaster that something went wrong. */
@Service()
export class ErrorToasterService {
  private readonly toaster = inject(ToasterService);

  /** Without a text nothing happens; without milliseconds it stays as long as any other toaster. */
  show(content: string | undefined, duration?: number): void {
    if (content) this.toaster.init({ type: ToasterType.ERROR, content, duration, isAnimated: true });
  }

  /** The same for a call that has failed, unless the subscriber was told the reason already. */
  explain(failure: unknown, content: string | undefined): void {
    if (isExplained(failure)) return;
    this.show(content);
    markExplained(failure);
  }
}
