import { TestBed } from '@angular/core/testing';
import { TranslateService, provideTranslateService } from '@ngx-translate/core';
import { CatalogService } from './catalog.service';
import { WordingService } from './wording.service';

const words = { name: 'Title', link: 'Text' };

it.each([
  { name: 'his for the first', his: ['error.card', 'error'], ours: ['error.card'], key: 'error.card' },
  { name: 'his for the next before ours', his: ['error'], ours: ['error.card', 'error'], key: 'error' },
  { name: 'ours where he has none', his: ['other'], ours: ['error.card'], key: 'error.card' },
  { name: 'the usual where nobody has any', his: [], ours: [], key: 'usual' },
])('of the words for a failure, $name', ({ his, ours, key }) => {
  const textsOf = (keys: readonly string[]) => Object.fromEntries(keys.map((one) => [one, words]));
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService({ lang: 'ua' }),
      { provide: CatalogService, useValue: { links: () => textsOf(his) } },
    ],
  });
  TestBed.inject(TranslateService).setTranslation('ua', { links: textsOf(ours) });
  expect(TestBed.inject(WordingService).choose(['error.card', 'error'], 'usual')).toBe(key);
});
