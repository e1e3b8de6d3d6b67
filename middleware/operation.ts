import type { Journey } from './journeys.ts';
import type { Fields, Shape, Value } from './shape.ts';
import type { Operator } from './state/operator.ts';
import type { Subscriber } from './state/subscriber.ts';
import type { Token } from './state/tokens.ts';
import type { Language } from './tables/text.ts';

/** One kind of request that the middleware answers, with everything that the contract says about it. */
export interface Operation<Query extends Fields = Fields, Body extends Shape = Shape> {
  readonly method: 'GET' | 'POST' | 'PATCH' | 'PUT' | 'DELETE';
  readonly path: string;
  /** Tells operations with the same path apart. */
  readonly profile?: string;
  /** The name that journeys use for an operation without a profile. */
  readonly name?: string;
  /** Whose token is needed. The token endpoint needs the app's own name and password instead. */
  readonly caller: 'app' | 'anyone' | 'subscriber' | 'owner';
  readonly query?: Query;
  readonly body?: Body;
  /** The type of the body, if it is not JSON. */
  readonly contentType?: string;
  /** Headers that only this operation has, in lower case. */
  readonly headers?: Fields;
  answer(call: Call<Value<Query>, Value<Body>>): unknown;
}

export interface Call<Query = Record<string, string>, Body = unknown> {
  readonly query: Query;
  readonly body: Body;
  /** The named parts of the path. */
  readonly params: Readonly<Record<string, string>>;
  readonly language: Language;
  readonly profile: string;
  readonly token?: Token;
  /** The subscriber whom the request is about. Refuses the request if nobody has signed in. */
  readonly subscriber: Subscriber;
  /** The subscriber who has signed in. */
  readonly owner: Subscriber;
  /** The address of the app, if it runs in a browser. */
  readonly app?: string;
  /** The address at which the app has reached this server. */
  readonly origin: string;
  readonly operator: Operator;
  /** Where the app finds the pictures of this server. */
  readonly address: string;
  readonly journey: Journey;
  readonly setHeader: (name: string, value: string) => void;
}

/** Keeps the types of query and body with the operation that they belong to. */
export function operation<const Query extends Fields, const Body extends Shape>(
  described: Operation<Query, Body>,
): Operation {
  return described;
}

/** Thrown to answer a request with an error, in the form that the middleware uses. */
export class Refusal extends Error {
  readonly status: number;
  readonly key: string;
  /** Values for the app's text about this error. */
  readonly params?: Readonly<Record<string, string>>;

  constructor(status: number, key: string, description = '', params?: Readonly<Record<string, string>>) {
    super(description);
    this.status = status;
    this.key = key;
    this.params = params;
  }
}

/** An error of the few operations that name theirs in another field. */
export class PlainRefusal extends Refusal {}

export const jsonPatch = 'application/json-patch+json';
