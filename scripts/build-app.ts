import { readFile, rm, writeFile } from 'node:fs/promises';
import { basename, join } from 'node:path';
import { type OutputChunk, rolldown } from 'rolldown';
import { allLicences } from './licences.ts';
import { angular } from './run.ts';
import { buildWith } from './stand-in.ts';
import { finishStartPage, onMissingFile } from './start-page.ts';
import type { Variables } from './variables.ts';

/** The modules of the first screen, for signed-in subscribers and for guests. */
const ownerArea = [
  'src/app/start/routing/main.module.ts',
  'src/app/home/home.module.ts',
  'src/app/home/components/counters-details/counters-details.component.ts',
];
const guestArea = ['src/app/auth/auth.module.ts'];
/** What guests need next, to sign in. They must not have to load the whole home page for it. */
const wayIn = [
  'src/app/start/listeners.service.ts',
  'src/app/start/late-start.service.ts',
  'src/app/device/browser.service.ts',
  'src/app/kit/spinner/rk-spinner.component.ts',
  'src/app/auth/components/new-customer/new-customer.component.ts',
  'src/app/auth/services/session-end.service.ts',
  'src/app/auth/pages/otp/otp.component.ts',
  'src/app/auth/pages/puk/puk.component.ts',
  'src/app/auth/pages/push-notification/push-notification.component.ts',
  'src/app/auth/biometric.module.ts',
];
/** What the home page loads after the balance has shown. `npm run bench` lists files that are missing. */
const restOfHome = [
  'src/app/home/services/next-steps.service.ts',
  'src/app/home/components/home-cards/home-cards.component.ts',
  'src/app/home/components/home-feed/home-feed.component.ts',
  'src/app/home/components/home-voice/home-voice.component.ts',
  'src/app/home/components/e-ok-indication/e-ok-indication.component.ts',
  'src/app/start/listeners.service.ts',
  'src/app/start/late-start.service.ts',
];
const ownerKey = 'parent_session';

interface Output {
  readonly entryPoint?: string;
  readonly inputs: Readonly<Record<string, { readonly bytesInOutput: number }>>;
  readonly imports: readonly { readonly path: string; readonly kind: string }[];
}
type Outputs = Readonly<Record<string, Output>>;

/**
 * A production build for phones and web sites. The first screen comes in a few files instead of fifty, and the start
 * page fetches them along with the app itself: each request costs a cheap phone several milliseconds.
 */
export async function buildApp(folder: string, variables: Variables, ...options: string[]): Promise<void> {
  await angular('build', 'app', '--output-path', folder, '--stats-json', ...buildWith(variables), ...options);
  const report = join(folder, 'browser-stats.json');
  const { outputs }: { outputs: Outputs } = JSON.parse(await readFile(report, 'utf8'));
  await rm(report);

  const site = join(folder, 'browser');
  const main = fileOf('src/main.ts', outputs);
  const filesOf = (modules: readonly string[]) =>
    withImports(
      modules.map((module) => fileOf(module, outputs)),
      (file) =>
        outputs[file].imports.filter(({ kind }) => kind === 'import-statement').map(({ path }) => path),
    );
  const owner = filesOf(ownerArea);
  const guest = filesOf(guestArea);
  const way = filesOf(wayIn);
  const home = filesOf(restOfHome);
  const chunks = await pack(site, main, {
    first: common(owner, guest),
    next: common(owner, way),
    owner,
    // a file of its own, so that a guest does not load the home page, nor the home page the sign-in
    shared: common(home, new Set([...guest, ...way])),
    guest,
    home,
  });
  await writeFile(join(folder, 'files.json'), JSON.stringify(contentsOf(chunks, outputs)));

  const start = chunks.filter(({ isEntry }) => isEntry).map(({ fileName }) => fileName);
  const [ownerFiles, guestFiles] = ['owner', 'guest'].map((area) => {
    const files = chunks.filter(({ name }) => name === area).map(({ fileName }) => fileName);
    const all = withImports(files, (file) => chunks.find(({ fileName }) => fileName === file)?.imports ?? []);
    return [...all].filter((file) => !start.includes(file));
  });
  const page = join(site, 'index.html');
  const html = (await readFile(page, 'utf8')).replaceAll(main, start[0]);
  const startPage = { html, main: start[0], ownerKey, owner: ownerFiles, guest: guestFiles };
  await writeFile(page, finishStartPage(startPage, variables));
  const packed = await readFile(join(folder, '3rdpartylicenses.txt'), 'utf8');
  await writeFile(join(site, 'static/licences.txt'), allLicences(packed));
}

/** Joins the files of each area into one. A file that belongs to several goes into the first of them. */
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
  // only now, as the files have their final names, under which a lost one is loaded again
  const lazyFile = /\bimport\((["'`]\.\/[^"'`]+["'`])\)/g;
  const again = `$&.catch(failure=>${onMissingFile}(failure,$1))`;
  await Promise.all(
    chunks.map(({ fileName, code }) => writeFile(join(site, fileName), code.replace(lazyFile, again))),
  );
  return chunks;
}

/** Names the files that are not joined by their main content, for people who read the list of requests. */
function contentsOf(chunks: readonly OutputChunk[], outputs: Outputs): Record<string, string> {
  const single = chunks.filter(({ moduleIds }) => moduleIds.length === 1);
  return Object.fromEntries(
    single.map(({ fileName, moduleIds: [id] }) => {
      const sources = Object.entries(outputs[basename(id)]?.inputs ?? {});
      const [largest] = sources.toSorted(([, one], [, other]) => other.bytesInOutput - one.bytesInOutput);
      return [fileName, largest?.[0] ?? ''];
    }),
  );
}

/** The files, and all others that they import. */
function withImports(files: readonly string[], importsOf: (file: string) => readonly string[]): Set<string> {
  const all = new Set(files);
  for (const file of all) for (const imported of importsOf(file)) all.add(imported);
  return all;
}

function common(files: ReadonlySet<string>, others: ReadonlySet<string>): Set<string> {
  return new Set([...files].filter((file) => others.has(file)));
}

function fileOf(module: string, outputs: Outputs): string {
  const file = Object.keys(outputs).find((name) => outputs[name].entryPoint === module);
  if (!file) throw new Error(`${module} has no file of its own in the build`);
  return file;
}
