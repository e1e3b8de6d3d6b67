/** The kit and the shell, piece by piece: `npm run gallery`, also beside `npm start`. */
import './prepare.ts';
import { angular } from './run.ts';
import { freePort } from './stand-in.ts';

await angular('serve', 'gallery', '--port', String(await freePort(4300)));
