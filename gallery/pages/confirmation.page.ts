import { Component, signal } from '@angular/core';
import { RkButtonComponent } from '../../src/app/kit/button/rk-button.component';
import { RkConfirmationCardComponent } from '../../src/app/kit/confirmation-card/rk-confirmation-card.component';
import { RkSignatureComponent } from '../../src/app/kit/signature/rk-signature.component';
import { RkSpinnerComponent } from '../../src/app/kit/spinner/rk-spinner.component';

@Component({
  selector: 'gallery-confirmation',
  imports: [RkButtonComponent, RkConfirmationCardComponent, RkSignatureComponent, RkSpinnerComponent],
  template: `
    <rk-confirmation-card
      title="Підключити послугу?"
      description="З рахунку спишемо <span>150 ₴</span>. Послуга працюватиме 30 днів."
      submitBtnText="Підключити"
      cancelBtnText="Не зараз"
      linkButton="Умови послуги"
      [imagesRoot]="['info_hi_light', 'warning_hi_light']"
      [isProcessing]="isProcessing()"
      (triggerSubmit)="last.set('submit')"
      (triggerCancel)="last.set('cancel')"
      (triggerLink)="last.set('link')"
    >
      <rk-spinner />
    </rk-confirmation-card>
    <rk-button rk-quaternary (triggerClick)="isProcessing.set(!isProcessing())">Обробка</rk-button>
    <output>{{ last() }}</output>
    <div class="web">
      <rk-confirmation-card
        isWebMode
        title="Чат тимчасово недоступний"
        description="Уже працюємо над цим. Спробуйте, будь ласка, трохи пізніше."
        submitBtnText="Гаразд"
        cancelBtnText="Закрити"
        [imagesRoot]="['warning_hi_light']"
      />
    </div>
    <rk-signature
      signaturePlaceholder="Поставте підпис тут"
      (source)="signature.set($event)"
      (isError)="signature.set('error')"
    />
    @if (signature() === 'error') {
      <p>Підпис закороткий</p>
    } @else if (signature()) {
      <img alt="Підпис" [src]="signature()" />
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-24);
    }
    .web {
      height: 420px;
      background: var(--color-surface);
    }
    img {
      max-width: 100%;
      background: var(--color-white);
    }
  `,
})
export class ConfirmationPage {
  protected readonly isProcessing = signal(false);
  protected readonly last = signal('');
  protected readonly signature = signal('');
}
