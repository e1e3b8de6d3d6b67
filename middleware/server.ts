/*
 * Starts the middleware on the local machine, with port and delay from the environment or their
 * defaults.
 */
import { createMiddleware } from './middleware.ts';

const port = Number(process.env['MIDDLEWARE_PORT'] ?? 8100);
const delay = Number(process.env['MIDDLEWARE_DELAY'] ?? 0);

const address = await createMiddleware({ delay }).listen({ host: '127.0.0.1', port });
console.log(`The stand-in middleware answers at ${address}`);
