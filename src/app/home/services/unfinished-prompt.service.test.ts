import { TestBed } from '@angular/core/testing';
import { NEVER, Observable, of, throwError } from 'rxjs';
import { VoiceType } from '../../assistant/tables/voice';
import { MigrationMemoryService } from '../../core/account/migration-memory.service';
import { SessionService } from '../../core/session/session.service';
import { NumberRegistrationService } from '../../verification/services/number-registration.service';
import { RegistrationSideWorkService } from '../../verification/services/registration-side-work.service';
import { UnfinishedPromptService } from './unfinished-prompt.service';

interface Situation {
  readonly name: string;
  readonly session?: object;
  readonly isRequested?: boolean;
  readonly isRegisteredMeanwhile?: boolean;
  readonly isMigrating?: boolean;
  readonly answer?: Observable<unknown>;
  readonly asks: number;
  readonly says: VoiceType | null;
}

const { DIIA, PRP_TO_POP_MIGRATION } = VoiceType;

describe('UnfinishedPromptService', () => {
  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => void vi.useRealTimers());

  it.each<Situation>([
    { name: 'nothing', asks: 1, says: null },
    { name: 'nothing, before the operator has answered', answer: NEVER, asks: 1, says: null },
    { name: 'a document that was asked for', isRequested: true, asks: 1, says: DIIA },
    {
      name: 'a registration that was done elsewhere',
      isRequested: true,
      isRegisteredMeanwhile: true,
      asks: 1,
      says: null,
    },
    {
      name: 'a registration of which nothing is heard',
      isRequested: true,
      answer: throwError(() => new Error()),
      asks: 1,
      says: null,
    },
    {
      name: 'a contract, whatever else there is',
      isRequested: true,
      isMigrating: true,
      answer: NEVER,
      asks: 1,
      says: PRP_TO_POP_MIGRATION,
    },
    { name: 'a contract of the owner', session: {}, isMigrating: true, asks: 0, says: null },
    { name: 'a contract', session: { isParentSession: true, isPOP: true }, asks: 0, says: null },
  ])('$name: $says', (situation) => {
    const registration = {
      isRegistered: false,
      isNumberRegistrationFlowCanBeContinued: !!situation.isRequested,
      checkCustomerRegistration: vi.fn(() => {
        registration.isRegistered = !!situation.isRegisteredMeanwhile;
        return situation.answer ?? of({});
      }),
    };
    const markAddon = vi.fn(() => of(true));
    TestBed.configureTestingModule({
      providers: [
        { provide: MigrationMemoryService, useValue: { isResumptionInfo: !!situation.isMigrating } },
        { provide: NumberRegistrationService, useValue: registration },
        { provide: RegistrationSideWorkService, useValue: { markAddon } },
        { provide: SessionService, useValue: situation.session ?? { isParentSession: true } },
      ],
    });
    const said: (VoiceType | null)[] = [];
    TestBed.inject(UnfinishedPromptService)
      .find()
      .subscribe((type) => said.push(type));
    vi.advanceTimersByTime(5000);
    expect(said).toEqual([situation.says]);
    expect(registration.checkCustomerRegistration).toHaveBeenCalledTimes(situation.asks);
    expect(markAddon).toHaveBeenCalledTimes(situation.says === DIIA ? 1 : 0);
  });
});
