import { TestBed } from '@angular/core/testing';
import { outcome, setUpRoad, signIn } from '../../core/middleware/testing/road';
import { BlockService } from './block.service';

describe('BlockService', () => {
  beforeEach(() => vi.useFakeTimers({ now: new Date(2026, 2, 1) }));
  afterEach(() => vi.useRealTimers());

  it('asks for no more money once a barring is paid for, however long the payment took', async () => {
    const { server } = setUpRoad();
    signIn(server);
    const barring = { serviceCode: 'FRBLKFIN', name: 'Blocked', description: 'Pay {{cost}}' };
    server.answer = ({ headers }) =>
      headers['profile'] === 'PRODUCT-BASED-DATA'
        ? { id: '1', characteristics: { graceBarring: true, graceBarrings: [barring] } }
        : [];
    const blocks = TestBed.inject(BlockService);
    await outcome(blocks.getBlocks());
    await vi.advanceTimersByTimeAsync(180_000);
    const issue = { title: 'Blocked', serviceCode: 'FRBLKFIN', issueID: 'blocking-FRBLKFIN' };
    await outcome(blocks.updateBlockingDBData(issue));
    expect(await outcome(blocks.getBlocks())).toMatchObject({ graceBarrings: [{ isActionDone: true }] });
  });
});
