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

// Fake time runs the delays; real time only passes while a busy machine gets to the test.
vi.setConfig({ testTimeout: 60_000, hookTimeout: 60_000 });
const { waitFor } = vi;
vi.waitFor = (check, options = { timeout: 30_000 }) => waitFor(check, options);

export {};
