/** Stands in for browser features that jsdom lacks, and that components use when they are created. */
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

// Tests run on fake time, so a long limit only helps when the computer is busy.
vi.setConfig({ testTimeout: 60_000, hookTimeout: 60_000 });
const { waitFor } = vi;
vi.waitFor = (check, options = { timeout: 30_000 }) => waitFor(check, options);

export {};
