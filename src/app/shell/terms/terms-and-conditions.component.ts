import { Component, booleanAttribute, inject, input } from '@angular/core';
import { SafeHtml } from '@angular/platform-browser';
import { TranslatePipe } from '@ngx-translate/core';
import { RkButtonComponent } from '../../kit/button/rk-button.component';
import { DrawerRef } from '../../kit/drawer/drawer-ref';
import { RkStickyWrapperComponent } from '../../kit/layout/rk-sticky-wrapper.component';

/** Body of a drawer with a long text: terms of use, a draft contract, a notice. */
@Component({
  selector: 'app-terms-and-conditions',
  imports: [RkButtonComponent, RkStickyWrapperComponent, TranslatePipe],
  template: `
    @if (termsTemplateHtml(); as contract) {
      <div class="terms contract" [innerHTML]="contract"></div>
    } @else {
      <div class="terms" [innerHTML]="terms() | translate"></div>
    }
    @if (isShowButton()) {
      <rk-sticky-wrapper>
        <rk-button actions rk-tertiary (triggerClick)="drawer?.dismiss()">{{
          'buttons.ok' | translate
        }}</rk-button>
      </rk-sticky-wrapper>
    } @else {
      <div class="end"></div>
    }
  `,
  styles: `
    :host {
      display: block;
      padding: 0 var(--space-16);
    }

    .terms {
      display: grid;
      gap: var(--space-12);
      color: var(--color-text-muted);
      font: var(--type-small);
      overflow-wrap: anywhere;
    }

    .contract {
      display: block;
      overflow-x: auto;

      ::ng-deep > * + * {
        margin-top: var(--space-12);
      }

      /* the contract's markup hides the parts that do not apply with this class */
      ::ng-deep .hidden {
        display: none;
      }
    }

    .end {
      height: calc(var(--sab) + var(--space-16));
    }
  `,
})
export class TermsAndConditionsComponent {
  /** A translation key, or the text itself with its markup. */
  readonly terms = input('');
  /** A contract that its opener filled in and vouches for; shown in place of the terms. */
  readonly termsTemplateHtml = input<SafeHtml | string>();
  readonly isShowButton = input(false, { transform: booleanAttribute });

  protected readonly drawer = inject(DrawerRef, { optional: true });
}
