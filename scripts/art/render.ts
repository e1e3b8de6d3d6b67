import { execFileSync } from 'node:child_process';
import { chromium } from '@playwright/test';

export interface Picture {
  readonly svg: string;
  readonly type: 'image/webp' | 'image/png';
  /** 1 keeps every pixel. */
  readonly quality: number;
}

/** Draws SVG texts as pixels, in the browser of this machine. */
export async function render(pictures: readonly Picture[]): Promise<Buffer[]> {
  const executablePath = execFileSync('which', ['chromium'], { encoding: 'utf8' }).trim();
  const browser = await chromium.launch({ executablePath });
  const page = await browser.newPage();
  const addresses = await page.evaluate(
    (all) =>
      Promise.all(
        all.map(async ({ svg, type, quality }) => {
          const image = new Image();
          image.src = `data:image/svg+xml,${encodeURIComponent(svg)}`;
          await image.decode();
          const canvas = document.createElement('canvas');
          canvas.width = image.width;
          canvas.height = image.height;
          canvas.getContext('2d')?.drawImage(image, 0, 0);
          return canvas.toDataURL(type, quality);
        }),
      ),
    pictures,
  );
  await browser.close();
  return addresses.map((address) => Buffer.from(address.slice(address.indexOf(',') + 1), 'base64'));
}
