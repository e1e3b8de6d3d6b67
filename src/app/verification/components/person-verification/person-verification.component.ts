/*
 * Leads a person through verification as a small state machine: the step signal decides whether
 * the template shows Diia, BankID or the choice between them. The first step comes from what the
 * host already knows, and later ones from the choice, the back key or a child that asks for the
 * choice again. The children get the same host, so document, flow and event parameters come from
 * one place. Leaving goes through the Diia component while that is shown, and otherwise straight
 * to the host.
 */
import { Component, DestroyRef, OnInit, inject, input, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { onBackButton } from '../../../core/common/back-button';
import { DocumentSource } from '../../../core/tables/product-order';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { PersonVerifyEvent } from '../../../device/analytics/tables/verification-event';
import { focusHeadings } from '../../../shell/page/heading-focus';
import { WhatUNeedAction } from '../../../shell/step-list/step-list-item';
import { DiiaAppService } from '../../services/diia-app.service';
import { PersonVerification } from '../../services/person-verification';
import { PersonVerificationHost } from '../../services/verification-host';
import { VerificationMethod } from '../../tables/person';
import { BankIdComponent } from '../bank-id/bank-id.component';
import { DiiaComponent } from '../diia/diia.component';
import { VerificationMethodSelectionComponent } from './verification-method-selection.component';

const { BANK_ID, DIIA, METHOD_SELECTION } = VerificationMethod;

/** Finds out who somebody is, by Diia or BankID: two roads to one verified person. */
@Component({
  selector: 'app-person-verification',
  imports: [BankIdComponent, DiiaComponent, VerificationMethodSelectionComponent],
  template: `
    @switch (step()) {
      @case (methods.DIIA) {
        <app-diia
          [host]="host()"
          [isChosen]="!!host().bankId"
          (triggerVerificationMethodSelection)="step.set(methods.METHOD_SELECTION)"
        />
      }
      @case (methods.BANK_ID) {
        <app-bank-id
          [host]="host()"
          (triggerVerificationMethodSelection)="step.set(methods.METHOD_SELECTION)"
        />
      }
      @default {
        <app-verification-method-selection
          [wordings]="host().wordings.methodSelection"
          (triggerSelection)="handleMethodSelection($event)"
          (triggerCancel)="handleResetRegistration()"
        />
      }
    }
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      flex-direction: column;
    }
  `,
})
export class PersonVerificationComponent implements OnInit, PersonVerification {
  readonly host = input.required<PersonVerificationHost>();
  /** The way that was chosen already, for somebody who comes back from Diia. */
  readonly currentStep = input<VerificationMethod>();

  private readonly analytics = inject(AnalyticsService);
  private readonly app = inject(DiiaAppService);
  private readonly destroyRef = inject(DestroyRef);
  /**
   * Defined only while the template shows the Diia step, which is how leave tells the two cases
   * apart.
   */
  private readonly diia = viewChild(DiiaComponent);

  protected readonly methods = VerificationMethod;
  protected readonly step = signal(METHOD_SELECTION);

  constructor() {
    focusHeadings(this.step);
    // the back key first leads back to the choice, and only from there out of the page
    onBackButton(() => {
      // Without a BankID configuration there was no choice to go back to, so the handler gives
      // false, as it does on the choice itself. In the other cases it sets the step and gives
      // undefined.
      const isChosen = !!this.host().bankId && this.step() !== METHOD_SELECTION;
      return isChosen && this.step.set(METHOD_SELECTION);
    });
  }

  ngOnInit(): void {
    const { bankId, document } = this.host();
    // A document that is already there outranks currentStep: its source decides, and a source
    // other than BankID shows Diia.
    if (document) return this.step.set(document.source === DocumentSource.BANK_ID ? BANK_ID : DIIA);
    // With no current step, a host with a BankID configuration starts at the choice, and one
    // without it goes straight to Diia.
    this.step.set(this.currentStep() ?? (bankId ? METHOD_SELECTION : DIIA));
    // Reported only when the flow starts at the choice; coming back to it later does not count as
    // another opening.
    if (this.step() === METHOD_SELECTION) this.logEvent(PersonVerifyEvent.VERIFY_PERSON_OPEN);
  }

  /**
   * Takes the person out on demand. The Diia component handles its own reset; on the other steps
   * the host is told at once.
   */
  leave(): void {
    const diia = this.diia();
    if (diia) diia.resetRegistration();
    else this.host().leave('wanted');
  }

  protected handleMethodSelection(action: WhatUNeedAction): void {
    // BankID needs no app on the phone, so it skips the check that Diia has to pass.
    if (action === WhatUNeedAction.BANK_ID) return this.choose(BANK_ID);
    this.app
      .isDiiaAvailable()
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((isAvailable) => {
        const { flow, eventParams } = this.host();
        // If Diia is missing, the step stays at the choice, so BankID can still be picked once the
        // install question is closed.
        if (isAvailable) this.choose(DIIA);
        else this.app.handleDiiaInstallModal(flow, eventParams).subscribe();
      });
  }

  protected handleResetRegistration(): void {
    this.logEvent(PersonVerifyEvent.VERIFY_PERSON_ACTION, { action: 'cancel' });
    this.host().leave('wanted');
  }

  private choose(method: VerificationMethod): void {
    this.logEvent(PersonVerifyEvent.VERIFY_PERSON_ACTION, { action: method });
    this.step.set(method);
  }

  private logEvent(name: string, params = {}): void {
    // The extra parameters are spread last, so they win over a host parameter of the same name.
    this.analytics.logEvent(name, { ...this.host().eventParams, ...params });
  }
}
