import { Service } from '@angular/core';
import type { LottiePlayer } from 'lottie-web';

export interface LottieFile {
  readonly player: LottiePlayer;
  /** The file's text: a played animation changes its data, so each play parses its own. */
  readonly text: string;
}

/** Fetches the animation player on first use, and every animation file once. */
@Service()
export class LottieLoader {
  private readonly texts = new Map<string, Promise<string>>();

  async load(path: string): Promise<LottieFile> {
    const [library, text] = await Promise.all([
      import('lottie-web/build/player/lottie_light'),
      this.getText(path),
    ]);
    return { player: library.default, text };
  }

  private getText(path: string): Promise<string> {
    const known = this.texts.get(path);
    if (known) return known;
    const text = fetchText(path);
    this.texts.set(path, text);
    text.catch(() => this.texts.delete(path));
    return text;
  }
}

async function fetchText(path: string): Promise<string> {
  const response = await fetch(path);
  if (!response.ok) throw new Error(`${path}: ${response.status}`);
  return response.text();
}
