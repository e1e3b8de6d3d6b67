/** What jsdom lacks and the app's pieces call on creation. */
class SilentObserver {
  observe(): void {}
  unobserve(): void {}
  disconnect(): void {}
}

Object.assign(globalThis, {
  IntersectionObserver: globalThis.IntersectionObserver ?? SilentObserver,
  ResizeObserver: globalThis.ResizeObserver ?? SilentObserver,
  matchMedia:
    globalThis.matchMedia ?? (() => ({ matches: false, addEventListener() {}, removeEventListener() {} })),
});

export {};
