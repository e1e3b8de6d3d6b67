/*
 * Checks how `wordingOf` turns a refused request into the key of a text. A row gives the key of
 * the refusal, whether the operator has words for it, and the key that is expected. The stub of
 * the wording service answers `hasOperatorWords` from the row, while its `choose` hands back the
 * second argument, the usual text.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { MigrationMemoryService } from '../../core/account/migration-memory.service';
import { StatisticService } from '../../core/account/statistic.service';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { DiiaLinkService } from '../../verification/services/diia-link.service';
import { MigrationFlowService } from './migration-flow.service';
import { MigrationReminderService } from './migration-reminder.service';
import { ProjectOfContractService } from './project-of-contract.service';

const DEBT = 'error.order.blocking.service.exist';

// The first two rows differ only in `isWorded`: with the operator's words the key comes back
// unchanged, without them `MIGRATION_REFUSALS` replaces it. The third key gets through to
// `choose`, and so ends at the default.
it.each([
  { errorKey: DEBT, isWorded: true, key: DEBT },
  { errorKey: DEBT, isWorded: false, key: 'migrationPrpToPopAccountHasCriticalBarring' },
  { errorKey: 'error.unheard.of', isWorded: false, key: 'migrationPrpToPopErrorDefault' },
])('a refusal ($errorKey) that the operator has worded ($isWorded) is told by $key', (refusal) => {
  const { errorKey, isWorded, key } = refusal;
  // the app has a text for the same refusal, too, but it is about buying a number
  const wording = { hasOperatorWords: () => isWorded, choose: (_: unknown, usual: string) => usual };
  // Empty objects are enough here, as the constructor only subscribes to the account and
  // `wordingOf` asks nothing but the wording.
  TestBed.configureTestingModule({
    providers: [
      { provide: AnalyticsService, useValue: {} },
      { provide: DiiaLinkService, useValue: {} },
      { provide: MigrationMemoryService, useValue: {} },
      { provide: MigrationReminderService, useValue: {} },
      { provide: ProjectOfContractService, useValue: {} },
      {
        provide: SessionService,
        useValue: { selectedAccount$: of(null), getParentSession: () => '970000001' },
      },
      { provide: StatisticService, useValue: {} },
      { provide: WordingService, useValue: wording },
    ],
  });
  // The body is JSON text and not an object, so `readFailure` has to parse it before a key can be
  // found.
  const failure = { status: 400, error: JSON.stringify({ errorKey }) };
  expect(TestBed.inject(MigrationFlowService).wordingOf(failure)).toBe(key);
});
