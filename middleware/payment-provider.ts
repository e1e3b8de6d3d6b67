import type { FastifyInstance, FastifyReply } from 'fastify';
import { cardWidgetScript } from './card-widget.ts';
import type { Operator } from './state/operator.ts';
import type { ProviderAnswer } from './state/payments.ts';
import { linkBack, showPage } from './web-page.ts';

/** The buttons of the provider's pages. Closing the page counts as none. */
const answers: Readonly<Record<ProviderAnswer, string>> = {
  yes: 'Підтвердити',
  no: 'Відхилити',
  poor: 'На картці бракує грошей',
  later: 'Банк ще перевіряє',
};

interface Answered {
  Params: { id: string; answer: ProviderAnswer };
}

/** Stands in for the payment provider: the pages on which cards and the codes of banks are typed. */
export function paymentProvider(server: FastifyInstance, { payments }: Operator): void {
  server.get('/provider/card-widget.js', async (_, reply) =>
    reply.type('text/javascript').send(cardWidgetScript),
  );

  /** For each payment into an account, the address of the app that has opened the page. */
  const senders = new Map<string, string>();

  /** Takes money for an account, and then leads back to the app by a link. */
  server.get<{ Querystring: { account: string; amount: string } }>(
    '/provider/account',
    async ({ query, headers }, reply) => {
      const { id } = payments.start(query.account, Number(query.amount));
      senders.set(id, headers.referer ? new URL(headers.referer).origin : '');
      return show(reply, `${query.amount} грн`, `/provider/account/${id}`);
    },
  );

  server.post<Answered>('/provider/account/:id/:answer', async ({ params: { id, answer } }, reply) => {
    const payment = payments.find(id);
    if (!payment || !(answer in answers)) return reply.code(404).send();
    payments.answer(payment, answer);
    const back = linkBack(senders.get(id), `/top-up/pa?status=${payment.status}`);
    return showPage(reply, { title: 'Оплата', text: 'Дякуємо', back });
  });

  server.get<{ Params: { id: string } }>('/provider/payments/:id', async ({ params, url }, reply) => {
    const payment = payments.find(params.id);
    return payment ? show(reply, `${payment.amount} грн`, url) : reply.code(404).send();
  });

  server.post<Answered>('/provider/payments/:id/:answer', async ({ params: { id, answer } }, reply) => {
    const payment = payments.find(id);
    if (!payment || !(answer in answers)) return reply.code(404).send();
    payments.answer(payment, answer);
    return show(reply, 'Дякуємо. Це вікно можна закрити.');
  });

  server.get<{ Params: { id: string } }>('/provider/cards/:id', async ({ params, url }, reply) => {
    const card = payments.findCard(params.id);
    return card ? show(reply, card.mask, url) : reply.code(404).send();
  });

  server.post<Answered>('/provider/cards/:id/:answer', async ({ params: { id, answer } }, reply) => {
    const card = payments.findCard(id);
    if (!card || !(answer in answers)) return reply.code(404).send();
    card.isConfirmed ||= answer === 'yes';
    return show(reply, 'Дякуємо. Це вікно можна закрити.');
  });
}

function show(reply: FastifyReply, text: string, address?: string): FastifyReply {
  return showPage(reply, { title: 'Оплата', text, address, answers: address ? answers : {} });
}
