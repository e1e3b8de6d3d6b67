import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { StorageKey } from '../../core/tables/storage-key';
import { LanguageService } from './language.service';

describe('LanguageService', () => {
  const stored = new Map<string, unknown>();

  beforeEach(() => {
    stored.clear();
    TestBed.configureTestingModule({
      providers: [provideTranslateService(), provideMemoryStorage(stored)],
    });
  });

  it.each([
    { phone: 'uk-UA', starts: 'ua' },
    { phone: 'en-GB', starts: 'en' },
    { phone: 'ru-RU', starts: 'ua' },
    { phone: undefined, starts: 'ua' },
    { phone: 'en-GB', chosen: 'ua', starts: 'ua' },
    { phone: 'en-GB', chosen: 'ru', starts: 'ua' },
    { phone: 'uk-UA', chosen: 'en', starts: 'en' },
  ])('starts in $starts on a phone in $phone when $chosen was chosen', ({ phone, chosen, starts }) => {
    if (phone) stored.set(StorageKey.DEVICE_LANGUAGE, { value: phone });
    if (chosen) stored.set(StorageKey.LANGUAGE, chosen);
    const settled = vi.fn();
    TestBed.inject(LanguageService).setDefaultLanguage().subscribe(settled);
    expect(settled).toHaveBeenCalledExactlyOnceWith({ value: starts });
    expect(stored.get(StorageKey.LANGUAGE)).toBe(starts);
  });

  it('tells the middleware its own code for Ukrainian', () => {
    const language = TestBed.inject(LanguageService);
    expect([language.getLanguage(), language.getLanguage(true)]).toEqual(['ua', 'uk']);
    language.setLanguage('en');
    expect([language.getLanguage(), language.getLanguage(true)]).toEqual(['en', 'en']);
  });
});
