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

/** All that a log may hold: no text, no number, no key and no push token is among them. */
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

/** Notes how a chat runs while the operator looks for a fault in it. */
@Service()
export class ChatLogsService {
  private readonly catalog = inject(CatalogService);
  private client?: Promise<BrowserClient | null>;

  /** Never fails. */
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

/** The chat reports to a place of its own. */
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

/** One tag for each open value, under the names that lead to it. */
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
