/**
 * Everything that shows whether the project works: `npm test`. The journeys also run at other paces, with a page four
 * times slower and answers that take 300 ms: `npm test -- --processor 4 --answer 300`.
 */
import { readFileSync, rmSync } from 'node:fs';
import { parseArgs } from 'node:util';
import { provideChromium } from './chromium.ts';
import './prepare.ts';
import { angular, run } from './run.ts';

interface Count {
  readonly passed: number;
  readonly failed: number;
}

const unitReport = 'test-results/unit.json';
const journeyReport = 'test-results/journeys.json';
const counts: Count[] = [];

const { values: pace } = parseArgs({
  options: { processor: { type: 'string', default: '1' }, answer: { type: 'string', default: '0' } },
});
process.env['JOURNEY_PROCESSOR'] = pace.processor;
process.env['JOURNEY_ANSWER'] = pace.answer;
process.env['PLAYWRIGHT_JSON_OUTPUT_FILE'] = journeyReport;
process.env['CAP_TELEMETRY_DISABLED'] = '1';

await step('Lint', () => run('npm', 'run', '--silent', 'lint'));
await unitTests('Unit tests');
// Plugins look for the phone when they are loaded, so these files share no loaded module with others.
await unitTests('Unit tests on a phone’s bridge', '--configuration=native');
await step(
  'Production build and journeys',
  async () => {
    process.env['CHROMIUM'] = provideChromium();
    // a busy machine may let one miss its time: it gets a second try, and is named
    const options = ['--retries=1', '--reporter=list,json'];
    await run(process.execPath, 'node_modules/@playwright/test/cli.js', 'test', ...options);
  },
  () => {
    const { expected, unexpected, flaky } = read(journeyReport).stats;
    if (flaky) console.log(`${flaky} passed at the second try only: mend them`);
    return { passed: expected + flaky, failed: unexpected };
  },
);

const passed = counts.reduce((sum, count) => sum + count.passed, 0);
const failed = counts.reduce((sum, count) => sum + count.failed, 0);
console.log(`\n${passed} passed, ${failed} failed`);
process.exitCode = failed ? 1 : 0;

function unitTests(title: string, ...options: string[]): Promise<void> {
  const reporters = ['--reporters=default', '--reporters=json', `--output-file=${unitReport}`];
  return step(
    title,
    () => angular('test', '--watch=false', ...reporters, ...options),
    () => {
      const { numPassedTests, numFailedTests } = read(unitReport);
      return { passed: numPassedTests, failed: numFailedTests };
    },
  );
}

/** A step that fails without a failed test to show for it counts as one. */
async function step(title: string, work: () => Promise<void>, count?: () => Count): Promise<void> {
  console.log(`\n── ${title} ──`);
  const started = Date.now();
  const isDone = await work().then(
    () => true,
    (error: Error) => console.error(error.message),
  );
  const tests = countOf(count);
  counts.push(isDone ? tests : { ...tests, failed: Math.max(tests.failed, 1) });
  console.log(`${title}: ${isDone ? 'done' : 'FAILED'} in ${Math.round((Date.now() - started) / 1000)} s`);
}

function countOf(count?: () => Count): Count {
  try {
    return count?.() ?? { passed: 0, failed: 0 };
  } catch {
    return { passed: 0, failed: 1 };
  }
}

/** Reads a report once, so that no run ever counts the tests of an earlier one. */
function read(report: string) {
  const content = JSON.parse(readFileSync(report, 'utf8'));
  rmSync(report);
  return content;
}
