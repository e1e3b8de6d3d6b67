import { DOCUMENT, Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Observable, defer, of, take } from 'rxjs';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKey } from '../../core/tables/storage-key';

export const languages = { UA: 'ua', EN: 'en' } as const;
export type Language = (typeof languages)[keyof typeof languages];

/** The language that the app speaks: Ukrainian or English. */
@Service()
export class LanguageService {
  private readonly storage = inject(StorageService);
  private readonly translate = inject(TranslateService);
  private readonly document = inject(DOCUMENT);

  /** The middleware knows Ukrainian as "uk". */
  getLanguage(forMiddleware: true): 'uk' | 'en';
  getLanguage(): Language;
  getLanguage(forMiddleware = false): string {
    const language = this.storage.get<Language>(StorageKey.LANGUAGE) ?? this.store(languages.UA);
    return forMiddleware ? toLanguageTag(language) : language;
  }

  /** Fails where the texts of the language cannot be loaded. The app then keeps the language it had. */
  loadTexts(language: Language): Observable<unknown> {
    return defer(() => this.translate.use(language)).pipe(take(1));
  }

  setLanguage(language: Language): Language {
    this.translate.use(language);
    this.document.documentElement.lang = toLanguageTag(language);
    return this.store(language);
  }

  /** Settles the language at start: the stored one, else the phone's, else Ukrainian. */
  setDefaultLanguage(): Observable<{ value: Language }> {
    return defer(() => of({ value: this.setLanguage(this.startLanguage()) }));
  }

  isEnglishLanguage(): boolean {
    return this.getLanguage() === languages.EN;
  }

  private startLanguage(): Language {
    const stored = this.storage.get<string>(StorageKey.LANGUAGE);
    if (stored) return toLanguage(stored);
    const phone = this.storage.get<{ value?: string }>(StorageKey.DEVICE_LANGUAGE)?.value;
    if (!phone) return languages.UA;
    const language = toLanguage(phone.split('-')[0]);
    this.translate.setFallbackLang(language);
    return language;
  }

  private store(language: Language): Language {
    this.storage.set(StorageKey.LANGUAGE, language);
    return language;
  }
}

function toLanguage(code: string): Language {
  return code === languages.EN ? languages.EN : languages.UA;
}

function toLanguageTag(language: Language): 'uk' | 'en' {
  return language === languages.UA ? 'uk' : language;
}
