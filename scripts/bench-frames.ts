import type { Page } from '@playwright/test';

/** The parts of the first screen: its page, the figure that people look for, and the splash over both. */
interface FirstScreen {
  readonly page: string;
  readonly figure: string;
  readonly cover: string;
}

/** Starts the app anew, and counts the frames in which somebody sees the page, up to the first one with the figure. */
export async function framesToFigure(page: Page, screen: FirstScreen): Promise<number> {
  await page.addInitScript(countFrames, screen);
  await page.reload();
  const frames = await page.waitForFunction(() => document.body.dataset['frames'], null, { timeout: 60_000 });
  return Number(await frames.jsonValue());
}

/** Runs in the browser. */
function countFrames({ page, figure, cover }: FirstScreen): void {
  const opacityOf = (element: Element | null): number =>
    element ? Number(getComputedStyle(element).opacity) * opacityOf(element.parentElement) : 1;
  let frames = 0;
  const look = () => {
    const [shown, awaited, covering] = [page, figure, cover].map((part) => document.querySelector(part));
    const top = shown?.getBoundingClientRect().top ?? Infinity;
    const isSeen = top < innerHeight && (!covering || opacityOf(covering) < 1);
    if (isSeen) frames++;
    // the page may still be moving in: the figure counts if it is on the page's first screenful
    const isThere = awaited && awaited.getBoundingClientRect().bottom - top < innerHeight;
    if (isSeen && isThere && opacityOf(awaited) > 0.5) document.body.dataset['frames'] = String(frames);
    else requestAnimationFrame(look);
  };
  look();
}

/** Runs in the browser: counts the frames between the end of the panel's way out and the awaited text. */
export async function framesUntil([selector, text]: string[]): Promise<number> {
  const nextFrame = () => new Promise(requestAnimationFrame);
  while (!document.querySelector('app-product-accounts')) await nextFrame();
  while (document.querySelector('app-product-accounts')) await nextFrame();
  let frames = 0;
  while (!document.querySelector(selector)?.textContent.includes(text)) {
    await nextFrame();
    frames++;
  }
  return frames;
}
