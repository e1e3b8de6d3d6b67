import { ErrorHandler, Service, inject } from '@angular/core';
import { defer, finalize } from 'rxjs';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { SupportEvent } from '../../device/analytics/tables/chat-event';
import { RkVoiceService } from '../../kit/voice/rk-voice.service';
import { VoiceRequest, VoiceType } from '../tables/voice';
import { DiiaVoiceService } from './diia-voice.service';
import { ESimVoiceService } from './e-sim-voice.service';
import { MigrationVoiceService } from './migration-voice.service';
import { RateAppVoiceService } from './rate-app-voice.service';
import { UpdateAppVoiceService } from './update-app-voice.service';
import { VoiceOpening } from './voice-opening';
import { WidgetTutorialService } from './widget-tutorial.service';

/** Lets the assistant speak of one thing at a time. The latest request wins; what it pushes away does not come back. */
@Service()
export class VoiceService {
  private readonly analytics = inject(AnalyticsService);
  private readonly bubbles = inject(RkVoiceService);
  private readonly errors = inject(ErrorHandler);

  private readonly diia = inject(DiiaVoiceService);
  private readonly eSim = inject(ESimVoiceService);
  private readonly migration = inject(MigrationVoiceService);
  private readonly rateApp = inject(RateAppVoiceService);
  private readonly update = inject(UpdateAppVoiceService);
  private readonly widgets = inject(WidgetTutorialService);

  private readonly kinds: Readonly<Record<VoiceType, VoiceOpening>> = {
    [VoiceType.DIIA]: (host) => this.diia.init(host),
    [VoiceType.E_SIM]: (host) => this.eSim.init(host),
    [VoiceType.PRP_TO_POP_MIGRATION]: (host) => this.migration.init(host),
    [VoiceType.RATE_APP]: (host) => this.rateApp.init(host),
    [VoiceType.UPDATE_APP]: (host) => this.update.init(host),
    [VoiceType.WIDGET_TUTORIAL]: (host) => this.widgets.initVoice(host),
  };

  /** The request whose bubble shows, or whose answer is being carried out. */
  private current: VoiceRequest | null = null;
  private next: VoiceRequest | null = null;

  /** Replaces the bubble on screen. If an answer is being carried out, the request waits for its end. */
  add(request: VoiceRequest): void {
    this.analytics.logEvent(SupportEvent.NUBO_SHOW, { initializer: request.type });
    this.next = request;
    this.bubbles.dismiss();
    this.showNext();
  }

  /** Lets the next request come at once. The bubble on screen stays until it is answered or replaced. */
  close(): void {
    this.current = null;
    this.showNext();
  }

  closeAll(): void {
    this.current = null;
    this.next = null;
  }

  private showNext(): void {
    const request = this.next;
    if (this.current || !request) return;
    this.next = null;
    // the bubble of a closed request may still be on screen
    this.bubbles.dismiss();
    this.current = request;
    defer(() => this.kinds[request.type](request.insertInto))
      .pipe(finalize(() => this.finish(request)))
      .subscribe({ error: (failure: unknown) => this.errors.handleError(failure) });
  }

  private finish(request: VoiceRequest): void {
    if (this.current !== request) return;
    this.current = null;
    this.showNext();
  }
}
