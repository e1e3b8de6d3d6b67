/**
 * Everything that shows whether the project works: `npm test`. The journeys also run at other paces, with a page four
 * times slower and answers that take 300 ms: `npm test -- --processor 4 --answer 300`.
 */
import { mkdirSync, readFileSync, rmSync } from 'node:fs';
import { parseArgs } from 'node:util';
import { provideChromium } from './chromium.ts';
import './prepare.ts';
import { run } from './run.ts';
import { runSideBySide } from './side-by-side.ts';

interface Count {
  readonly passed: number;
  readonly failed: number;
}

const reports = 'dist/reports';
const unitReport = `${reports}/unit.json`;
const phoneReport = `${reports}/unit-phone.json`;
const journeyReport = `${reports}/journeys.json`;

const { values: pace } = parseArgs({
  options: { processor: { type: 'string', default: '1' }, answer: { type: 'string', default: '0' } },
});
process.env['JOURNEY_PROCESSOR'] = pace.processor;
process.env['JOURNEY_ANSWER'] = pace.answer;
process.env['PLAYWRIGHT_JSON_OUTPUT_FILE'] = journeyReport;
process.env['CAP_TELEMETRY_DISABLED'] = '1';
process.env['CHROMIUM'] = provideChromium();

// the reports of earlier runs must not be counted
rmSync(reports, { recursive: true, force: true });
mkdirSync(reports, { recursive: true });

const started = Date.now();
console.log('── Lint, unit tests and builds ──');
const unitTests =
  'node node_modules/@angular/cli/bin/ng.js test --watch=false --reporters=dot --reporters=json';
const failures = await runSideBySide({
  Builds: 'node scripts/build-for-journeys.ts',
  'Unit tests': `${unitTests} --output-file=${unitReport}`,
  // Run apart from the others, as plugins look for the phone when their module is loaded.
  'Unit tests on a phone’s bridge': `${unitTests} --output-file=${phoneReport} --configuration=native`,
  Lint: 'node scripts/lint.ts',
});

console.log('\n── Journeys ──');
// on a busy computer a journey may fail by chance: it gets a second try, and is named
const journeys = ['test', '--retries=1', '--reporter=list,json'];
await run(process.execPath, 'node_modules/@playwright/test/cli.js', ...journeys).catch((error: Error) => {
  console.error(error.message);
  failures.push('Journeys');
});

const counts: Readonly<Record<string, Count | undefined>> = {
  'Unit tests': countUnitTests(unitReport),
  'Unit tests on a phone’s bridge': countUnitTests(phoneReport),
  Journeys: countJourneys(),
};
let passed = 0;
let failed = 0;
for (const step of new Set([...Object.keys(counts), ...failures])) {
  const count = counts[step];
  passed += count?.passed ?? 0;
  // a step that fails without a failed test, such as a build, counts as one
  failed += Math.max(count?.failed ?? 0, failures.includes(step) ? 1 : 0);
}
if (failures.length) console.log(`\n✗ ${failures.join(', ')}`);
console.log(`\n${passed} passed, ${failed} failed in ${Math.round((Date.now() - started) / 1000)} s`);
process.exitCode = failed ? 1 : 0;

function countUnitTests(report: string): Count {
  const { numPassedTests = 0, numFailedTests = 1 } = read(report);
  return { passed: numPassedTests, failed: numFailedTests };
}

function countJourneys(): Count {
  const { expected = 0, unexpected = 1, flaky = 0 } = read(journeyReport).stats ?? {};
  if (flaky) console.log(`${flaky} passed at the second try only: mend them`);
  return { passed: expected + flaky, failed: unexpected };
}

/** The figures of a report; none if it was never written. */
function read(report: string) {
  try {
    return JSON.parse(readFileSync(report, 'utf8'));
  } catch {
    return {};
  }
}
