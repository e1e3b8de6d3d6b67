/**
 * Hears the links that the page "static/link.html" passes on: other sites open that page with a link after
 * its "#".
 */
export function listen(listener: (link: string) => void): void {
  new BroadcastChannel('links').addEventListener('message', ({ data }) => listener(String(data)));
}
