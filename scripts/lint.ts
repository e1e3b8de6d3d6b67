/** Whatever can be checked without running the app: `npm run lint`. */
import { runSideBySide } from './side-by-side.ts';

const failed = await runSideBySide({
  Code: 'eslint . --cache --cache-strategy content --cache-location node_modules/.cache/eslint',
  Imports: 'depcruise src gallery middleware --config --output-type err-long',
  Texts: 'node scripts/check-texts.ts',
  'Types of the tools': 'tsc -p tsconfig.node.json',
  Formatting: 'prettier --check --cache --cache-strategy content .',
});
process.exitCode = failed.length ? 1 : 0;
