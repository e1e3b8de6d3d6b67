import { readFile, rm, writeFile } from 'node:fs/promises';
import { basename, join } from 'node:path';
import { type OutputChunk, rolldown } from 'rolldown';
import { angular } from './run.ts';

/** What the first screen is made of, for who has signed in and for who has not. */
const ownerArea = ['src/app/core/routing/main.module.ts', 'src/app/home/home.module.ts'];
const guestArea = ['src/app/auth/auth.module.ts'];
/** What a guest needs next, on the way in. */
const wayIn = [
  'src/app/core/start/listeners.service.ts',
  'src/app/core/start/late-start.service.ts',
  'src/app/auth/pages/otp/otp.component.ts',
  'src/app/auth/pages/puk/puk.component.ts',
  'src/app/auth/pages/push-notification/push-notification.component.ts',
  'src/app/auth/biometric.module.ts',
];
const ownerKey = 'parent_session';

interface Output {
  readonly entryPoint?: string;
  readonly imports: readonly { readonly path: string; readonly kind: string }[];
}
type Outputs = Readonly<Record<string, Output>>;

/**
 * A production build for phones and web sites. The first screen comes in a few files instead of fifty, and the start
 * page fetches them along with the app itself: each request costs a cheap phone several milliseconds.
 */
export async function buildApp(folder: string, ...options: string[]): Promise<void> {
  await angular('build', 'app', '--output-path', folder, '--stats-json', ...options);
  const report = join(folder, 'browser-stats.json');
  const { outputs }: { outputs: Outputs } = JSON.parse(await readFile(report, 'utf8'));
  await rm(report);

  const site = join(folder, 'browser');
  const main = fileOf('src/main.ts', outputs);
  const owner = filesOf(ownerArea, outputs);
  const guest = filesOf(guestArea, outputs);
  const common = (files: ReadonlySet<string>) => new Set([...owner].filter((file) => files.has(file)));
  const chunks = await pack(site, main, {
    first: common(guest),
    next: common(filesOf(wayIn, outputs)),
    owner,
    guest,
  });

  const start = chunks.find(({ isEntry }) => isEntry)?.fileName ?? main;
  const areas = ['owner', 'guest'].map((area) => filesWith(area, chunks).filter((file) => file !== start));
  const script = `(${fetchFirstArea})(${[ownerKey, ...areas].map((value) => JSON.stringify(value)).join()})`;
  const page = join(site, 'index.html');
  const html = (await readFile(page, 'utf8')).replaceAll(main, start);
  await writeFile(
    page,
    html.replace(/<base [^>]*>/, (base) => `${base}<script>${script}</script>`),
  );
}

/** Joins the files of each area in one, in the order of the areas, and leaves the rest apart. */
async function pack(
  site: string,
  main: string,
  areas: Readonly<Record<string, ReadonlySet<string>>>,
): Promise<OutputChunk[]> {
  const names = Object.keys(areas);
  const groups = names.map((name, index) => ({
    name,
    test: (id: string) => areas[name].has(basename(id)),
    priority: names.length - index,
  }));
  const build = await rolldown({
    input: { main: join(site, main) },
    preserveEntrySignatures: 'allow-extension',
    checks: { ineffectiveDynamicImport: false },
  });
  const { output } = await build.generate({
    minify: { mangle: false, compress: false },
    entryFileNames: '[name]-[hash].js',
    chunkFileNames: ({ name }) => `${name.replace(/-[\w-]{8}$/, '')}-[hash].js`,
    codeSplitting: { groups: [{ name: 'main', tags: ['$initial'], priority: names.length + 1 }, ...groups] },
  });
  await build.close();

  const chunks = output.filter((file) => file.type === 'chunk');
  const packed = chunks.flatMap(({ moduleIds }) => moduleIds).filter((id) => !id.startsWith('\0'));
  await Promise.all(packed.map((file) => rm(file)));
  await Promise.all(chunks.map(({ fileName, code }) => writeFile(join(site, fileName), code)));
  return chunks;
}

/** The files of a packed area and of everything that it can't do without. */
function filesWith(area: string, chunks: readonly OutputChunk[]): string[] {
  const files = new Set(chunks.filter(({ name }) => name === area).map(({ fileName }) => fileName));
  for (const file of files) {
    chunks.find(({ fileName }) => fileName === file)?.imports.forEach((imported) => files.add(imported));
  }
  return [...files];
}

/** The files of the modules and of everything that they can't do without. */
function filesOf(modules: readonly string[], outputs: Outputs): ReadonlySet<string> {
  const files = new Set(modules.map((module) => fileOf(module, outputs)));
  for (const file of files) {
    for (const { path, kind } of outputs[file].imports) if (kind === 'import-statement') files.add(path);
  }
  return files;
}

function fileOf(module: string, outputs: Outputs): string {
  const file = Object.keys(outputs).find((name) => outputs[name].entryPoint === module);
  if (!file) throw new Error(`${module} has no file of its own in the build`);
  return file;
}

/** Runs in the start page, before the app. */
function fetchFirstArea(ownerKey: string, owner: readonly string[], guest: readonly string[]): void {
  for (const href of localStorage.getItem(ownerKey) === null ? guest : owner) {
    document.head.append(Object.assign(document.createElement('link'), { rel: 'modulepreload', href }));
  }
}
