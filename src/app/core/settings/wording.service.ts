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

  /** The text under a key that somebody else names, such as the key of an error; nothing when there is none. */
  findText(key: string): string | undefined {
    const { link } = this.getWording(key);
    return link && link !== `links.${key}.link` ? link : undefined;
  }

  getTranslation(key: string): string {
    return this.translate.instant(key);
  }
}
