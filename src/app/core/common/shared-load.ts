import {
  Observable,
  catchError,
  defer,
  finalize,
  map,
  of,
  shareReplay,
  switchMap,
  take,
  tap,
  throwError,
} from 'rxjs';

/**
 * Lets simultaneous callers share one running load per number. Nothing is kept once it has ended: a fresh answer comes
 * from the cache of the middleware's client, and a failed load is asked again by the next caller.
 */
export class SharedLoad<T> {
  private readonly running = new Map<string, Observable<T>>();
  private outdatedTimes = 0;

  get(number: string, load: () => Observable<T>): Observable<T> {
    return defer(() => this.running.get(number) ?? this.start(number, load));
  }

  /**
   * Loads for the number in use. After a switch to another number, or a call of `outdate`, callers that still
   * wait get the answer of a new load.
   */
  getForCurrent(numberOf: () => string | null, load: (number: string) => Observable<T>): Observable<T> {
    return defer(() => {
      const number = numberOf() ?? '';
      const { outdatedTimes } = this;
      const isValid = () => (numberOf() ?? '') === number && outdatedTimes === this.outdatedTimes;
      return this.get(number, () => load(number)).pipe(
        map((answer) => of(answer)),
        catchError((failure: unknown) => of(throwError(() => failure))),
        switchMap((outcome) => (isValid() ? outcome : this.getForCurrent(numberOf, load))),
      );
    });
  }

  /** Called when the data have changed: a load that is on its way may bring the old ones. */
  outdate(): void {
    this.outdatedTimes++;
    this.running.clear();
  }

  private start(number: string, load: () => Observable<T>): Observable<T> {
    const forget = () => {
      if (this.running.get(number) === running) this.running.delete(number);
    };
    const running: Observable<T> = load().pipe(
      take(1),
      tap({ next: forget, error: forget }),
      finalize(forget),
      shareReplay({ bufferSize: 1, refCount: true }),
    );
    this.running.set(number, running);
    return running;
  }
}
