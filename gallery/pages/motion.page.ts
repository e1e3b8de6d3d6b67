import { Component, input, linkedSignal, signal } from '@angular/core';
import { RkButtonComponent } from '../../src/app/kit/button/rk-button.component';
import { AppAnimations } from '../../src/app/kit/motion/app-animations';
import { KitAnimations } from '../../src/app/kit/motion/kit-animations';
import { MotionTrigger } from '../../src/app/kit/motion/motion-trigger';
import { RkMotionDirective } from '../../src/app/kit/motion/rk-motion.directive';
import { SharedAnimations } from '../../src/app/kit/motion/shared-animations';

/** Plays one trigger with every tap: its states one after another, then leaving, then entering. */
@Component({
  selector: 'gallery-trigger',
  imports: [RkMotionDirective],
  template: `
    <button type="button" (click)="play()">
      {{ name() }} <small>{{ isShown() ? state() : 'void' }}</small> <output>{{ settled() }}</output>
    </button>
    <div class="stage">
      @if (isShown()) {
        <div
          class="box"
          [class.centred]="name() === 'slideFromBottom'"
          [class.cover]="name() === 'tarnelloTvFadeIn'"
          [rkMotion]="trigger()"
          [rkMotionState]="state()"
          (rkMotionSettled)="settled.set($event)"
        >
          Баланс 128,40 ₴
        </div>
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
      overflow: hidden;
      border: 1px solid var(--color-line);
      border-radius: var(--radius);
    }
    button {
      display: flex;
      justify-content: space-between;
      width: 100%;
      padding: var(--space-12) var(--space-16);
      border: 0;
      background: var(--color-surface);
      font: var(--type-small-bold);
    }
    small {
      color: var(--color-text-muted);
      font: var(--type-small);
    }
    .stage {
      position: relative;
      height: 88px;
      overflow: hidden;
    }
    .box {
      padding: var(--space-12);
      background: var(--color-accent-soft);
    }
    .cover {
      color: var(--color-white);
    }
    .centred {
      position: relative;
      left: 50%;
    }
  `,
})
export class TriggerComponent {
  readonly name = input.required<string>();
  readonly trigger = input.required<MotionTrigger>();

  protected readonly state = linkedSignal(() => this.states()[0]);
  protected readonly isShown = signal(true);
  protected readonly settled = signal('');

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
  selector: 'gallery-line',
  imports: [RkMotionDirective],
  template: `<p [rkMotion]="motion">The card waits for this line, which another component draws.</p>`,
})
export class LineComponent {
  protected readonly motion = AppAnimations.fadeInOutFromBottom;
}

@Component({
  selector: 'gallery-motion',
  imports: [LineComponent, RkButtonComponent, RkMotionDirective, TriggerComponent],
  template: `
    <h2>Children first</h2>
    <rk-button rk-secondary (triggerClick)="isCardShown.set(!isCardShown())">Card</rk-button>
    @if (isCardShown()) {
      <div class="card" [rkMotion]="app.opacityTrigger">
        <gallery-line />
        <p class="pulse">A line that pulses by itself changes nothing.</p>
      </div>
    }
    <h2>Rows</h2>
    <rk-button rk-secondary (triggerClick)="mix()">Mix</rk-button>
    @for (row of rows(); track row) {
      <p class="row" [rkMotion]="app.filterAnimation">{{ row }}</p>
    }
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
    .card,
    .row {
      margin-top: var(--space-8);
      padding: var(--space-12) var(--space-16);
      border-radius: var(--radius);
      background: var(--color-surface);
    }
    .pulse {
      animation: pulse 0.1s 20 alternate;
    }
    @keyframes pulse {
      to {
        opacity: 0.6;
      }
    }
    .triggers {
      display: grid;
      gap: var(--space-12);
      grid-template-columns: repeat(auto-fill, minmax(240px, 1fr));
    }
  `,
})
export class MotionPage {
  protected readonly app = AppAnimations;
  protected readonly tables = Object.entries({ KitAnimations, AppAnimations, SharedAnimations }).map(
    ([name, table]) => ({ name, triggers: triggersOf(table) }),
  );
  protected readonly isCardShown = signal(false);
  protected readonly rows = signal(ROWS);

  /** Removes some rows, brings some back, and changes the order of all. */
  protected mix(): void {
    const rest = ROWS.filter(() => Math.random() < 0.7);
    this.rows.set(rest.sort(() => Math.random() - 0.5));
  }
}

const ROWS: readonly string[] = ['Інтернет', 'Дзвінки', 'SMS', 'Роумінг', 'Телебачення'];

function triggersOf(table: Readonly<Record<string, MotionTrigger>>) {
  return Object.entries(table).map(([name, trigger]) => ({ name, trigger }));
}
