import { readdirSync, readFileSync } from 'node:fs';
import { extname, join, posix, relative, sep } from 'node:path';
import { promisify } from 'node:util';
import { gzip } from 'node:zlib';
import Fastify from 'fastify';

export interface Site {
  readonly address: string;
  stop(): Promise<void>;
}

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
/** The name contains a hash of the content, so the file can be cached for ever. */
const hasOwnName = /-[\w-]{8}\.\w+$/;
const isPacked = /javascript|css|json|svg|html|wasm/;

/** What has to be built before the first request, and texts to replace in scripts and pages. */
interface Preparation {
  readonly build?: () => Promise<void>;
  readonly change?: (text: string) => string;
}

/**
 * Serves a built app as a web site would: compressed, and with the start page for every address. All files
 * are read with the first request, so a new build in the same folder changes nothing for open pages.
 */
export async function serveFolder(folder: string, preparation: Preparation = {}): Promise<Site> {
  let reading: Promise<Map<string, File>> | undefined;
  const server = Fastify({ forceCloseConnections: true });
  server.get('/*', async (request, reply) => {
    const files = await (reading ??= read(folder, preparation));
    const path = posix.normalize(decodeURIComponent(new URL(request.url, 'http://app').pathname));
    const file = files.get(extname(path) ? path : '/index.html');
    if (!file) return reply.code(404).send();
    reply.header('content-type', file.type);
    if (hasOwnName.test(path)) reply.header('cache-control', 'max-age=31536000, immutable');
    if (isPacked.test(file.type)) reply.header('content-encoding', 'gzip');
    return reply.send(await file.content());
  });
  const listening = new URL(await server.listen({ host: 'localhost', port: 0 }));
  // `localhost` instead of an IP address, for which browsers keep no passkeys
  return { address: `http://localhost:${listening.port}`, stop: () => server.close() };
}

interface File {
  readonly type: string;
  readonly content: () => Promise<Buffer>;
}

async function read(folder: string, { build, change }: Preparation): Promise<Map<string, File>> {
  await build?.();
  const entries = readdirSync(folder, { recursive: true, withFileTypes: true });
  return new Map(
    entries
      .filter((entry) => entry.isFile())
      .map(({ name, parentPath }) => {
        const path = join(parentPath, name);
        const type = contentTypes[extname(name)] ?? 'application/octet-stream';
        const plain = readFileSync(path);
        const text = change && /javascript|html/.test(type) ? Buffer.from(change(plain.toString())) : plain;
        let packed: Promise<Buffer> | undefined;
        const content = () =>
          (packed ??= isPacked.test(type) ? promisify(gzip)(text) : Promise.resolve(text));
        return [`/${relative(folder, path).split(sep).join('/')}`, { type, content }];
      }),
  );
}
