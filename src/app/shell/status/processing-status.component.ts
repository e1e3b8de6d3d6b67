import { Component, DestroyRef, OnInit, computed, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Subscription, map, merge, timer } from 'rxjs';
import { SECOND_MS } from '../../core/common/times';
import { RkSpinnerComponent } from '../../kit/spinner/rk-spinner.component';
import { StatusComponent } from './status.component';

/** A long wait: a spinner, and texts that tell one after another what is being done. The last one stays. */
@Component({
  selector: 'app-processing-status',
  imports: [RkSpinnerComponent, StatusComponent],
  template: `
    <rk-spinner />
    <app-status role="status" [title]="title()" [description]="description()" />
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: center;
      width: 100%;
    }

    rk-spinner {
      width: 196px;
      height: 196px;
    }
  `,
  host: { '[attr.title]': 'null' },
})
export class ProcessingStatusComponent implements OnInit {
  /** Title and texts may hold markup. */
  readonly title = input<string>();
  readonly descriptionArray = input.required<readonly string[]>();
  /** Seconds in which all texts have their turn, each for as long as the others. */
  readonly descriptionPeriodTime = input(0);
  /** Seconds after which each of the following texts comes, where they don't share the time evenly. */
  readonly descriptionTimes = input<readonly number[]>();

  private readonly destroyRef = inject(DestroyRef);
  private readonly descriptionIndex = signal(0);
  private changes?: Subscription;

  protected readonly description = computed(() => {
    const texts = this.descriptionArray();
    return texts[Math.min(this.descriptionIndex(), texts.length - 1)];
  });

  ngOnInit(): void {
    this.initInterval();
  }

  /** Begins again with the first text. */
  initInterval(): void {
    this.changes?.unsubscribe();
    this.descriptionIndex.set(0);
    const count = this.descriptionArray().length;
    const share = this.descriptionPeriodTime() / count;
    const times = this.descriptionTimes() ?? Array.from({ length: count }, (_, index) => share * (index + 1));
    this.changes = merge(
      ...times.slice(0, count - 1).map((time, index) => timer(time * SECOND_MS).pipe(map(() => index + 1))),
    )
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((index) => this.descriptionIndex.set(index));
  }
}
