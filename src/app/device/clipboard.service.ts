import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { ToasterType } from '../kit/toaster/toaster-options';
import { ToasterService } from '../kit/toaster/toaster.service';
import { CLIPBOARD } from './plugins/clipboard';
import { VibrationService } from './vibration.service';

@Service()
export class ClipboardService {
  private readonly clipboard = inject(CLIPBOARD);
  private readonly vibration = inject(VibrationService);
  private readonly toaster = inject(ToasterService);
  private readonly translate = inject(TranslateService);

  /** Copies the text and says so; `key` is the translation of what it says. */
  copy(text: string, key = 'clipboard-text'): void {
    this.vibration.vibrate();
    this.clipboard.write({ string: text }).then(
      () => this.initToaster(key),
      (error: unknown) => console.warn('Clipboard write error', error),
    );
  }

  initToaster(key: string, type = ToasterType.SUCCESS): void {
    this.toaster.init({ type, isAnimated: true, content: this.translate.instant(key) });
  }
}
