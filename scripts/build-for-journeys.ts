/** What the journeys look at, where it is older than its sources. */
import { freshGallery } from './fresh-build.ts';
import { buildForStandIn } from './served-build.ts';

await Promise.all([buildForStandIn(), freshGallery()]);
