const explained = new WeakSet<object>();

/** Whether the subscriber was told the reason already; who asked has to tell of any other failure. */
export function isExplained(failure: unknown): boolean {
  return typeof failure === 'object' && failure !== null && explained.has(failure);
}

export function markExplained(failure: unknown): void {
  if (typeof failure === 'object' && failure !== null) explained.add(failure);
}
