/** The app for phones and web sites: `npm run build`. */
import { buildApp } from './build-app.ts';
import './prepare.ts';
import { ownVariables } from './variables.ts';

await buildApp('dist/app', ownVariables, ...process.argv.slice(2));
