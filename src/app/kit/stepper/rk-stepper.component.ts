import { booleanAttribute, Component, computed, input, linkedSignal } from '@angular/core';

interface Step {
  /** Already translated. */
  readonly name: string;
  readonly isPassed?: boolean;
}

/** Shows how far someone is in a row of steps. */
@Component({
  selector: 'rk-stepper',
  host: { '[class.bordered]': 'isBorderTop()' },
  template: `
    <ol>
      @for (step of steps(); track $index) {
        <li
          [class.passed]="passed()[$index]"
          [class.current]="$index === current()"
          [attr.aria-current]="$index === current() ? 'step' : null"
          [attr.aria-label]="isStepNameVisible() ? null : step.name"
        >
          @if (isStepNameVisible()) {
            <span>{{ step.name }}</span>
          }
        </li>
      }
    </ol>
  `,
  styleUrl: './rk-stepper.component.scss',
})
export class RkStepperComponent {
  readonly steps = input<readonly Step[]>([]);
  readonly selectedStepIndex = input(0);
  readonly isStepNameVisible = input(true, { transform: booleanAttribute });
  readonly isBorderTop = input(true, { transform: booleanAttribute });

  protected readonly current = computed(() => Math.min(this.selectedStepIndex(), this.steps().length - 1));
  /** Remembers which steps were gone through: those skipped by a jump ahead do not count as passed. */
  protected readonly passed = linkedSignal<{ steps: readonly Step[]; index: number }, readonly boolean[]>({
    source: () => ({ steps: this.steps(), index: this.selectedStepIndex() }),
    computation: ({ steps, index }, before) => {
      if (before?.source.steps === steps) return move(before.value, before.source.index, index);
      const passed = steps.map(({ isPassed }) => isPassed ?? false);
      return before ? move(passed, before.source.index, index) : passed;
    },
  });
}

function move(passed: readonly boolean[], from: number, to: number): readonly boolean[] {
  if (to < from) return passed.map((isPassed, index) => isPassed && index !== from && index !== from - 1);
  if (to > from)
    return passed.map((isPassed, index) => isPassed || (to <= passed.length && index === to - 1));
  return passed;
}
