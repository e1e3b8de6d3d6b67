/* eslint-disable no-console -- the developer's console is what this file writes to */
import { Service, inject } from '@angular/core';
import { SessionService } from '../session/session.service';
import { HttpMethod } from '../tables/http';

interface RequestLog {
  method: HttpMethod;
  url: string;
  headers: Readonly<Record<string, string>>;
  body?: unknown;
}

interface ResponseLog {
  status: number;
  body?: unknown;
}

interface Entry<T> {
  log: T;
  user: { session: string | null; parentSession: string | null };
  time: number;
}

const COLOURS: Record<HttpMethod, string> = {
  DELETE: 'brown',
  GET: 'blue',
  PATCH: 'purple',
  POST: 'darkslategrey',
  PUT: 'goldenrod',
};

/** Shows each call on the developer's console. A production build leaves out whatever stands behind `ngDevMode`. */
@Service()
export class ApiLoggerService {
  private readonly session = inject(SessionService);
  private readonly requests = new Map<string, Entry<RequestLog>>();
  private readonly responses = new Map<string, Entry<ResponseLog>>();

  saveRequestLog(name: string, log: RequestLog): void {
    if (ngDevMode) this.requests.set(name, toEntry(log, this.session));
  }

  saveResponseLog(name: string, log: ResponseLog): void {
    if (ngDevMode) this.responses.set(name, toEntry(log, this.session));
  }

  renderApiLog(name: string): void {
    if (ngDevMode) void render(name, this.requests.get(name), this.responses.get(name));
  }
}

function toEntry<T>(log: T, session: SessionService): Entry<T> {
  const user = { session: session.getSession(), parentSession: session.getParentSession() };
  return { log, user, time: Date.now() };
}

async function render(
  name: string,
  request?: Entry<RequestLog>,
  response?: Entry<ResponseLog>,
): Promise<void> {
  if (!request || !response) return;
  // a static import would bring it to every phone
  const { maskSecrets } = await import('../common/secret-mask');
  const { method, url } = request.log;
  const { status } = response.log;
  const title = name || new URL(url).pathname.split('/').pop();
  const isFailure = status >= 400 || status < 0;

  console.groupCollapsed(`%c${title} - ${response.time - request.time}ms`, `color: ${COLOURS[method]}`);
  renderPart(`Request -> Method: ${method}`, maskSecrets(request));
  renderPart(
    `%cResponse -> Status: ${status}`,
    maskSecrets(response),
    `color: ${isFailure ? 'red' : 'green'}`,
  );
  renderPart('Time', new Date(response.time).toUTCString());
  console.groupEnd();
}

function renderPart(title: string, content: unknown, ...styles: string[]): void {
  console.groupCollapsed(title, ...styles);
  console.log(content);
  console.groupEnd();
}
