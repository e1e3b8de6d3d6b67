import { createHash } from 'node:crypto';
import { minifySync } from 'rolldown/utils';
import type { Variables } from './variables.ts';

export interface StartPage {
  readonly html: string;
  /** The app's main file. */
  readonly main: string;
  /** The key under which the phone stores who has signed in. */
  readonly ownerKey: string;
  /** The files of the first screen. */
  readonly owner: readonly string[];
  readonly guest: readonly string[];
}

/** The name of the function that is called when a lazy file does not load: `import(file).catch(…)`. */
export const onMissingFile = 'fetchAgain';

const inlineScript = /<script>([^]*?)<\/script>/g;

/** Adds to the start page what runs before the app, and the rules for what may run and load at all. */
export function finishStartPage(
  { html, main, ownerKey, owner, guest }: StartPage,
  variables: Variables,
): string {
  const values = [ownerKey, owner, guest].map((value) => JSON.stringify(value)).join();
  const script = `<script>var ${onMissingFile}=${fetchAgain};(${fetchFirstArea})(${values})</script>`;
  const page = html.replace(/<base [^>]*>/, (base) => base + script).replace(inlineScript, shorten);
  const policy = `<meta http-equiv="Content-Security-Policy" content="${contentPolicy(page, variables)}">`;
  // stands before the policy, as browsers preload nothing that comes after one
  const early = `<link rel="modulepreload" href="/${main}">`;
  return page.replace(/<meta charset="utf-8"\s*\/?>/, (charset) => charset + early + policy);
}

/** Nobody can begin before the start page is there. */
function shorten(_script: string, text: string): string {
  return `<script>${minifySync('start-page.js', text, { module: false }).code}</script>`;
}

/** Scripts run only from the build itself and from the payment provider. */
function contentPolicy(page: string, variables: Variables): string {
  const inline = [...page.matchAll(inlineScript)].map(
    ([, text]) => `'sha256-${createHash('sha256').update(text).digest('base64')}'`,
  );
  const own = "'self' capacitor:";
  const widget = originOf(variables['TL_APP_CARD_WIDGET_URL']);
  const middleware = originOf(variables['TL_APP_RK_URL']);
  // the chat sends photos to this address, and shows them from there
  const photos = originOf(variables['TL_APP_SEND_FILE_URL']);
  const rules = {
    'default-src': [own],
    'script-src': [own, "'wasm-unsafe-eval'", ...inline, widget],
    // components add their styles to the page when they are created
    'style-src': [own, "'unsafe-inline'"],
    'font-src': [own, 'data:'],
    // pictures and animations of offers and stories may be on any host
    'img-src': [own, 'https:', 'data:', 'blob:', middleware, picturesOf(middleware), photos],
    'media-src': [own, 'https:', 'data:', 'blob:'],
    'connect-src': [
      own,
      'https:',
      'wss:',
      'data:',
      'blob:',
      middleware,
      middleware.replace(/^http/, 'ws'),
      photos,
    ],
    'worker-src': [own, 'blob:'],
    // some payments are confirmed on the page of the card's bank, which can be any
    'frame-src': [own, 'https:', widget],
    'object-src': ["'none'"],
    'base-uri': ["'self'"],
    // the form for a new card sends its data to the payment provider
    'form-action': [own, widget],
  };
  return Object.entries(rules)
    .map(([rule, sources]) => [rule, ...new Set(sources.filter(Boolean))].join(' '))
    .join('; ');
}

/** The host of the stand-in's pictures. It needs a name, as the app loads no pictures from an IP address. */
function picturesOf(middleware: string): string {
  return middleware.startsWith('http://127.0.0.1')
    ? middleware.replace('127.0.0.1', 'pictures.localhost')
    : '';
}

function originOf(address = ''): string {
  return URL.canParse(address) ? new URL(address).origin : '';
}

/** Runs in the start page before the app: loads the files of the first screen ahead. */
function fetchFirstArea(ownerKey: string, owner: readonly string[], guest: readonly string[]): void {
  for (const href of localStorage.getItem(ownerKey) === null ? guest : owner) {
    document.head.append(Object.assign(document.createElement('link'), { rel: 'modulepreload', href }));
  }
  // the texts are loaded ahead as well, as no page is drawn without them
  const language = localStorage.getItem('language') ?? navigator.language;
  const texts = `assets/i18n/${/^"?en/.test(language) ? 'en' : 'ua'}.json`;
  const link = { rel: 'preload', as: 'fetch', crossOrigin: 'anonymous', href: texts };
  document.head.append(Object.assign(document.createElement('link'), link));
}

/**
 * Runs in the page when a file does not load. If the web site has a new build, the page reloads, and then
 * uses that. A file that was lost without a network is loaded under another name, as browsers remember the
 * failure. The files that it imports keep their names: if one of them was lost too, only a reload helps. Any
 * other failure stays one.
 */
async function fetchAgain(failure: unknown, file: string): Promise<unknown> {
  const main = document.querySelector('script[type=module]')?.getAttribute('src') ?? '';
  const page = await fetch(document.baseURI, { cache: 'no-store' }).then(
    (answer) => answer.text(),
    () => '',
  );
  if (!page.includes('<app-root')) throw failure;
  let reason = 'leftBuild';
  if (page.includes(main)) {
    try {
      return await import(`${file}?${Date.now()}`);
    } catch {
      reason = 'lostFile';
    }
  }
  // once in ten minutes only: a page whose file stays missing would reload endlessly
  const mark = reason + main;
  if (Date.now() - Number(sessionStorage.getItem(mark)) < 600_000) throw failure;
  sessionStorage.setItem(mark, String(Date.now()));
  location.reload();
  return new Promise(() => undefined);
}
