/** Hears the links that other sites pass to the page "static/link.html", after its "#". */
export function listen(listener: (link: string) => void): void {
  new BroadcastChannel('links').addEventListener('message', ({ data }) => listener(String(data)));
}
