import { Service, inject } from '@angular/core';
import { StatisticRecord, StatisticService } from '../../core/account/statistic.service';
import { Environment } from '../../core/common/environment';
import { SECOND_MS } from '../../core/common/times';
import { ChannelId } from '../../core/tables/http';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { SupportEvent } from '../../device/analytics/tables/chat-event';
import { ChatPartiesService } from './chat-parties.service';

/** Moments of a chat. The analytics report the time between two of them. */
export type ChatTraceEvent =
  | 'start'
  | 'clientOnline'
  | 'agentOnline'
  | 'agentMessage'
  | 'chatHide'
  | 'chatUnHide'
  | 'appHide'
  | 'appUnHide'
  | 'connectionLost'
  | 'connectionRestored';

/** What the analytics and the operator's statistic hear of a chat: times and events, never a text or a key. */
@Service()
export class ChatReportService {
  private readonly analytics = inject(AnalyticsService);
  private readonly parties = inject(ChatPartiesService);
  private readonly statistic = inject(StatisticService);

  private readonly timeline = new Map<ChatTraceEvent, number>();
  private statistics: StatisticRecord[] = [];

  begin(): void {
    this.forget();
    this.mark('start');
  }

  forget(): void {
    this.timeline.clear();
    this.statistics = [];
  }

  mark(event: ChatTraceEvent): void {
    this.timeline.set(event, Date.now());
  }

  /** The time between two moments, such as "0:1:5"; "-" if one of them is missing. */
  delta(later: ChatTraceEvent, earlier: ChatTraceEvent): string {
    const [end, start] = [this.timeline.get(later), this.timeline.get(earlier)];
    if (end === undefined || start === undefined) return '-';
    const seconds = Math.floor(Math.abs(end - start) / SECOND_MS);
    const clock = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60].join(':');
    return end < start ? `-${clock}` : clock;
  }

  log(event: SupportEvent, params: Readonly<Record<string, string>> = {}): void {
    this.analytics.logEvent(event, { logtime: new Date().toISOString(), ...params });
  }

  count(operationId: string, details: StatisticRecord = {}): void {
    this.statistics.push({
      imei: Environment.version,
      operationId,
      pageId: ChannelId.CHANNEL_ID,
      serviceCode: this.parties.chatId,
      status: this.parties.operatorNickname,
      uuid: '',
      ...details,
    });
  }

  /** Sends what was counted, and starts counting anew. */
  send(): void {
    const records = this.statistics;
    this.statistics = [];
    if (records.length && this.parties.number) {
      this.statistic.set(records, this.parties.number).subscribe();
    }
  }
}
