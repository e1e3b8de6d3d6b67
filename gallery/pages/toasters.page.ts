import { Component, inject } from '@angular/core';
import { RkButtonComponent } from '../../src/app/kit/button/rk-button.component';
import { RkToasterComponent } from '../../src/app/kit/toaster/rk-toaster.component';
import { ToasterHeaderPosition, ToasterType } from '../../src/app/kit/toaster/toaster-options';
import { ToasterService } from '../../src/app/kit/toaster/toaster.service';

/** `?show=error` shows that toaster at once, for pictures. */
@Component({
  selector: 'gallery-toasters',
  imports: [RkButtonComponent, RkToasterComponent],
  template: `
    @for (type of types; track type) {
      <rk-toaster [type]="type" [content]="content" />
      <rk-button rk-tertiary (triggerClick)="show(type)">{{ type }}</rk-button>
    }
    <rk-toaster [type]="types[0]" [content]="content" [headerPosition]="top" />
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-12);
    }
  `,
})
export class ToastersPage {
  protected readonly types = Object.values(ToasterType);
  protected readonly top = ToasterHeaderPosition.TOP;
  protected readonly content = 'Не вдалося поповнити рахунок. <b>Гроші не списано</b>, спробуйте ще раз.';
  private readonly toasters = inject(ToasterService);

  constructor() {
    const type = this.types.find((name) => name === new URLSearchParams(location.search).get('show'));
    if (type) this.show(type);
  }

  protected show(type: ToasterType): void {
    this.toasters.init({ type, content: this.content });
  }
}
