import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { LinkEntry } from '../tables/link-key';
import { CatalogService } from './catalog.service';

const NO_WORDS: LinkEntry = { name: '', link: '' };

/** Texts that the operator can change: the remote wording, else the app's own. Nobody ever reads a key. */
@Service()
export class WordingService {
  private readonly catalog = inject(CatalogService);
  private readonly translate = inject(TranslateService);
  /** Keys for which there was no text yet. Most of the app's own texts load after the first page. */
  private readonly missed = new Set<string>();

  /** A text was missing when somebody looked for it, and is there now. */
  get haveSomeComeLate(): boolean {
    return [...this.missed].some((key) => this.findOwn(key));
  }

  getWording(key: string, isLocal = false): LinkEntry {
    return (isLocal ? this.findOwn(key) : this.find(key)) ?? NO_WORDS;
  }

  /** The text under a key, if there is one. */
  find(key: string): LinkEntry | undefined {
    return this.catalog.links()[key] ?? this.findOwn(key);
  }

  /** Whether the operator has words for the key. `find` does not tell, as it also answers with our own. */
  hasOperatorWords(key: string): boolean {
    const { name, link } = this.catalog.links()[key] ?? NO_WORDS;
    return !!(name || link);
  }

  /** Which of the keys, the fitting ones first, has words: the operator's for any of them go before ours. */
  choose(keys: readonly string[], usual: string): string {
    return keys.find((key) => this.hasOperatorWords(key)) ?? keys.find((key) => this.findOwn(key)) ?? usual;
  }

  /** The text under a key from outside the app, such as that of an error; undefined if there is none. */
  findText(key: string): string | undefined {
    return this.find(key)?.link || undefined;
  }

  getTranslation(key: string): string {
    return this.translate.instant(key);
  }

  private findOwn(key: string): LinkEntry | undefined {
    const own: unknown = this.translate.instant(`links.${key}`);
    if (isWording(own)) return { ...NO_WORDS, ...own };
    this.missed.add(key);
    return undefined;
  }
}

/** Where a text is missing, `TranslateService` answers with its key. */
function isWording(text: unknown): text is Partial<LinkEntry> {
  return typeof text === 'object' && text !== null && ('link' in text || 'name' in text);
}
