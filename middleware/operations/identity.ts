/*
 * Lets people prove who they are through Diia or a bank, and registers a number on the strength of
 * that proof. A deeplink operation opens a request in operator.identity by way of ask and returns
 * its id with a link. Later calls bring the id back, and documentOf turns the person found for it
 * into pairs of name and value, or refuses. Registration passes through the same checks before it
 * marks the subscriber.
 */
import { operation, PlainRefusal, type Call } from '../operation.ts';
import { isTooYoung, type Source } from '../state/identity.ts';
import { international } from '../state/subscriber.ts';
import type { Person } from '../tables/person.ts';

const customer = '/customer/api/customerManagement/v3/customer';
const json = { accept: /^application\/json$/ };

/** Proof of identity by Diia or by a bank. */
export const identityOperations = [
  operation({
    method: 'POST',
    path: '/diia/api/users/:user/deeplink',
    caller: 'anyone',
    headers: json,
    answer: (call) => {
      const { id, deeplink } = ask(call, 'DIIA');
      return { requestId: id, deeplink };
    },
  }),
  operation({
    method: 'POST',
    path: '/diia/api/deeplink',
    caller: 'subscriber',
    headers: json,
    body: {},
    answer: (call) => {
      const { id, deeplink } = ask(call, 'DIIA');
      return { requestId: id, deeplink };
    },
  }),
  /** To register a number, the code of an SMS proves that the subscriber has it. */
  operation({
    method: 'POST',
    path: '/diia/api/otp-deeplink',
    caller: 'subscriber',
    headers: json,
    body: { id: 'text', otp: 'text' },
    answer: (call) => {
      // This id belongs to the SMS code. It is renamed because ask returns an id of its own below.
      const { id: code, otp } = call.body;
      // The code is checked first, so a wrong one opens no identity request.
      if (!call.operator.codes.use(code, otp)) throw new PlainRefusal(400, 'error.business.otp.check');
      const { id, deeplink } = ask(call, 'DIIA');
      return { requestId: id, deeplink };
    },
  }),
  operation({
    method: 'DELETE',
    path: '/diia/api/document-request/:request',
    caller: 'subscriber',
    answer: ({ operator, params }) => operator.identity.forget(params['request']),
  }),
  operation({
    method: 'GET',
    path: `${customer}/self`,
    profile: 'REGISTRATION-DOCUMENT',
    caller: 'anyone',
    headers: json,
    query: { documentId: 'text', documentSource: /^(DIIA|BANK_ID)$/ },
    answer: ({ query, operator }) => {
      // The query pattern admits just these two texts. The comparison turns the plain string into
      // the type that personOf takes.
      const source = query.documentSource === 'DIIA' ? 'DIIA' : 'BANK_ID';
      return [{ characteristic: documentOf(operator.identity.personOf(query.documentId, source)) }];
    },
  }),
  /** Registers the number in a person's name. */
  operation({
    method: 'POST',
    path: customer,
    profile: 'MSISDN-REGISTRATION',
    caller: 'subscriber',
    headers: json,
    body: {
      name: /^TMF requires$/,
      characteristic: [{ name: /^(documentId|buildingId)$/, value: 'text' }],
    },
    answer: ({ body, operator, subscriber }) => {
      // The list can hold a buildingId as well, in either order, so the document is found by name
      // and not by position.
      const id = body.characteristic.find(({ name }) => name === 'documentId')?.value ?? '';
      // Called only for its refusals, and its result is dropped. It has to stay before the
      // assignment below: if there is no person, or the person is too young, it throws and the
      // number stays unregistered.
      documentOf(operator.identity.personOf(id, 'DIIA'));
      subscriber.isRegistered = true;
      return { id: international(subscriber.number) };
    },
  }),
  operation({
    method: 'POST',
    path: '/bankid/api/v1/deeplink',
    caller: 'anyone',
    headers: json,
    query: { processType: /^(NEW-SALE|PRP-TO-POP-MIGRATION)$/ },
    body: { userId: /\S/ },
    answer: (call) => {
      // The id goes out as documentId here, the name under which the request for the document
      // expects it back.
      const { id, deeplink } = ask(call, 'BANK_ID');
      return { documentId: id, deeplink };
    },
  }),
  operation({
    method: 'GET',
    path: '/bankid/api/v1/webhook/document',
    caller: 'anyone',
    headers: { accept: /^\*\/\*$/ },
    query: { code: 'text', state: 'text' },
    answer: ({ query, operator }) => {
      // A falsy result means that no document was fetched for this code and state, which the app
      // learns as an error and not as an empty answer.
      if (operator.identity.fetchFromBank(query.code, query.state)) return {};
      throw new PlainRefusal(400, 'error.bankid.document.request');
    },
  }),
];

function ask({ operator, origin, app }: Call<unknown, unknown>, source: Source) {
  // The same id is returned and ends the link, so the app can later ask about the very request
  // that the link opens.
  const { id } = operator.identity.ask(source, app);
  return { id, deeplink: `${origin}/identity/${id}` };
}

/** The data of the document, each with its name. */
function documentOf(person: Person | undefined): object[] {
  // This comes first because the age check needs a person. Both refusals have status 400 and
  // differ only in their key.
  if (!person) throw new PlainRefusal(400, 'error.customer.retrieve.document.request');
  if (isTooYoung(person)) throw new PlainRefusal(400, 'error.customer.registration.document.not.allowed.age');
  const { lastName, firstName, middleName, document, address } = person;
  // The keys are the names that the app receives, so renaming one changes the answer. The fields
  // of the address join them under their own names.
  const values = {
    lastNameUA: lastName,
    firstNameUA: firstName,
    middleNameUA: middleName,
    documentType: document.kind,
    ...address,
  };
  return Object.entries(values).map(([name, value]) => ({ name, value }));
}
