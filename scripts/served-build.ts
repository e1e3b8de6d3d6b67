import { createMiddleware, type MiddlewareOptions } from '../middleware/middleware.ts';
import { freshBuild } from './fresh-build.ts';
import { serveFolder } from './web-server.ts';

export interface ServedBuild {
  readonly app: string;
  readonly middleware: string;
  stop(): Promise<void>;
}

/** A folder apart from that of the build for phones, which must never contain the address of a stand-in. */
export const buildFolder = 'dist/stand-in';
/** The port in the build, which nobody uses. Each run puts its own there, so that all share one build. */
const noPort = '65535';
const standInPort = new RegExp(`(?<=(127\\.0\\.0\\.1|pictures\\.localhost):)${noPort}`, 'g');

export function buildForStandIn(): Promise<void> {
  return freshBuild(buildFolder, `http://127.0.0.1:${noPort}`);
}

/** The production build with a middleware of its own. */
export async function serveBuild(options?: MiddlewareOptions): Promise<ServedBuild> {
  await buildForStandIn();
  const server = createMiddleware(options);
  const middleware = await server.listen({ host: '127.0.0.1', port: 0 });
  const { port } = new URL(middleware);
  const site = await serveFolder(`${buildFolder}/browser`, {
    change: (text) => text.replaceAll(standInPort, port),
  });
  return {
    app: site.address,
    middleware,
    stop: async () => void (await Promise.all([site.stop(), server.close()])),
  };
}
