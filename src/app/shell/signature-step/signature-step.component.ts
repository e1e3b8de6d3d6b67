import { Component, computed, inject, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { LoanIcon } from '../../kit/icons/app-icons';
import { IconRegistry } from '../../kit/icons/icon-registry';
import { RkSignatureComponent } from '../../kit/signature/rk-signature.component';
import { InfoItemComponent } from '../info-item/info-item.component';
import { WhatUNeedBlockType } from '../step-list/step-list-item';
import { StepListComponent } from '../step-list/step-list.component';

/** The contract to read, and the place to sign it by hand. The flow around it keeps the signature and sends it. */
@Component({
  selector: 'app-signature-step',
  imports: [InfoItemComponent, RkSignatureComponent, StepListComponent, TranslatePipe],
  template: `
    <app-step-list
      [items]="[contract]"
      [type]="contractType"
      [isRippleDisabled]="false"
      (triggerClick)="triggerContractInfo.emit()"
    />
    <rk-signature
      [signaturePlaceholder]="'prp-to-pop-migration.steps.signature.sign-placeholder' | translate"
      (source)="triggerSignContent.emit($event)"
      (isError)="triggerSignError.emit($event)"
    />
    <app-info-item [text]="infoText()" />
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-16);
    }

    rk-signature {
      background: var(--color-surface);
    }
  `,
})
export class SignatureStepComponent {
  /** The signature as a PNG in a data address; an empty text once it was wiped out. */
  readonly triggerSignContent = output<string>();
  /** True if the drawing is too short for a signature. */
  readonly triggerSignError = output<boolean>();
  readonly triggerContractInfo = output();

  private readonly wording = inject(WordingService);

  protected readonly contractType = WhatUNeedBlockType.ACTION;
  protected readonly contract = {
    iconName: LoanIcon.name,
    title: 'prp-to-pop-migration.steps.signature.contract-info-card.title',
    description: 'prp-to-pop-migration.steps.signature.contract-info-card.description',
  };
  protected readonly infoText = computed(() => this.wording.getWording(LinkKey.SIGNATURE_HINT).link);

  constructor() {
    inject(IconRegistry).registerIcon([LoanIcon]);
  }
}
