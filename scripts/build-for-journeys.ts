/** Builds the app and the gallery for the journeys, if their sources have changed. */
import { freshGallery } from './fresh-build.ts';
import { buildForStandIn } from './served-build.ts';

await Promise.all([buildForStandIn(), freshGallery()]);
