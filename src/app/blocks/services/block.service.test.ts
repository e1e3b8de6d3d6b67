import { TestBed } from '@angular/core/testing';
import { outcome, setUpRoad, signIn } from '../../core/middleware/testing/road';
import { LinkKey } from '../../core/tables/link-key';
import { BlockService } from './block.service';

describe('BlockService', () => {
  beforeEach(() => vi.useFakeTimers({ now: new Date(2026, 2, 1) }));
  afterEach(() => vi.useRealTimers());

  it('remembers that a barring was lifted by hand, however long that took', async () => {
    const { server } = setUpRoad();
    signIn(server);
    const barring = { serviceCode: 'FRPGRACE', name: 'Blocked', description: 'Lift it' };
    server.answer = ({ headers }) =>
      headers['profile'] === 'PRODUCT-BASED-DATA'
        ? { id: '1', characteristics: { graceBarring: true, graceBarrings: [barring] } }
        : [];
    const blocks = TestBed.inject(BlockService);
    await outcome(blocks.getBlocks());
    await vi.advanceTimersByTimeAsync(180_000);
    const issue = { title: 'Blocked', serviceCode: 'FRPGRACE', issueID: 'blocking-FRPGRACE' };
    await outcome(blocks.updateBlockingDBData(issue, LinkKey.E_OK_POST_GRACE_BLOCKING_REMOVE_SUCCESS));
    expect(await outcome(blocks.getBlocks())).toMatchObject({ graceBarrings: [{ isActionDone: true }] });
  });
});
