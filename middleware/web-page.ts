import type { FastifyInstance, FastifyReply } from 'fastify';

/** The domain whose links phones open in the app. */
const domain = 'https://my.tarnello.example';
/** Made-up addresses outside the app, which opens those of its own domain, and short links, by itself. */
const elsewhere = /https:\/\/(?!my\.|go\.)([\w-]+\.)+example/g;

/** A page in place of other web sites, which says what would be there. */
export function otherSites(server: FastifyInstance): void {
  server.get<{ Params: { '*': string } }>('/elsewhere/*', async ({ params }, reply) =>
    showPage(reply, {
      title: 'Деінде',
      text: `Тут була б сторінка ${params['*'].replace(/[^\w./-]/g, '')}`,
    }),
  );
}

/** Replaces links to other web sites in a text by links to this server's page. */
export function withOtherSites(text: string, origin: string): string {
  return text.replace(elsewhere, (address) => address.replace('https:/', `${origin}/elsewhere`));
}

interface WebPage {
  readonly title: string;
  readonly text: string;
  /** The buttons. A tap sends the key of the answer to `address`. */
  readonly answers?: Readonly<Record<string, string>>;
  readonly address?: string;
  /** The link that leads back to the app. */
  readonly back?: string;
}

/**
 * The address that leads back to the app. Browsers cannot open apps by a link, so there a page of the app
 * does it. `app` is its address.
 */
export function linkBack(app: string | undefined, path: string): string {
  return app ? `${app}/static/link.html#${encodeURIComponent(domain + path)}` : domain + path;
}

/** A page of somebody else, such as a bank, with a question and buttons. */
export function showPage(
  reply: FastifyReply,
  { title, text, answers = {}, address, back }: WebPage,
): FastifyReply {
  const buttons = Object.entries(answers).map(
    ([answer, name]) =>
      `<form method="post" action="${address}/${answer}"><button id="${answer}">${name}</button></form>`,
  );
  return reply.type('text/html').send(`<!doctype html>
<html lang="uk">
  <meta charset="utf-8">
  <meta name="viewport" content="width=device-width">
  <link rel="icon" href="data:,">
  <title>${title}</title>
  <style>
    body { font: 16px system-ui; margin: 0; padding: 48px 24px; text-align: center; background: #fff; color: #222 }
    button, a { font: inherit; width: 100%; padding: 14px; margin-top: 12px; border: 0; border-radius: 12px; background: #eee;
      color: inherit; display: block; box-sizing: border-box; text-decoration: none }
    #yes, a { background: #1a7f4b; color: #fff }
  </style>
  <h1>${text}</h1>
  ${buttons.join('\n  ')}
  ${back ? `<a id="back" href="${back}">Повернутися до застосунку</a>` : ''}
</html>`);
}
