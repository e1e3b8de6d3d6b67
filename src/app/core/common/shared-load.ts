import { Observable, defer, finalize, shareReplay, take, tap } from 'rxjs';

/** Lets simultaneous callers share one running load per number. */
export class SharedLoad<T> {
  private readonly running = new Map<string, Observable<T>>();

  get(number: string, load: () => Observable<T>): Observable<T> {
    return defer(() => this.running.get(number) ?? this.start(number, load));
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
