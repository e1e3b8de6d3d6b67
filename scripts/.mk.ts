import { serveBuild } from './served-build.ts';
const b = await serveBuild('dist/bench/app', { delay: 50 });
await b.stop();
process.exit(0);
