/* eslint-disable no-console -- the developer's console is what this file writes to */
import { Service, inject } from '@angular/core';
import { Environment } from '../common/environment';
import { maskSecrets } from '../common/secret-mask';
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

/** Shows each call on the developer's console; does nothing in a production build. */
@Service()
export class ApiLoggerService {
  private readonly session = inject(SessionService);
  private readonly requests = new Map<string, Entry<RequestLog>>();
  private readonly responses = new Map<string, Entry<ResponseLog>>();

  saveRequestLog(name: string, log: RequestLog): void {
    if (!Environment.isProduction) this.requests.set(name, this.entry(log));
  }

  saveResponseLog(name: string, log: ResponseLog): void {
    if (!Environment.isProduction) this.responses.set(name, this.entry(log));
  }

  renderApiLog(name: string): void {
    const request = this.requests.get(name);
    const response = this.responses.get(name);
    if (!request || !response) return;

    const { method, url } = request.log;
    const { status } = response.log;
    const title = name || new URL(url).pathname.split('/').pop();
    const isFailure = status >= 400 || status < 0;

    console.groupCollapsed(`%c${title} - ${response.time - request.time}ms`, `color: ${COLOURS[method]}`);
    this.renderPart(`Request -> Method: ${method}`, request);
    this.renderPart(`%cResponse -> Status: ${status}`, response, `color: ${isFailure ? 'red' : 'green'}`);
    this.renderPart('Time', new Date(response.time).toUTCString());
    console.groupEnd();
  }

  private renderPart(title: string, content: unknown, ...styles: string[]): void {
    console.groupCollapsed(title, ...styles);
    console.log(maskSecrets(content));
    console.groupEnd();
  }

  private entry<T>(log: T): Entry<T> {
    const user = { session: this.session.getSession(), parentSession: this.session.getParentSession() };
    return { log, user, time: Date.now() };
  }
}
