import { serveBuild } from '../scripts/served-build.ts';

/** Builds and serves the app once for all journeys, unless APP_URL and MIDDLEWARE_URL name a running one. */
export default async function setUp(): Promise<(() => Promise<void>) | undefined> {
  if (process.env['APP_URL']) return undefined;
  const { app, middleware, stop } = await serveBuild('dist/journeys');
  process.env['APP_URL'] = app;
  process.env['MIDDLEWARE_URL'] = middleware;
  return stop;
}
