import { Component, input, linkedSignal, signal } from '@angular/core';
import { AppAnimations } from '../../src/app/kit/motion/app-animations';
import { KitAnimations } from '../../src/app/kit/motion/kit-animations';
import { MotionTrigger } from '../../src/app/kit/motion/motion-trigger';
import { RkMotionDirective } from '../../src/app/kit/motion/rk-motion.directive';
import { SharedAnimations } from '../../src/app/kit/motion/shared-animations';

/** Plays one trigger: its states one after another, or entering and leaving. */
@Component({
  selector: 'gallery-trigger',
  imports: [RkMotionDirective],
  template: `
    <button type="button" (click)="play()">
      {{ name() }} <small>{{ isShown() ? state() : 'void' }}</small>
    </button>
    <div class="stage">
      @if (isShown()) {
        <div class="box" [rkMotion]="trigger()" [rkMotionState]="state()">Баланс 128,40 ₴</div>
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
    }
    button {
      width: 100%;
      padding: var(--space-12);
      border: 0;
      border-radius: var(--radius-small) var(--radius-small) 0 0;
      background: var(--color-surface-muted);
      font: var(--type-small-bold);
      text-align: start;
    }
    small {
      color: var(--color-text-muted);
      font: var(--type-caption);
    }
    .stage {
      position: relative;
      height: 80px;
      overflow: hidden;
      border-radius: 0 0 var(--radius-small) var(--radius-small);
      background: var(--color-surface);
    }
    .box {
      padding: var(--space-16);
      background: var(--color-accent-soft);
    }
  `,
})
export class TriggerComponent {
  readonly name = input.required<string>();
  readonly trigger = input.required<MotionTrigger>();

  protected readonly state = linkedSignal(() => this.states()[0]);
  protected readonly isShown = signal(true);

  protected play(): void {
    const next = this.states()[this.states().indexOf(this.state()) + 1];
    if (this.isShown() && next !== undefined) return this.state.set(next);
    this.isShown.update((isShown) => !isShown);
    if (this.isShown()) this.state.set(this.states()[0]);
  }

  private states(): string[] {
    const states = Object.keys(this.trigger().states ?? {});
    return states.length > 0 ? states : [''];
  }
}

@Component({
  selector: 'gallery-motion',
  imports: [TriggerComponent],
  template: `
    @for (table of tables; track table.name) {
      <h2>{{ table.name }}</h2>
      <div class="triggers">
        @for (trigger of table.triggers; track trigger.name) {
          <gallery-trigger [name]="trigger.name" [trigger]="trigger.trigger" />
        }
      </div>
    }
  `,
  styles: `
    h2 {
      margin: var(--space-24) 0 var(--space-12);
      font: var(--type-heading);
    }
    .triggers {
      display: grid;
      gap: var(--space-12);
      grid-template-columns: repeat(auto-fill, minmax(240px, 1fr));
    }
  `,
})
export class MotionPage {
  protected readonly tables = Object.entries({ KitAnimations, AppAnimations, SharedAnimations }).map(
    ([name, table]) => ({ name, triggers: triggersOf(table) }),
  );
}

function triggersOf(table: Readonly<Record<string, MotionTrigger>>) {
  return Object.entries(table).map(([name, trigger]) => ({ name, trigger }));
}
