import { serveBuild } from './served-build.ts';
const b = await serveBuild('dist/prof/app', { delay: 50 });
await b.stop();
process.exit(0);
