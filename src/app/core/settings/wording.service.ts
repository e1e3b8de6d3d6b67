import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { LinkEntry } from '../tables/link-key';
import { CatalogService } from './catalog.service';

/** Texts that the operator can change: the remote wording, else the app's own, else the key itself. */
@Service()
export class WordingService {
  private readonly catalog = inject(CatalogService);
  private readonly translate = inject(TranslateService);

  getWording(key: string, isLocal = false): LinkEntry {
    const remote = isLocal ? undefined : this.catalog.links()[key];
    return (
      remote ?? {
        name: this.getTranslation(`links.${key}.name`),
        link: this.getTranslation(`links.${key}.link`),
      }
    );
  }

  /** The wording under a key for which there may be none. */
  find(key: string): LinkEntry | undefined {
    const wording = this.catalog.links()[key];
    if (wording) return wording;
    const own: unknown = this.translate.instant(`links.${key}`);
    return isWording(own) ? own : undefined;
  }

  /** The text under a key that somebody else names, such as the key of an error; nothing when there is none. */
  findText(key: string): string | undefined {
    return this.find(key)?.link || undefined;
  }

  getTranslation(key: string): string {
    return this.translate.instant(key);
  }
}

/** A missing text is answered with its key. */
function isWording(text: unknown): text is LinkEntry {
  return typeof text === 'object' && text !== null && 'link' in text;
}
