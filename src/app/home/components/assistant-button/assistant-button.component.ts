import { Component, computed, inject, output, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { map, switchMap, timer } from 'rxjs';
import { NuboService } from '../../../assistant/services/nubo.service';
import { ChatStoreService } from '../../../core/bus/chat-store.service';
import { AutotestId } from '../../../core/tables/autotest-id';
import { ChatStorageKey } from '../../../core/tables/chat';
import { RkImageComponent } from '../../../kit/image/rk-image.component';
import { NuboAnimationState } from '../../../kit/nubo/nubo-animation-state';
import { NuboSkinFiles } from '../../../kit/nubo/nubo-skin';
import { NuboAnimationOptions, RkNuboComponent } from '../../../kit/nubo/rk-nubo.component';

const DRESSING_DELAY = 800;

/** The round button in the notch: the assistant, or the agent of a running chat. */
@Component({
  selector: 'app-assistant-button',
  imports: [RkImageComponent, RkNuboComponent, TranslatePipe],
  template: `
    <button
      type="button"
      [id]="buttonId"
      [attr.aria-label]="(isChatInit() ? 'chat.title' : 'tabs.menu.assistant') | translate"
      (click)="triggerClick.emit()"
    >
      @if (isChatInit()) {
        <rk-image name="agent_hi_light" [size]="60" />
        <i [class]="operatorStatus()" [class.unread]="unread()">{{ unread() || '' }}</i>
      } @else if (asked() || skinName()) {
        <rk-nubo [skinName]="skinName()" [animationOptions]="asked() ?? atRest" (played)="rest()" />
      } @else {
        <img src="assets/jsons/nubo/still.svg" alt="" />
      }
    </button>
  `,
  styleUrl: './assistant-button.component.scss',
})
export class AssistantButtonComponent {
  readonly triggerClick = output();

  private readonly chat = inject(ChatStoreService);
  private readonly nubo = inject(NuboService);
  private readonly isPageDrawn = toSignal(timer(DRESSING_DELAY).pipe(map(() => true)));

  protected readonly buttonId = AutotestId.NUBO_BUTTON;
  protected readonly isChatInit = toSignal(this.chat.get$(ChatStorageKey.isChatInit));
  private readonly isChatHidden = toSignal(this.chat.get$(ChatStorageKey.isChatHidden));
  /** The number of unread messages. An open chat shows them itself, so it is 0 then. */
  protected readonly unread = computed(() => (this.isChatHidden() ? this.chat.unread() : 0));
  protected readonly operatorStatus = this.chat.shownStatus;
  /** The animation that the assistant has to play. Null while he rests: a picture saves battery. */
  protected readonly asked = signal<NuboAnimationOptions | null>(null);
  /** The assistant's special outfit. Null for the usual one, which the picture shows. */
  protected readonly skinName = computed(() => {
    const name = this.isPageDrawn() && this.nubo.skinName;
    return name && NuboSkinFiles[name] ? name : null;
  });
  protected readonly atRest: NuboAnimationOptions = { state: NuboAnimationState.STATIC, isPaused: true };

  constructor() {
    this.nubo.animationOptions$.pipe(takeUntilDestroyed()).subscribe((options) => this.asked.set(options));
    this.nubo
      .handleInitialGreetingAnimation()
      .pipe(
        switchMap(() => this.nubo.handleAppStateGreetingAnimation()),
        takeUntilDestroyed(),
      )
      .subscribe();
  }

  protected rest(): void {
    if (!this.asked()?.isPaused) this.asked.set(null);
  }
}
