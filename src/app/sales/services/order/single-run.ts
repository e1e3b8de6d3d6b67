import { AsyncSubject, Observable, defer, tap } from 'rxjs';

/** Runs work only once at a time, and always to its end. Callers that come meanwhile get the same answer. */
export class SingleRun<T> {
  private running?: Observable<T>;

  get(work: () => Observable<T>): Observable<T> {
    return defer(() => this.running ?? this.start(work));
  }

  private start(work: () => Observable<T>): Observable<T> {
    const answer = new AsyncSubject<T>();
    const end = () => (this.running = undefined);
    this.running = answer;
    defer(work)
      .pipe(tap({ error: end, complete: end }))
      .subscribe(answer);
    return answer;
  }
}
