import { DOCUMENT, Service, inject } from '@angular/core';

/** Fetches pictures before they are shown. */
@Service()
export class StoryPicturesService {
  private readonly document = inject(DOCUMENT);
  private readonly pictures = new Map<string, HTMLImageElement>();

  load(addresses: readonly string[]): void {
    for (const address of addresses) {
      if (this.pictures.has(address)) continue;
      const picture = this.document.createElement('img');
      // without a network it is asked for again, at the latest when it is shown
      picture.onerror = () => this.pictures.delete(address);
      picture.src = address;
      this.pictures.set(address, picture);
    }
  }

  /** Gives their memory back. */
  forget(): void {
    this.pictures.clear();
  }
}
