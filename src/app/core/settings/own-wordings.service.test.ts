import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { CatalogService } from './catalog.service';
import { OwnWordingsService } from './own-wordings.service';
import { WordingService } from './wording.service';

afterEach(() => vi.unstubAllGlobals());

it.each([
  { key: 'late', times: 1 },
  { key: 'of nobody', times: 0 },
])('says that our words have come to who has looked for some in vain: $key', async ({ key, times }) => {
  const texts = { links: { late: { link: 'Text' } } };
  vi.stubGlobal('fetch', () => Promise.resolve({ json: () => Promise.resolve(texts) }));
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService({ lang: 'ua' }),
      { provide: CatalogService, useValue: { links: () => ({}) } },
    ],
  });
  const told = vi.fn();
  const own = TestBed.inject(OwnWordingsService);
  own.late$.subscribe(told);
  expect(TestBed.inject(WordingService).getWording(key).link).toBe('');
  await own.whenThere();
  expect(told).toHaveBeenCalledTimes(times);
});
