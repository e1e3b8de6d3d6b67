/*
 * Checks what `handleClose` does with the stored progress and with an open question. The table
 * answers any question with the primary button and looks at navigation and `clear`; the last test
 * keeps the question open while the step changes behind it.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/common';
import { NEVER, of } from 'rxjs';
import { MigrationMemoryService } from '../../core/account/migration-memory.service';
import { Question, QuestionDrawerService } from '../../core/common/question-drawer.service';
import { WordingService } from '../../core/settings/wording.service';
import { PrpToPopMigrationStep } from '../../core/tables/migration';
import { ModalRole } from '../../core/tables/modal-role';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { MigrationEndService } from './migration-end.service';
import { MigrationFlowService } from './migration-flow.service';

const { CREATE_ACCOUNT_NUMBER, ERROR, SIGNATURE, SIGNATURE_OTP } = PrpToPopMigrationStep;

describe('MigrationEndService', () => {
  // Progress is cleared only if the step is none of those left without a question and nothing was
  // submitted. The null row is not submitted either, but its progress is kept.
  it.each([
    { name: 'a contract that is not signed', step: SIGNATURE, isSubmitted: false, isForgotten: true },
    { name: 'an order on its way', step: SIGNATURE_OTP, isSubmitted: true, isForgotten: false },
    { name: 'a submitted order', step: CREATE_ACCOUNT_NUMBER, isSubmitted: true, isForgotten: false },
    { name: 'an error after the submission', step: ERROR, isSubmitted: true, isForgotten: false },
    { name: 'a page that still looks for its step', step: null, isSubmitted: false, isForgotten: false },
  ])('$name is forgotten by who leaves: $isForgotten', ({ step, isSubmitted, isForgotten }) => {
    const clear = vi.fn();
    const navigateRoot = vi.fn();
    // SUBMIT means leaving for the steps in this table; at REFILL it is CANCEL that leaves.
    const answer = of({ event: ModalRole.SUBMIT });
    TestBed.configureTestingModule({
      providers: [
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        { provide: MigrationFlowService, useValue: { step: () => step, errorKey: () => '', clear } },
        { provide: MigrationMemoryService, useValue: { isAfterSubmitStepResumptionInfo: isSubmitted } },
        { provide: NavController, useValue: { navigateRoot } },
        { provide: QuestionDrawerService, useValue: { ask: () => answer } },
        { provide: WordingService, useValue: { getWording: () => ({ name: '', link: '' }) } },
      ],
    });
    TestBed.inject(MigrationEndService).handleClose();
    // Leaving is expected in all rows, whether or not the progress is kept.
    expect(navigateRoot).toHaveBeenCalledOnce();
    expect(clear).toHaveBeenCalledTimes(isForgotten ? 1 : 0);
  });

  it('asks nobody to wait whose account has become ready meanwhile', () => {
    // A real signal is needed here, as the service turns the step into a stream that must emit
    // again on a change.
    const step = signal(CREATE_ACCOUNT_NUMBER);
    const outdated = vi.fn();
    const ask = ({ outdated$ }: Question) => {
      outdated$?.subscribe(outdated);
      // Never answering keeps the question open, so only `outdated$` could close it.
      return NEVER;
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: AnalyticsService, useValue: {} },
        { provide: MigrationFlowService, useValue: { step } },
        { provide: MigrationMemoryService, useValue: {} },
        { provide: NavController, useValue: {} },
        { provide: QuestionDrawerService, useValue: { ask } },
        { provide: WordingService, useValue: { getWording: () => ({ name: '', link: '' }) } },
      ],
    });
    TestBed.inject(MigrationEndService).handleClose();
    // The stream emits from an effect, which runs on a tick. Its first value is the step that was
    // asked about, and the service filters it out.
    TestBed.tick();
    expect(outdated).not.toHaveBeenCalled();
    // REFILL differs from the step at the time of the question, so the next tick reports it as
    // outdated.
    step.set(PrpToPopMigrationStep.REFILL);
    TestBed.tick();
    expect(outdated).toHaveBeenCalledOnce();
  });
});
