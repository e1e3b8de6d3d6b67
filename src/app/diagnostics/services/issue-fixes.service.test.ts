/*
 * Checks that lifting a block has its effects only while the number it was ordered for is still in
 * use. `IssueFixesService` runs against stubs for the session, the block calls and the texts,
 * while the ledger, the asked number and the block orders are not replaced. The variable `number`
 * is the session that the code sees, so the test switches accounts by assigning it and then
 * emitting `selectedAccount$`.
 */
import { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { NavController } from '@ionic/angular/nav-controller';
import { Subject, of } from 'rxjs';
import { AddonsPresentationService } from '../../addons/services/addons-presentation.service';
import { ConfirmationService } from '../../addons/services/confirmation.service';
import { BlockService } from '../../blocks/services/block.service';
import { EOkService } from '../../core/account/e-ok.service';
import { EventStatusService } from '../../core/account/event-status.service';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { OrderWordsService } from '../../core/orders/order-words.service';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { EOkAction } from '../../core/tables/e-ok';
import { ProcessStatus } from '../../core/tables/process';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { IssueFixesService } from './issue-fixes.service';
import { PackageActionsService } from './package-actions.service';
import { PpmService } from './ppm.service';

describe('IssueFixesService', () => {
  const changeBarringService = vi.fn();
  const updateBlockingDBData = vi.fn(() => of(null));
  // Records `OrderWordsService.tell`. The toast that the fixes service shows itself goes to a stub
  // that does nothing, so it is not counted here.
  const told = vi.fn();
  const selectedAccount$ = new Subject<void>();
  let number: string;

  beforeEach(() => {
    vi.clearAllMocks();
    number = '671112233';
    // Empty objects are enough for the `inject()` calls at construction. A method called on one of
    // them would throw a TypeError.
    const unused: Type<unknown>[] = [
      AddonsPresentationService,
      ConfirmationService,
      EOkService,
      EventStatusService,
      NavController,
      PackageActionsService,
      PpmService,
    ];
    // `IssueFixesService` has to be listed, because it is declared with `autoProvided: false`.
    TestBed.configureTestingModule({
      providers: [
        IssueFixesService,
        ...unused.map((provide) => ({ provide, useValue: {} })),
        { provide: AnalyticsService, useValue: { logEvent: () => undefined } },
        { provide: BlockService, useValue: { changeBarringService, updateBlockingDBData } },
        provideMemoryStorage(new Map()),
        { provide: CachedRowWriterService, useValue: { distrust: () => undefined } },
        { provide: OrderWordsService, useValue: { tell: told } },
        {
          provide: SessionService,
          useValue: {
            getHandPickedAccount: () => null,
            // Reads the variable at each call, so a later assignment changes the answer without a
            // new stub.
            getSession: () => number,
            getParentSession: () => '671112233',
            selectedAccount$,
          },
        },
        { provide: TranslateService, useValue: { instant: (key: string) => key } },
        { provide: ToasterService, useValue: { init: () => undefined } },
        { provide: WordingService, useValue: { getWording: () => ({ link: '' }) } },
      ],
    });
  });

  it('a block that was lifted is marked and told of for its own number only', () => {
    const fixes = TestBed.inject(IssueFixesService);
    const issue = { title: 'Blocked', action: EOkAction.REMOVE_BARRING, serviceCode: 'FRPGRACE' };
    // The first round stays on the number of the order, the second moves to another one before the
    // answer comes.
    for (const shown of ['671112233', '671112244']) {
      const answer$ = new Subject();
      changeBarringService.mockReturnValueOnce(answer$);
      // Set back before `fix`, because the order takes its number when it starts.
      number = '671112233';
      fixes.fix(issue);
      number = shown;
      // Emitted in both rounds: a signal without a change of number must leave the order running.
      selectedAccount$.next();
      answer$.next({ status: ProcessStatus.FINISHED });
      // Completion ends the first order. If it were still under way, the second `fix` would be
      // ignored and the count of 2 below would not be reached.
      answer$.complete();
    }
    expect(changeBarringService).toHaveBeenCalledTimes(2);
    // Both orders were sent, but only the first round may mark its block as lifted.
    expect(updateBlockingDBData).toHaveBeenCalledOnce();
    expect(told).toHaveBeenCalledExactlyOnceWith(
      expect.objectContaining({ number: '671112233' }),
      expect.anything(),
    );
  });
});
