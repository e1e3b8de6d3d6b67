import type { CDPSession, Page } from '@playwright/test';

/** The memory after 50 rounds in percent of that after 5. */
export async function growth(page: Page, round: () => Promise<void>): Promise<number> {
  const session = await page.context().newCDPSession(page);
  const usedAfter = async (rounds: number) => {
    for (let count = 0; count < rounds; count++) await round();
    // a page that is still on its way out would count for one side only
    await page.waitForTimeout(1500);
    return memoryOf(session);
  };
  const early = await usedAfter(5);
  return ((await usedAfter(45)) / early) * 100;
}

interface HeapSnapshot {
  readonly snapshot: {
    readonly meta: { readonly node_fields: string[]; readonly node_types: [string[], ...unknown[]] };
  };
  readonly nodes: number[];
}

/** Everything that is kept, but for compiled code: the engine goes on compiling what is used often. */
async function memoryOf(session: CDPSession): Promise<number> {
  const chunks: string[] = [];
  const collect = ({ chunk }: { chunk: string }) => void chunks.push(chunk);
  session.on('HeapProfiler.addHeapSnapshotChunk', collect);
  await session.send('HeapProfiler.takeHeapSnapshot', { reportProgress: false });
  session.off('HeapProfiler.addHeapSnapshotChunk', collect);

  const { snapshot, nodes }: HeapSnapshot = JSON.parse(chunks.join(''));
  const { node_fields: fields, node_types: types } = snapshot.meta;
  const [type, size, code] = [fields.indexOf('type'), fields.indexOf('self_size'), types[0].indexOf('code')];
  let sum = 0;
  for (let node = 0; node < nodes.length; node += fields.length) {
    if (nodes[node + type] !== code) sum += nodes[node + size];
  }
  return sum;
}
