import type { CDPSession, Page } from '@playwright/test';

/** How much the memory grows: the use after 50 rounds, in percent of that after 5. */
export async function growth(page: Page, round: () => Promise<void>): Promise<number> {
  const session = await page.context().newCDPSession(page);
  const usedAfter = async (rounds: number) => {
    for (let count = 0; count < rounds; count++) await round();
    // a page that is still leaving would be counted, and the browser keeps it until a few frames later
    await page.waitForTimeout(1500);
    await page.evaluate(drawFrames, 3);
    return memoryOf(session);
  };
  await page.evaluate(writeNumbers);
  const early = await usedAfter(5);
  return ((await usedAfter(45)) / early) * 100;
}

interface HeapSnapshot {
  readonly snapshot: {
    readonly meta: { readonly node_fields: string[]; readonly node_types: [string[], ...unknown[]] };
  };
  readonly nodes: number[];
  readonly strings: string[];
}

/** Runs in the browser. Fills its table of written numbers, which would grow between the measurements. */
function writeNumbers(): void {
  for (let number = 0; number < 10_000; number++) String(number);
}

/** Runs in the browser: waits for this many frames. */
async function drawFrames(count: number): Promise<void> {
  for (let frame = 0; frame < count; frame++) await new Promise(requestAnimationFrame);
}

/** Memory that the browser uses for itself, such as compiled code. It is not counted. */
const BROWSERS_OWN = ['code', 'hidden', 'native', 'object shape', 'synthetic'];
/** Elements and texts count, although the browser lists them as its own. */
const ELEMENT = /^<|^SVG\w+Element$|^Text$|^Comment$/;

/** What the page itself holds. */
async function memoryOf(session: CDPSession): Promise<number> {
  const chunks: string[] = [];
  const collect = ({ chunk }: { chunk: string }) => void chunks.push(chunk);
  session.on('HeapProfiler.addHeapSnapshotChunk', collect);
  await session.send('HeapProfiler.takeHeapSnapshot', { reportProgress: false });
  session.off('HeapProfiler.addHeapSnapshotChunk', collect);

  const { snapshot, nodes, strings }: HeapSnapshot = JSON.parse(chunks.join(''));
  const { node_fields: fields, node_types: types } = snapshot.meta;
  const [type, name, size] = ['type', 'name', 'self_size'].map((field) => fields.indexOf(field));
  const browsersOwn = BROWSERS_OWN.map((name) => types[0].indexOf(name));
  let sum = 0;
  for (let node = 0; node < nodes.length; node += fields.length) {
    const isOwn = !browsersOwn.includes(nodes[node + type]) || ELEMENT.test(strings[nodes[node + name]]);
    if (isOwn) sum += nodes[node + size];
  }
  return sum;
}
