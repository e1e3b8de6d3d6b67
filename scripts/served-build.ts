import { createMiddleware, type MiddlewareOptions } from '../middleware/middleware.ts';
import { buildApp } from './build-app.ts';
import { standInVariables } from './stand-in.ts';
import { serveFolder } from './web-server.ts';

export interface ServedBuild {
  readonly app: string;
  readonly middleware: string;
  stop(): Promise<void>;
}

/**
 * A production build with a middleware of its own, on ports that were free. It lies beside the build for phones,
 * which must never carry the address of a stand-in.
 */
export async function serveBuild(folder: string, options?: MiddlewareOptions): Promise<ServedBuild> {
  const server = createMiddleware(options);
  const middleware = await server.listen({ host: '127.0.0.1', port: 0 });
  await buildApp(folder, standInVariables(middleware));
  const site = await serveFolder(`${folder}/browser`);
  return {
    app: site.address,
    middleware,
    stop: async () => void (await Promise.all([site.stop(), server.close()])),
  };
}
