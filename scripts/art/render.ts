/*
 * Draws SVG texts and animation frames in a Chromium that is started for each call and closed
 * again, even when the work throws. Values pass between Node and the page as plain data, so the
 * functions given to page.evaluate can't reach this module's variables. The SVG text that frameOf
 * returns can serve as the svg of a Picture for render.
 */
import { execFileSync } from 'node:child_process';
import { type Page, chromium } from '@playwright/test';
import type { LottiePlayer } from 'lottie-web';

export interface Picture {
  readonly svg: string;
  readonly type: 'image/webp' | 'image/png';
  /** 1 keeps the picture as it is; less makes the file smaller. */
  readonly quality: number;
}

async function withPage<T>(work: (page: Page) => Promise<T>): Promise<T> {
  const executablePath = execFileSync('which', ['chromium'], { encoding: 'utf8' }).trim();
  const browser = await chromium.launch({ executablePath });
  try {
    // The await matters: without it, finally would close the browser while the work is still
    // running.
    return await work(await browser.newPage());
  } finally {
    await browser.close();
  }
}

/** Turns SVG texts into pixels, with this computer's browser. */
export async function render(pictures: readonly Picture[]): Promise<Buffer[]> {
  const addresses = await withPage((page) =>
    page.evaluate(
      (all) =>
        Promise.all(
          all.map(async ({ svg, type, quality }) => {
            const image = new Image();
            // Encoding is needed because a bare "#", as in a colour, would end the data URL early.
            image.src = `data:image/svg+xml,${encodeURIComponent(svg)}`;
            // Waits until the size is known; one picture that can't be decoded rejects the whole
            // batch.
            await image.decode();
            const canvas = document.createElement('canvas');
            canvas.width = image.width;
            canvas.height = image.height;
            canvas.getContext('2d')?.drawImage(image, 0, 0);
            return canvas.toDataURL(type, quality);
          }),
        ),
      pictures,
    ),
  );
  // Keeps what follows the first comma, the base64 part, in the order of the pictures.
  return addresses.map((address) => Buffer.from(address.slice(address.indexOf(',') + 1), 'base64'));
}

/** One frame of an animation, as an SVG text. */
export function frameOf(animation: string, frame = 0): Promise<string> {
  return withPage(async (page) => {
    await page.addScriptTag({ path: 'node_modules/lottie-web/build/player/lottie_light.min.js' });
    return page.evaluate(
      ([text, frame]) => {
        const { lottie } = globalThis as unknown as { lottie: LottiePlayer };
        const player = lottie.loadAnimation({
          container: document.body,
          autoplay: false,
          animationData: JSON.parse(text),
          rendererSettings: { progressiveLoad: true },
        });
        // With true, the value counts frames, not milliseconds.
        player.goToAndStop(frame, true);
        const [drawing] = document.body.getElementsByTagName('svg');
        for (const hidden of drawing.querySelectorAll('[style*="display: none"], [opacity="0"]'))
          hidden.remove();
        drawing.removeAttribute('style');
        return new XMLSerializer()
          .serializeToString(drawing)
          .replaceAll('__lottie_element_', 'n')
          .replace(/(\.\d)\d+/g, '$1');
      },
      [animation, frame] as const,
    );
  });
}
