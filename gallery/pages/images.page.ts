import { Component, signal } from '@angular/core';
import { RkButtonComponent } from '../../src/app/kit/button/rk-button.component';
import { RkImageComponent } from '../../src/app/kit/image/rk-image.component';
import { RkSpinnerComponent } from '../../src/app/kit/spinner/rk-spinner.component';
import { SpinnerType } from '../../src/app/kit/spinner/spinner-type';

const NAMES =
  'add_on admin agent backspace bill bonus book bundles calendar camera chart chat check clock contacts end_session esim esim_swap excel face family files heart heart_national info location lock logout mail mid_warning notification pdf pie prepare promocode question roaming savings search security settings sim_card sim_card_dds sms star support tech_work thumbs_up touch upgrade users_add warning';

@Component({
  selector: 'gallery-images',
  imports: [RkButtonComponent, RkImageComponent, RkSpinnerComponent],
  template: `
    <h2>Spinner</h2>
    <div class="card"><rk-spinner class="content" /></div>
    <rk-button rk-secondary (triggerClick)="cover()">Cover the screen for 3 seconds</rk-button>
    @if (isCovered()) {
      <rk-spinner [type]="coverType" />
    }
    <h2>A picture that cannot be loaded</h2>
    <div class="missing">
      @for (width of [24, 48, 160]; track width) {
        <img alt="" src="data:," height="48" [width]="width" />
      }
    </div>
    <h2>Images</h2>
    <div class="images">
      @for (name of names; track name) {
        <figure>
          <rk-image [name]="name + '_hi_light'" [size]="72" />
          <figcaption>{{ name }}</figcaption>
        </figure>
      }
    </div>
  `,
  styles: `
    h2 {
      margin: var(--space-24) 0 var(--space-12);
      font: var(--type-heading);
    }
    .card {
      display: grid;
      place-items: center;
      margin-bottom: var(--space-12);
      border-radius: var(--radius);
      background: var(--color-surface);
    }
    .missing {
      display: flex;
      gap: var(--space-16);
      align-items: center;
    }
    .images {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(88px, 1fr));
      gap: var(--space-16) var(--space-8);
    }
    figure {
      display: grid;
      justify-items: center;
      gap: var(--space-4);
      font: var(--type-caption);
    }
  `,
})
export class ImagesPage {
  protected readonly names = NAMES.split(' ');
  protected readonly coverType = SpinnerType.COVER;
  protected readonly isCovered = signal(false);

  protected cover(): void {
    this.isCovered.set(true);
    setTimeout(() => this.isCovered.set(false), 3000);
  }
}
