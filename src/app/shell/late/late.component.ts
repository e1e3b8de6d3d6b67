/*
 * Runs the loader function its parent hands in, creates the component class it resolves to at a
 * placeholder in the template, and keeps the reference in a signal. A spinner shows until that
 * signal is set; a rejected load puts an error block in its place, whose event starts the fetch
 * again. An effect carries the given inputs over to the created component.
 */
import {
  Component,
  ComponentRef,
  DestroyRef,
  OnInit,
  Type,
  ViewContainerRef,
  computed,
  effect,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { defer } from 'rxjs';
import { RkSpinnerComponent } from '../../kit/spinner/rk-spinner.component';
import { ContentTechErrorComponent } from '../content-tech-error/content-tech-error.component';

/** Shows a component of another feature, which is loaded only now. If that fails, it can be tried again. */
@Component({
  selector: 'app-late',
  imports: [ContentTechErrorComponent, RkSpinnerComponent],
  template: `
    @if (isMissing()) {
      <app-content-tech-error [requestName]="name()" (techErrorChange)="fetch()" />
    } @else if (!created()) {
      <rk-spinner />
    }
    <ng-container #place />
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      flex-direction: column;
    }
  `,
})
export class LateComponent<Late> implements OnInit {
  /** Names the load for the error that shows when it fails. */
  readonly name = input.required<string>();
  readonly load = input.required<() => Promise<Type<Late>>>();
  readonly inputs = input<Readonly<Record<string, unknown>>>({});

  private readonly destroyRef = inject(DestroyRef);
  private readonly place = viewChild.required('place', { read: ViewContainerRef });

  protected readonly created = signal<ComponentRef<Late> | null>(null);
  protected readonly isMissing = signal(false);
  /** The loaded component; undefined until it is there. */
  readonly instance = computed(() => this.created()?.instance);

  constructor() {
    // Both signals are read in the loop, so the values are set once the component is created and
    // again with each new record.
    effect(() => {
      for (const [name, value] of Object.entries(this.inputs())) this.created()?.setInput(name, value);
    });
  }

  ngOnInit(): void {
    this.fetch();
  }

  protected fetch(): void {
    this.isMissing.set(false);
    // `defer` calls the loader anew on every fetch, so a retry does not get the old rejected
    // promise back. If the host is destroyed while the load runs, nothing is created any more.
    defer(this.load())
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe({
        next: (type) => this.created.set(this.place().createComponent(type)),
        error: () => this.isMissing.set(true),
      });
  }
}
