import { Component, DestroyRef, ElementRef, effect, inject, input, untracked } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { Observable, concatMap, filter, first, map, merge, switchMap, take, tap, timer } from 'rxjs';
import { NuboService } from '../../../assistant/services/nubo.service';
import { VoiceService } from '../../../assistant/services/voice.service';
import { VoiceType } from '../../../assistant/tables/voice';
import { onBackButton } from '../../../core/common/back-button';
import { injectOnView } from '../../../core/common/on-view';
import type { PpmInfo } from '../../../diagnostics/tables/ppm';
import { RkVoiceService } from '../../../kit/voice/rk-voice.service';
import { RkVoiceEvent } from '../../../kit/voice/voice-result';
import { VoicePromptsService } from '../../services/voice-prompts.service';

const LOOK_INTERVAL = 500;

/** The place above the assistant's button where his bubbles stand. */
@Component({
  selector: 'app-home-voice',
  template: '',
  styles: `
    :host {
      --speaker: calc(53px + var(--sab));

      position: fixed;
      right: 0;
      bottom: calc(115px + var(--sab));
      left: 0;
      z-index: 11;
    }
  `,
})
export class HomeVoiceComponent {
  /** The checks of the number are over. */
  readonly isDecided = input.required<boolean>();
  /** Whatever the checks have found was said, and the subscriber's name is back. */
  readonly isEOkCompleted = input(false);
  readonly ppmInfo = input.required<PpmInfo | null>();
  /** Something covers the page. */
  readonly isCovered = input(false);

  private readonly bubbles = inject(RkVoiceService);
  private readonly isOnView = injectOnView();
  private readonly nubo = inject(NuboService);
  private readonly prompts = inject(VoicePromptsService);
  private readonly voices = inject(VoiceService);

  constructor() {
    const insertInto = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    merge(this.getReminders(), this.getPrompts())
      .pipe(
        concatMap((type) => this.whenFree().pipe(map(() => type))),
        // the reminder comes with each news of the package, and the change to an eSIM may be over
        filter((type) => type !== VoiceType.E_SIM || this.prompts.isESimWaiting),
        takeUntilDestroyed(),
      )
      .subscribe((type) => this.voices.add({ type, insertInto }));
    onBackButton(() => this.closeOnBack());
    effect(() => this.isEOkCompleted() && untracked(() => this.prompts.checkIsNuboPatriotic()));
    // a notification can open the panel while a bubble shows
    effect(() => this.isCovered() && untracked(() => this.giveWay()));
    inject(DestroyRef).onDestroy(() => {
      this.voices.closeAll();
      this.giveWay();
    });
  }

  /** Closes the bubble without an answer. What it had to say comes again another time. */
  private giveWay(): void {
    if (!this.bubbles.isShown) return;
    this.bubbles.dismiss();
    // else the assistant would keep the worried face that belongs to the bubble
    this.nubo.animationOptions$.next(null);
  }

  /** False when there is no bubble, or a drawer over it. */
  private closeOnBack(): boolean {
    if (!this.bubbles.isShown || document.querySelector('rk-drawer')) return false;
    this.bubbles.dismiss({ event: RkVoiceEvent.BACKDROP_DISMISS });
    return true;
  }

  private getReminders(): Observable<VoiceType> {
    return toObservable(this.ppmInfo).pipe(
      filter((info) => info !== null),
      tap(() => this.nubo.greetingAnimation$.next()),
      filter(() => this.prompts.isESimWaiting),
      map(() => VoiceType.E_SIM),
    );
  }

  private getPrompts(): Observable<VoiceType> {
    return toObservable(this.isDecided).pipe(
      filter(Boolean),
      take(1),
      switchMap(() => this.prompts.getPrompts()),
    );
  }

  /** Waits until home is on view and nothing lies over it, so that a bubble interrupts nobody. */
  private whenFree(): Observable<unknown> {
    return timer(0, LOOK_INTERVAL).pipe(
      first(
        () =>
          this.isOnView() &&
          !this.isCovered() &&
          !this.bubbles.isShown &&
          !document.querySelector('rk-drawer'),
      ),
    );
  }
}
