import { freshGallery } from '../scripts/fresh-build.ts';
import { serveBuild } from '../scripts/served-build.ts';
import { serveFolder } from '../scripts/web-server.ts';
import { pace } from './pace.ts';

/** Serves the app and the gallery to all journeys, unless APP_URL and GALLERY_URL name running ones. */
export default async function setUp(): Promise<() => Promise<void>> {
  const stops: (() => Promise<void>)[] = [];
  if (!process.env['APP_URL']) {
    const { app, middleware, stop } = await serveBuild({ delay: pace.answer });
    process.env['APP_URL'] = app;
    process.env['MIDDLEWARE_URL'] = middleware;
    stops.push(stop);
  }
  if (!process.env['GALLERY_URL']) {
    // built with the first request, as most runs never look at the gallery
    const { address, stop } = await serveFolder('dist/gallery/browser', { build: freshGallery });
    process.env['GALLERY_URL'] = address;
    stops.push(stop);
  }
  return async () => void (await Promise.all(stops.map((stop) => stop())));
}
