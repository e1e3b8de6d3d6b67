import { Service, inject } from '@angular/core';
import type { BrowserClient } from '@sentry/angular';
import { Environment } from '../../core/common/environment';
import { CatalogService } from '../../core/settings/catalog.service';
import { SettingKey, SettingValue } from '../../core/tables/setting-key';

export const BayeuxTraceType = {
  REQUEST: 'Bayeux_Request',
  RESPONSE: 'Bayeux_Response',
  ERROR: 'Bayeux_Error',
} as const;
export type BayeuxTraceType = (typeof BayeuxTraceType)[keyof typeof BayeuxTraceType];

type Tags = Record<string, string | number | boolean>;

const LONGEST_MESSAGE = 40;

/** Only these fields are logged: none of them holds a text, a number, a key or a push token. */
const OPEN_FIELDS = new Set([
  'operation',
  'transcriptPosition',
  'Version',
  'outcome',
  'successful',
  'statusCode',
  'chatEnded',
  'type',
  'index',
  'utcTime',
  'participantId',
]);

/** Logs how a chat runs, if the operator has switched that on to find a fault. */
@Service()
export class ChatLogsService {
  private readonly catalog = inject(CatalogService);
  private client?: Promise<BrowserClient | null>;

  /** Logs an event. Never fails. */
  log(kind: BayeuxTraceType, event: string, details: unknown = {}): void {
    if (this.catalog.settings()[SettingKey.CHAT_LOGS_SENTRY] !== SettingValue.TRUE) return;
    const message = `${kind}: ${event}`.slice(0, LONGEST_MESSAGE);
    const tags: Tags = {
      'log.key': kind,
      'log.event': event,
      'session.time': new Date().toUTCString(),
      'build.version': Environment.version,
      'build.iosBuildVersion': String(Environment.iosBuildVersion),
      'build.androidBuildVersion': String(Environment.androidBuildVersion),
      ...flatten(details, '_'),
    };
    console.warn(message, tags);
    this.client ??= openClient();
    void this.client.then((client) => client?.captureEvent({ message, tags, level: 'log' }));
  }
}

/** The client for the chat's reports, which go to an address of their own. */
async function openClient(): Promise<BrowserClient | null> {
  if (!Environment.chatCrashReportAddress) return null;
  try {
    const { BrowserClient, defaultStackParser, makeFetchTransport } = await import('@sentry/angular');
    const client = new BrowserClient({
      dsn: Environment.chatCrashReportAddress,
      transport: makeFetchTransport,
      stackParser: defaultStackParser,
      integrations: [],
    });
    client.init();
    return client;
  } catch (error) {
    console.warn('The chat is not logged', error);
    return null;
  }
}

/** Makes one tag of each allowed field, named by the path to it. */
function flatten(value: unknown, path: string): Tags {
  if (typeof value !== 'object' || value === null) return {};
  const tags: Tags = {};
  for (const [name, field] of Object.entries(value)) {
    const place = `${path}.${name}`;
    if (typeof field === 'object') Object.assign(tags, flatten(field, place));
    else if (OPEN_FIELDS.has(name) && isPlain(field)) tags[place] = field;
  }
  return tags;
}

function isPlain(value: unknown): value is string | number | boolean {
  return ['string', 'number', 'boolean'].includes(typeof value) && value !== '';
}
