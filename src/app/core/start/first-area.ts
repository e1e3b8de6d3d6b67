/** Fetches the code of the first screen while the app itself is still starting. */
export function fetchFirstArea(isSignedIn: boolean): void {
  const parts = isSignedIn
    ? [import('../routing/main.module'), import('../../home/home.module')]
    : [import('../../auth/auth.module')];
  // the router loads what is missing, and tells when it can't
  Promise.all(parts).catch(() => undefined);
}
