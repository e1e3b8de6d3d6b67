import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { NEVER, Observable, delay, map, of } from 'rxjs';
import { LanguageService } from '../../device/appearance/language.service';
import { CatalogService, Settings } from '../settings/catalog.service';
import { Routes } from '../tables/routes';
import { AdmissionService } from './admission.service';

const open: Settings = { actual_version: '4.4.8.0', TeckhScreenMW: 'false' };
const works: Settings = { actual_version: '4.4.8.0', TeckhScreenMW: 'true' };

describe('AdmissionService', () => {
  const navigateRoot = vi.fn();

  function admit(
    answer: Observable<Settings>,
    stored: { isRecent: boolean; settings: Settings } | null = null,
    url = '/secondary/old-version',
  ): unknown[] {
    const catalog = {
      getAll: () => answer.pipe(map((settings) => [settings, {}])),
      restore: () => of(stored && { isRecent: stored.isRecent }),
      settings: () => stored?.settings,
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: CatalogService, useValue: catalog },
        { provide: LanguageService, useValue: { setDefaultLanguage: () => of({ value: 'ua' }) } },
        { provide: NavController, useValue: { navigateRoot } },
        { provide: Router, useValue: { url } },
      ],
    });
    const answers: unknown[] = [];
    TestBed.inject(AdmissionService)
      .admit()
      .subscribe((isAdmitted) => answers.push(isAdmitted));
    return answers;
  }

  beforeEach(() => {
    vi.useFakeTimers();
    navigateRoot.mockClear();
  });
  afterEach(() => vi.useRealTimers());

  it('goes on with what an earlier run stored when the network does not answer', () => {
    const answers = admit(NEVER, { isRecent: true, settings: open });
    vi.advanceTimersByTime(2900);
    expect(answers).toEqual([]);
    vi.advanceTimersByTime(200);
    expect(answers).toEqual([true]);
  });

  it('keeps nobody out by a gate that is no longer recent, until the server repeats it', () => {
    const answers = admit(of(works).pipe(delay(8000)), { isRecent: false, settings: works });
    vi.advanceTimersByTime(3100);
    expect(answers).toEqual([true]);
    expect(navigateRoot).not.toHaveBeenCalled();
    vi.advanceTimersByTime(5000);
    expect(navigateRoot).toHaveBeenCalledExactlyOnceWith(Routes.techError.url);
  });

  it('obeys a recent gate', () => {
    const answers = admit(NEVER, { isRecent: true, settings: works });
    vi.advanceTimersByTime(3100);
    expect(answers).toEqual([false]);
    expect(navigateRoot).toHaveBeenCalledExactlyOnceWith(Routes.techError.url);
  });

  it('opens the very first start too when nobody answers', () => {
    const answers = admit(NEVER);
    vi.advanceTimersByTime(10_100);
    expect(answers).toEqual([true]);
  });

  it('draws the first page of a run while the settings are on their way', () => {
    const answers = admit(of(works).pipe(delay(400)), null, '/');
    expect(answers).toEqual([true]);
    vi.advanceTimersByTime(400);
    expect(navigateRoot).toHaveBeenCalledExactlyOnceWith(Routes.techError.url);
  });
});
