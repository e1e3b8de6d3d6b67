/** The app and a middleware to talk to, with one command: `npm start`. */
import { spawn } from 'node:child_process';
import { watch } from 'node:fs';
import { setTimeout as wait } from 'node:timers/promises';
import { createMiddleware } from '../middleware/middleware.ts';
import { startingSubscribers } from '../middleware/state/starting-subscribers.ts';
import './prepare.ts';
import { run } from './run.ts';
import { buildWith, freePort, standInVariables } from './stand-in.ts';
import { ownVariables } from './variables.ts';

/**
 * PORT is kept from the child process, which gets its port as an argument.
 */
const { PORT, ...environment } = process.env;
/**
 * If the wanted port is in use, freePort answers another, so the address below is built from its
 * result.
 */
const port = await freePort(Number(PORT ?? 4200));
const middleware = await createMiddleware().listen({ host: '127.0.0.1', port: await freePort(8100) });

const variables = { ...standInVariables(middleware), ...ownVariables };
const app = spawn('ng', ['serve', 'app', '--port', String(port), ...buildWith(variables)], {
  stdio: ['ignore', 'inherit', 'inherit'],
  env: environment,
});
// The middleware lives in this process and ends with the app.
app.on('exit', (status) => process.exit(status ?? 1));
for (const signal of ['SIGINT', 'SIGTERM'] as const) process.on(signal, () => app.kill(signal));

// updates the texts; a changed one shows when the page is reloaded
watch('src/assets/i18n', { recursive: true }, () => {
  // A process of its own, because a module that is already imported here would not run again.
  run(process.execPath, 'scripts/prepare.ts').catch((error: Error) => console.error(error.message));
});

const address = `http://localhost:${port}`;
// Until the server listens, fetch rejects, which counts as not served.
while (!(await isServed(address))) await wait(300);
console.log(`
  The app:       ${address}
  Sign in with:  0${startingSubscribers[0].number}  (or any other mobile number)
  The SMS code:  appears here, on this console
`);

async function isServed(url: string): Promise<boolean> {
  return fetch(url).then(
    (response) => response.ok,
    () => false,
  );
}
