/*
 * Shows a page of choices for an identity request and carries out the chosen one. A GET renders
 * the buttons, and a POST with the answer as the last part of its path records the choice and
 * links back to the app. Both find the request by id in the operator's identity state and give 404
 * for an unknown one. The keys of the table of answers join the two steps.
 */
import type { FastifyInstance } from 'fastify';
import type { Identity, IdentityRequest } from './state/identity.ts';
import type { Operator } from './state/operator.ts';
import { linkBack, showPage } from './web-page.ts';

/** The buttons of the pages, and whose documents each of them shares. Closing the page counts as none. */
const answers = {
  yes: ['Поділитися документами', 'owner'],
  another: ['Поділитися документами іншої людини', 'another'],
  child: ['Поділитися документами дитини', 'child'],
  no: ['Відхилити', undefined],
} as const;

const names = { DIIA: 'Дія', BANK_ID: 'BankID' } as const;

/** Stands in for Diia and the banks: pages on which people share documents, with a way back to the app. */
export function identityPages(server: FastifyInstance, { identity }: Operator): void {
  server.get<{ Params: { id: string } }>('/identity/:id', async ({ params, url }, reply) => {
    const request = identity.find(params.id);
    if (!request) return reply.code(404).send();
    const buttons = Object.entries(answers).map(([answer, [button]]) => [answer, button]);
    return showPage(reply, {
      title: names[request.source],
      text: 'Tarnello просить ваші документи',
      answers: Object.fromEntries(buttons),
      address: url,
    });
  });

  server.post<{ Params: { id: string; answer: keyof typeof answers } }>(
    '/identity/:id/:answer',
    async ({ params: { id, answer } }, reply) => {
      const request = identity.find(id);
      if (!request || !(answer in answers)) return reply.code(404).send();
      return showPage(reply, {
        title: names[request.source],
        text: answer === 'no' ? 'Ви відмовили' : 'Документи надіслано',
        back: linkBack(request.app, take(identity, request, answer)),
      });
    },
  );
}

function take(identity: Identity, request: IdentityRequest, answer: keyof typeof answers): string {
  const [, whose] = answers[answer];
  // A refusal has nobody in the table, so nothing is marked as shown.
  if (whose) identity.show(request, whose);
  // This path is the same after consent and refusal, so it does not itself tell the outcome.
  if (request.source === 'DIIA') return '/diia-registration';
  const { code, state } = request;
  // Both outcomes return the request's `state`: consent adds its `code`, refusal gives
  // `error=access_denied` instead.
  return `/bankid?${new URLSearchParams(whose ? { code, state } : { error: 'access_denied', state })}`;
}
