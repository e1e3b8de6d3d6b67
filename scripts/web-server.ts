import { readFile } from 'node:fs/promises';
import { extname, join, normalize } from 'node:path';
import { promisify } from 'node:util';
import { gzip } from 'node:zlib';
import Fastify from 'fastify';

const contentTypes: Readonly<Record<string, string>> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.wasm': 'application/wasm',
  '.woff2': 'font/woff2',
  '.png': 'image/png',
};
const isPacked = /javascript|css|json|svg|html|wasm/;

/** Serves a built app as a web site would: compressed, and every address of the app is its start page. */
export async function serveFolder(
  folder: string,
  port = 0,
): Promise<{ address: string; stop(): Promise<void> }> {
  const server = Fastify({ forceCloseConnections: true });
  server.get('/*', async (request, reply) => {
    const path = normalize(decodeURIComponent(new URL(request.url, 'http://app').pathname));
    const isFile = extname(path) !== '';
    const file = await readFile(join(folder, isFile ? path : 'index.html')).catch(() => undefined);
    if (!file) return reply.code(404).send();
    const type = contentTypes[isFile ? extname(path) : '.html'] ?? 'application/octet-stream';
    reply.header('content-type', type);
    if (!isPacked.test(type)) return reply.send(file);
    return reply.header('content-encoding', 'gzip').send(await promisify(gzip)(file));
  });
  const listening = new URL(await server.listen({ host: 'localhost', port }));
  // By its name: browsers keep no passkeys for a bare number.
  return { address: `http://localhost:${listening.port}`, stop: () => server.close() };
}
