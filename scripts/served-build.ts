import { mkdirSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { createMiddleware, type MiddlewareOptions } from '../middleware/middleware.ts';
import { freshBuild, readText } from './fresh-build.ts';
import { freePort } from './stand-in.ts';
import { serveFolder } from './web-server.ts';

export interface ServedBuild {
  readonly app: string;
  readonly middleware: string;
  stop(): Promise<void>;
}

/**
 * A production build with a middleware of its own. It lies beside the build for phones, which must never carry the
 * address of a stand-in. The port of the last run is taken again where it is free: the build names it, and holds as
 * long as the sources do.
 */
export async function serveBuild(folder: string, options?: MiddlewareOptions): Promise<ServedBuild> {
  const lastPort = `${folder}.port`;
  const port = await freePort(Number(readText(lastPort) ?? 0));
  const server = createMiddleware(options);
  const middleware = await server.listen({ host: '127.0.0.1', port });
  mkdirSync(dirname(folder), { recursive: true });
  writeFileSync(lastPort, new URL(middleware).port);
  await freshBuild(folder, middleware);
  const site = await serveFolder(`${folder}/browser`);
  return {
    app: site.address,
    middleware,
    stop: async () => void (await Promise.all([site.stop(), server.close()])),
  };
}
