import { Signal, computed, effect, signal, untracked } from '@angular/core';
import { Observable } from 'rxjs';

interface Options<T, P> {
  /** What the request depends on: it goes out anew when that changes, and not at all while it is undefined. */
  params?(): P | undefined;
  stream(request: { readonly params: P }): Observable<T>;
}

interface State<T> {
  readonly value?: T;
  readonly error?: unknown;
  readonly isLoading: boolean;
}

export interface RxResource<T> {
  readonly value: Signal<T>;
  readonly error: Signal<unknown>;
  readonly isLoading: Signal<boolean>;
  hasValue(): this is RxResource<Exclude<T, undefined>>;
  /** Asks once more; what is there stays until the answer comes. */
  reload(): void;
}

/**
 * What a page shows of one request. Angular's own function of this name would cost the first screen its weight, and as
 * soon as the app starts it makes errors whose places the browser then looks for in the whole program.
 */
export function rxResource<T, P = unknown>({ params, stream }: Options<T, P>): RxResource<T | undefined> {
  const state = signal<State<T>>({ isLoading: true });
  const turn = signal(0);
  const request = computed(() => ({ params: params ? params() : ({} as P), turn: turn() }));
  let lastTurn = 0;

  effect((onCleanup) => {
    const { params, turn } = request();
    const isReload = turn !== lastTurn;
    lastTurn = turn;
    if (params === undefined) return state.set({ isLoading: false });
    untracked(() => {
      state.update(({ value }) => ({ value: isReload ? value : undefined, isLoading: true }));
      const subscription = stream({ params }).subscribe({
        next: (value) => state.set({ value, isLoading: false }),
        error: (error: unknown) => state.set({ error, isLoading: false }),
        complete: () => {
          if (state().isLoading) state.set({ error: new Error('No answer'), isLoading: false });
        },
      });
      onCleanup(() => subscription.unsubscribe());
    });
  });

  const value = computed(() => state().value);
  return {
    value,
    error: computed(() => state().error),
    isLoading: computed(() => state().isLoading),
    hasValue(): this is RxResource<Exclude<T, undefined>> {
      return value() !== undefined;
    },
    reload: () => turn.update((last) => last + 1),
  };
}
