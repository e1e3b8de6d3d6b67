import type { Page } from '@playwright/test';

interface TextBox {
  readonly text: string;
  readonly isLarge: boolean;
  /** Part of the text is cut off by an element around it. */
  readonly isCutOff: boolean;
  /** The part of the text that can be seen. */
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
  /**
   * Into how many pieces to divide the text: each is measured by itself, as the background can change along a
   * line.
   */
  readonly parts: number;
}

const HIDDEN_TEXT = '*, ::placeholder { -webkit-text-fill-color: transparent !important; }';

export async function cutOffTexts(page: Page): Promise<string[]> {
  return (await page.evaluate(findTexts)).filter(({ isCutOff }) => isCutOff).map(({ text }) => text);
}

/**
 * Texts that are covered, or too pale for their ground. The page is photographed with and without its texts, so that
 * pictures, gradients and transparency count as they are seen.
 */
export async function paleTexts(page: Page): Promise<string[]> {
  const boxes = await page.evaluate(findTexts);
  const withTexts = await photograph(page);
  const style = await page.addStyleTag({ content: HIDDEN_TEXT });
  const ground = await photograph(page);
  await style.evaluate((element: Element) => element.remove());
  return page.evaluate(findPale, { boxes, withTexts, ground });
}

async function photograph(page: Page): Promise<string> {
  return (await page.screenshot({ animations: 'disabled', caret: 'hide' })).toString('base64');
}

/** Every line of text that can be seen. Controls that are switched off may be pale. */
function findTexts(): TextBox[] {
  const isSwitchedOff = (element: Element) =>
    !!element.closest(':disabled, [inert]') || !!element.closest('label')?.control?.matches(':disabled');
  const isUnderBar = (element: Element, x: number, y: number) => {
    let above = document.elementFromPoint(x, y);
    while (above && !above.contains(element)) {
      if (/fixed|sticky/.test(getComputedStyle(above).position)) return true;
      above = above.parentElement;
    }
    return false;
  };

  const found: TextBox[] = [];
  const add = (element: Element, text: string, box: DOMRect, style: CSSStyleDeclaration, parts: number) => {
    const isShown = element.checkVisibility({ visibilityProperty: true, opacityProperty: true });
    if (!isShown || isSwitchedOff(element) || /, 0\)$/.test(style.webkitTextFillColor)) return;
    let { left, right, top, bottom } = box;
    let isCutOff = false;
    for (let around: Element | null = element; around; around = around.parentElement) {
      const { overflowX, textOverflow, display } = getComputedStyle(around);
      if (overflowX === 'visible' || display === 'inline') continue;
      const frame = around.getBoundingClientRect();
      const isOutside = left < frame.left - 1 || right > frame.right + 1;
      if (isOutside && overflowX === 'hidden' && textOverflow !== 'ellipsis') isCutOff = true;
      [left, right] = [Math.max(left, frame.left), Math.min(right, frame.right)];
      [top, bottom] = [Math.max(top, frame.top), Math.min(bottom, frame.bottom)];
    }
    const [width, height] = [right - left, bottom - top];
    // what has been scrolled away, also under a bar, is seen by scrolling
    if (width < 8 || height < box.height / 2 || isUnderBar(element, left + width / 2, top + height / 2))
      return;
    const size = parseFloat(style.fontSize);
    const isLarge = size >= 24 || (size >= 18.66 && Number(style.fontWeight) >= 700);
    found.push({ text, isLarge, isCutOff, x: left, y: top, width, height, parts });
  };

  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  const range = document.createRange();
  while (texts.nextNode()) {
    const text = texts.currentNode.textContent?.trim();
    const element = texts.currentNode.parentElement;
    if (!text || !element) continue;
    range.selectNodeContents(texts.currentNode);
    for (const line of range.getClientRects()) {
      const parts = Math.max(1, Math.floor(line.width / line.height / 4));
      add(element, text, line, getComputedStyle(element), parts);
    }
  }
  for (const field of document.querySelectorAll<HTMLInputElement>('input, textarea')) {
    const text = field.value || field.placeholder;
    const style = getComputedStyle(field, field.value ? undefined : '::placeholder');
    if (text && !/checkbox|radio/.test(field.type)) add(field, text, field.getBoundingClientRect(), style, 1);
  }
  return found;
}

async function findPale(shown: {
  readonly boxes: readonly TextBox[];
  readonly withTexts: string;
  readonly ground: string;
}): Promise<string[]> {
  const read = async (picture: string) => {
    const bitmap = await createImageBitmap(await (await fetch(`data:image/png;base64,${picture}`)).blob());
    const paper = new OffscreenCanvas(bitmap.width, bitmap.height).getContext('2d');
    paper?.drawImage(bitmap, 0, 0);
    return paper?.getImageData(0, 0, bitmap.width, bitmap.height);
  };
  const [texts, ground] = await Promise.all([read(shown.withTexts), read(shown.ground)]);
  if (!texts || !ground) throw new Error('no picture');

  const brightness = ({ data }: ImageData, pixel: number) => {
    const [red, green, blue] = [0, 1, 2].map((part) => {
      const value = data[pixel + part] / 255;
      return value <= 0.04045 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4;
    });
    return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
  };
  /** A letter is as strong as its strongest pixel: its edges fade into the ground. */
  const strongest = (left: number, top: number, width: number, height: number) => {
    let most = 1;
    for (let y = Math.ceil(top); y < top + height; y++) {
      for (let x = Math.ceil(left); x < left + width; x++) {
        const pixel = (y * texts.width + x) * 4;
        if (texts.data[pixel] === ground.data[pixel] && texts.data[pixel + 2] === ground.data[pixel + 2])
          continue;
        const [one, other] = [brightness(texts, pixel), brightness(ground, pixel)];
        most = Math.max(most, (Math.max(one, other) + 0.05) / (Math.min(one, other) + 0.05));
      }
    }
    return most;
  };
  const scale = texts.width / window.innerWidth;
  return shown.boxes.flatMap(({ text, isLarge, x, y, width, height, parts }) => {
    const length = (width / parts) * scale;
    const contrasts = Array.from({ length: parts }, (_, part) =>
      strongest(x * scale + part * length, y * scale, length, height * scale),
    );
    const least = Math.min(...contrasts);
    return least < (isLarge ? 3 : 4.5) ? [`${least.toFixed(1)} to 1: ${text}`] : [];
  });
}
