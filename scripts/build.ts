/** The app for phones and web sites: `npm run build`. */
import { buildApp } from './build-app.ts';
import './prepare.ts';

await buildApp('dist/app', ...process.argv.slice(2));
