import { Observable } from 'rxjs';

/** What a plugin reports, for as long as somebody listens. */
export function pluginEvents<Event>(
  attach: (listener: (event: Event) => void) => Promise<{ remove(): Promise<void> }>,
): Observable<Event> {
  return new Observable((subscriber) => {
    const attached = attach((event) => subscriber.next(event));
    attached.catch((error: unknown) => subscriber.error(error));
    return () => {
      attached.then((listener) => listener.remove()).catch(() => {});
    };
  });
}
