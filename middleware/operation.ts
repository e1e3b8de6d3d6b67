import type { Journey } from './journeys.ts';
import type { Fields, Shape, Value } from './shape.ts';
import type { Operator } from './state/operator.ts';
import type { Subscriber } from './state/subscriber.ts';
import type { Token } from './state/tokens.ts';
import type { Language } from './tables/text.ts';

/** One thing that the app can ask of the middleware, as the contract has it. */
export interface Operation<Query extends Fields = Fields, Body extends Shape = Shape> {
  readonly method: 'GET' | 'POST' | 'PATCH' | 'PUT' | 'DELETE';
  readonly path: string;
  /** Tells apart the operations of one path. */
  readonly profile?: string;
  /** By this a journey names it where it has no profile. */
  readonly name?: string;
  /** Whose token opens it; the token endpoint itself wants the app's own name and password. */
  readonly caller: 'app' | 'anyone' | 'subscriber' | 'owner';
  readonly query?: Query;
  readonly body?: Body;
  /** JSON, unless it says otherwise. */
  readonly contentType?: string;
  /** Headers of its own, in lower case. */
  readonly headers?: Fields;
  answer(call: Call<Value<Query>, Value<Body>>): unknown;
}

export interface Call<Query = Record<string, string>, Body = unknown> {
  readonly query: Query;
  readonly body: Body;
  /** Parts of the path that the operation gave a name. */
  readonly params: Readonly<Record<string, string>>;
  readonly language: Language;
  readonly profile: string;
  readonly token?: Token;
  /** Whom the call is about; refuses the call when nobody has signed in. */
  readonly subscriber: Subscriber;
  /** Who signed in. */
  readonly owner: Subscriber;
  /** The app's own address, where a browser runs it. */
  readonly app?: string;
  /** The address under which the middleware itself was reached. */
  readonly origin: string;
  readonly operator: Operator;
  /** Where the app finds this server's pictures. */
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

/** Ends a call with an error, as the middleware words it. */
export class Refusal extends Error {
  readonly status: number;
  readonly key: string;
  /** What the app needs to word it. */
  readonly params?: Readonly<Record<string, string>>;

  constructor(status: number, key: string, description = '', params?: Readonly<Record<string, string>>) {
    super(description);
    this.status = status;
    this.key = key;
    this.params = params;
  }
}

/** A few operations name their errors in another field. */
export class PlainRefusal extends Refusal {}

export const jsonPatch = 'application/json-patch+json';
