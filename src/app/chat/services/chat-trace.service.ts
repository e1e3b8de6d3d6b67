/*
 * Turns changes of the app, the chat's window and the network into marks on the report's timeline,
 * and logs them with the time since an earlier mark. Each handler marks first and then measures,
 * since the time is read from the timeline: measured before the mark, a return would be compared
 * with the previous return, or give "-".
 */
import { Service, inject } from '@angular/core';
import { distinctUntilChanged, filter, skip } from 'rxjs';
import { ChatStoreService } from '../../core/bus/chat-store.service';
import { SharedService } from '../../core/bus/shared.service';
import { SupportEvent } from '../../device/analytics/tables/chat-event';
import { NetworkService } from '../../device/network.service';
import { ChatBayeuxService } from './chat-bayeux.service';
import { ChatLimitsService } from './chat-limits.service';
import { ChatReportService } from './chat-report.service';

/** Reports for how long the app, the chat's window or the connection were away during a chat. */
@Service()
export class ChatTraceService {
  private readonly chat = inject(ChatBayeuxService);
  private readonly limits = inject(ChatLimitsService);
  private readonly report = inject(ChatReportService);
  private readonly store = inject(ChatStoreService);

  constructor() {
    // Unlike the two streams below, no first value is skipped, so the limits learn the app's state
    // from whatever arrives first.
    inject(SharedService)
      .getAppState()
      .subscribe(({ isActive }) => this.onApp(isActive));
    this.store
      .get$('isChatHidden')
      .pipe(distinctUntilChanged(), skip(1))
      .subscribe((isHidden) => this.onChat(!isHidden));
    // The filter stands last, so changes outside a chat still count as the previous value but are
    // not marked. If a loss has no mark, its restoration reports "-" as the time.
    inject(NetworkService)
      .isNetworkConnected$.pipe(
        distinctUntilChanged(),
        skip(1),
        filter(() => !!this.store.get('isChatInit')),
      )
      .subscribe((isConnected) => this.onNetwork(isConnected));
  }

  private onApp(isActive: boolean): void {
    this.limits.isAppActive = isActive;
    this.report.mark(isActive ? 'appUnHide' : 'appHide');
    // The mark and the limits are updated even without a chat; only the logging needs one.
    if (!this.store.get('isChatInit')) return;
    if (!isActive) return this.report.log(SupportEvent.APP_HIDE);
    this.report.log(SupportEvent.APP_UN_HIDE, {
      delta_time_app_expand: this.report.delta('appUnHide', 'appHide'),
    });
  }

  private onChat(isShown: boolean): void {
    this.report.mark(isShown ? 'chatUnHide' : 'chatHide');
    if (!this.chat.isRunning()) return;
    if (isShown) {
      const time = this.report.delta('chatUnHide', 'chatHide');
      this.report.log(SupportEvent.CHAT_UN_HIDE, { delta_time_unfold_chat: time });
    } else {
      // Measures from the agent's arrival to the hiding, not how long the window was away. Without
      // an agent so far it is "-".
      const time = this.report.delta('chatHide', 'agentOnline');
      this.report.log(SupportEvent.CHAT_HIDE, { delta_time_online_rollup: time });
    }
  }

  private onNetwork(isConnected: boolean): void {
    this.report.mark(isConnected ? 'connectionRestored' : 'connectionLost');
    if (!isConnected) return this.report.log(SupportEvent.CONNECTION_LOST);
    this.report.log(SupportEvent.CONNECTION_RESTORED, {
      delta_time_lost_restored: this.report.delta('connectionRestored', 'connectionLost'),
    });
  }
}
