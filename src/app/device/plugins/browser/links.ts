/** The page "static/link.html" speaks here; other sites lead to it with the link behind the hash. */
export function listen(listener: (link: string) => void): void {
  new BroadcastChannel('links').addEventListener('message', ({ data }) => listener(String(data)));
}
