import { Component, booleanAttribute, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { RkButtonComponent } from '../../kit/button/rk-button.component';
import { DrawerRef } from '../../kit/drawer/drawer-ref';
import { RkImageComponent } from '../../kit/image/rk-image.component';

/** From so many characters on, the text is written smaller. */
const LONG = 250;

/** Explains something in a drawer: a picture, a title, a text and a button that closes it. */
@Component({
  selector: 'app-info',
  imports: [RkButtonComponent, RkImageComponent, TranslatePipe],
  template: `
    @if (icon()) {
      <rk-image [name]="icon()" />
    }
    @if (infoTitle()) {
      <h2>{{ infoTitle() }}</h2>
    }
    <p [class.long]="isLong()" [innerHTML]="infoDescription()"></p>
    @if (primaryButtonText()) {
      <rk-button rk-primary (triggerClick)="close()">{{ primaryButtonText() | translate }}</rk-button>
    }
    @if (tertiaryButtonText()) {
      <rk-button rk-tertiary (triggerClick)="close()">{{ tertiaryButtonText() | translate }}</rk-button>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--space-16);
      align-items: center;
      padding: var(--space-16) var(--space-16) calc(var(--sab) + var(--space-16));
      text-align: center;
    }
    :host(.full) {
      min-height: 100%;
    }
    h2 {
      font: var(--type-heading);
    }
    p {
      font: var(--type-lead);
    }
    .long {
      font: var(--type-body);
    }
    rk-button {
      width: 100%;
      margin-top: auto;
    }
  `,
  host: { '[class.full]': 'isFullHeight()' },
})
export class InfoComponent {
  readonly icon = input('');
  /** The title as it is to be read, not a translation key. */
  readonly infoTitle = input('');
  /** May hold markup. */
  readonly infoDescription = input.required<string>();
  readonly primaryButtonText = input('');
  readonly tertiaryButtonText = input('');
  readonly isFullHeight = input(false, { transform: booleanAttribute });

  private readonly drawer: DrawerRef = inject(DrawerRef);

  protected readonly isLong = computed(() => this.infoDescription().length > LONG);

  protected close(): void {
    this.drawer.dismiss();
  }
}
