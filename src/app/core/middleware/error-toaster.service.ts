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

  /**
   * Shows nothing without a text. `duration` is in milliseconds; without it, the toaster stays as long as
   * others do.
   */
  show(content: string | undefined, duration?: number): void {
    if (content) this.toaster.init({ type: ToasterType.ERROR, content, duration, isAnimated: true });
  }

  /**
   * Explains a failed call, unless that was done already. Without internet it says so instead of showing
   * `content`.
   */
  explain(failure: unknown, content: string | undefined): void {
    if (isExplained(failure)) return;
    this.show(isOffline(failure) ? this.translate.instant('disconnected') : content);
    markExplained(failure);
  }
}
