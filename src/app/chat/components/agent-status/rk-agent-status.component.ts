/*
 * Shows the state of the chat's connection as a translated label that later gives way to a dot. A
 * new `status` sets the motion back to `FINAL`, which takes the `dot` class away. When the
 * directive reports that the motion has settled, the state becomes `MOVE` and the class returns.
 */
import { Component, effect, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ChatConnectionState } from '../../../core/tables/chat';
import { AgentStatusState, KitAnimations } from '../../../kit/motion/kit-animations';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';

/** Says whether an agent is there, then shrinks into the dot beside his picture. Each change is said anew. */
@Component({
  selector: 'rk-agent-status',
  imports: [RkMotionDirective, TranslatePipe],
  template: `
    <div
      [class]="status()"
      [class.dot]="state() === states.MOVE"
      [rkMotion]="motion"
      [rkMotionState]="state()"
      (rkMotionSettled)="state.set(states.MOVE)"
    >
      <span role="status">{{ 'chat.agent-status.' + status() | translate }}</span>
    </div>
  `,
  styleUrl: './rk-agent-status.component.scss',
})
export class RkAgentStatusComponent {
  readonly status = input.required<ChatConnectionState>();

  protected readonly motion = KitAnimations.agentStatusAnimation;
  protected readonly states = AgentStatusState;
  protected readonly state = signal<AgentStatusState>(AgentStatusState.FINAL);

  constructor() {
    effect(() => {
      // Read only so that the effect depends on it. Without this call a later status would not
      // bring the label back from the dot.
      this.status();
      this.state.set(AgentStatusState.FINAL);
    });
  }
}
