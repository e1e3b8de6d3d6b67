/** Whatever can be checked without running the app: `npm run lint`. */
import { runSideBySide } from './side-by-side.ts';

const failed = await runSideBySide({
  Code: 'eslint . --cache --cache-strategy content --cache-location node_modules/.cache/eslint',
  Formatting: 'prettier --check --cache --cache-strategy content .',
  Imports: 'depcruise src gallery middleware --config --output-type err-long',
  'Types of the tools': 'tsc -p tsconfig.node.json',
  Texts: 'node scripts/check-texts.ts',
});
process.exitCode = failed.length ? 1 : 0;
