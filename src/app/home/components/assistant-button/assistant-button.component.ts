import { Component, inject, output, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, merge, switchMap, timer } from 'rxjs';
import { ChatStoreService } from '../../../core/bus/chat-store.service';
import { SharedService } from '../../../core/bus/shared.service';
import { AutotestId } from '../../../core/tables/autotest-id';
import { ChatStorageKey } from '../../../core/tables/chat';
import { RkImageComponent } from '../../../kit/image/rk-image.component';
import { NuboAnimationState } from '../../../kit/nubo/nubo-animation-state';
import { NuboAnimationOptions, RkNuboComponent } from '../../../kit/nubo/rk-nubo.component';

/** The page has settled by then. */
const GREETING_DELAY = 2000;

/** The round button in the notch: the assistant, or the agent of a running chat. */
@Component({
  selector: 'app-assistant-button',
  imports: [RkImageComponent, RkNuboComponent, TranslatePipe],
  template: `
    <button
      type="button"
      [id]="buttonId"
      [attr.aria-label]="'tabs.menu.assistant' | translate"
      (click)="triggerClick.emit()"
    >
      @if (isChatInit()) {
        <rk-image name="agent_hi_light" [size]="60" />
        <i [class]="operatorStatus()"></i>
      } @else if (greeting(); as options) {
        <rk-nubo [animationOptions]="options" (played)="greeting.set(null)" />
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

  protected readonly buttonId = AutotestId.NUBO_BUTTON;
  protected readonly isChatInit = toSignal(this.chat.get$(ChatStorageKey.isChatInit));
  protected readonly operatorStatus = toSignal(this.chat.get$(ChatStorageKey.operatorStatus));
  /** He moves only to greet; a picture costs the phone nothing. */
  protected readonly greeting = signal<NuboAnimationOptions | null>(null);

  constructor() {
    const return$ = inject(SharedService)
      .getAppState()
      .pipe(filter(({ isActive }) => isActive));
    merge(timer(0), return$)
      .pipe(
        switchMap(() => timer(GREETING_DELAY)),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.greeting.set({ state: NuboAnimationState.WINKING, isPaused: true }));
  }
}
