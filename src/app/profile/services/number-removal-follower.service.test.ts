/*
 * Checks how the follower judges a removal and what it does afterwards, with the account, session
 * and widget services replaced by stubs. The list of the account is a variable that a case fills
 * before asking, and the effects of a refresh are read from two spies.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, of } from 'rxjs';
import { RelatedPartyApiService } from '../../core/account/related-party-api.service';
import { RelatedPartyService } from '../../core/account/related-party.service';
import { SessionService } from '../../core/session/session.service';
import { OpenOrder, OrderKind } from '../../core/tables/orders';
import { WidgetsService } from '../../device/widgets/widgets.service';
import { NumberRemovalFollowerService } from './number-removal-follower.service';

const OWNER = '671111111';
const MUM = '672222222';
const order: OpenOrder = {
  id: '1',
  kind: OrderKind.REMOVAL,
  number: MUM,
  owner: OWNER,
  subject: '',
  startedAt: 0,
};

describe('NumberRemovalFollowerService', () => {
  // Answers null, which makes the follower go on to `initChanges`, so the stub below needs that
  // method too.
  const deletePhoneData = vi.fn(() => of(null));
  const setSession = vi.fn();
  let record: unknown;

  const open = () => {
    // The widgets stub knows only `deleteNumberMA`, so these cases run on the branch for platforms
    // other than iOS.
    TestBed.configureTestingModule({
      providers: [
        { provide: RelatedPartyApiService, useValue: { read: () => of(record) } },
        { provide: RelatedPartyService, useValue: { deletePhoneData, initChanges: () => undefined } },
        { provide: SessionService, useValue: { getSession: () => MUM, setSession } },
        { provide: WidgetsService, useValue: { deleteNumberMA: () => undefined } },
      ],
    });
    return TestBed.inject(NumberRemovalFollowerService);
  };

  // The list writes numbers with 380 in front and the order does not, yet 380672222222 must count
  // as 672222222. A missing list gives null, not true: no answer is no proof of removal.
  it.each([
    ['is no longer listed', { relatedParty: [{ id: `380${OWNER}` }] }, true],
    ['is still listed', { relatedParty: [{ id: `380${MUM}` }] }, false],
    ['cannot be looked for', null, null],
  ])('knows by the list of the account what became of it: the number %s', async (_what, answer, isDone) => {
    record = answer;
    expect(await firstValueFrom(open().findOut(order))).toBe(isDone);
  });

  it('lets nothing be asked for a number that has gone, and for no other', () => {
    const follower = open();
    follower.refresh(order, null);
    expect(setSession).not.toHaveBeenCalled();
    follower.refresh(order, true);
    // The session stands on the removed number, so it has to move to the owner.
    expect(setSession).toHaveBeenCalledExactlyOnceWith({ id: OWNER });
    expect(deletePhoneData).toHaveBeenCalledExactlyOnceWith({ id: `380${MUM}` });
  });
});
