import { buildOnce, gallerySources } from '../scripts/fresh-build.ts';
import { angular } from '../scripts/run.ts';
import { serveBuild } from '../scripts/served-build.ts';
import { serveFolder } from '../scripts/web-server.ts';
import { pace } from './pace.ts';

/** Builds and serves the app and the gallery once for all journeys, unless APP_URL and GALLERY_URL name running ones. */
export default async function setUp(): Promise<() => Promise<void>> {
  const stops: (() => Promise<void>)[] = [];
  if (!process.env['APP_URL']) {
    const { app, middleware, stop } = await serveBuild('dist/journeys', { delay: pace.answer });
    process.env['APP_URL'] = app;
    process.env['MIDDLEWARE_URL'] = middleware;
    stops.push(stop);
  }
  if (!process.env['GALLERY_URL']) {
    await buildOnce('dist/gallery', gallerySources, '', () => angular('build', 'gallery'));
    const { address, stop } = await serveFolder('dist/gallery/browser');
    process.env['GALLERY_URL'] = address;
    stops.push(stop);
  }
  return async () => void (await Promise.all(stops.map((stop) => stop())));
}
