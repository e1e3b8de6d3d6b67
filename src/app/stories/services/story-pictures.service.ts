import { DOCUMENT, Service, inject } from '@angular/core';

/** Loads pictures before they are shown. */
@Service()
export class StoryPicturesService {
  private readonly document = inject(DOCUMENT);
  private readonly pictures = new Map<string, HTMLImageElement>();

  load(addresses: readonly string[]): void {
    for (const address of addresses) {
      if (this.pictures.has(address)) continue;
      const picture = this.document.createElement('img');
      // a picture that failed, as without a network, is forgotten: it can be loaded again later
      picture.onerror = () => this.pictures.delete(address);
      picture.src = address;
      this.pictures.set(address, picture);
    }
  }

  /** Frees the memory of the pictures. */
  forget(): void {
    this.pictures.clear();
  }
}
