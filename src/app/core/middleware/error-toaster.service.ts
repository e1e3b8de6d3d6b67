import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { ToasterType } from '../../kit/toaster/toaster-options';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { isOffline } from '../common/failure-reader';
import { isExplained, markExplained } from './explained-failures';

/** Says in a toaster that something went wrong. */
@Service()
export class ErrorToasterService {
  private readonly toaster = inject(ToasterService);
  private readonly translate = inject(TranslateService);

  /** Without a text nothing happens; without milliseconds it stays as long as any other toaster. */
  show(content: string | undefined, duration?: number): void {
    if (content) this.toaster.init({ type: ToasterType.ERROR, content, duration, isAnimated: true });
  }

  /**
   * The same for a call that has failed, unless the subscriber was told the reason already. A call that never left the
   * phone is no fault of the operator's.
   */
  explain(failure: unknown, content: string | undefined): void {
    if (isExplained(failure)) return;
    this.show(isOffline(failure) ? this.translate.instant('disconnected') : content);
    markExplained(failure);
  }
}
