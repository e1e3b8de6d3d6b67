import { TestBed } from '@angular/core/testing';
import { RkThemeService } from './rk-theme.service';
import { ThemeName } from './theme-name';

describe('RkThemeService', () => {
  let theme: RkThemeService;

  beforeEach(() => (theme = TestBed.inject(RkThemeService)));
  afterEach(() => document.body.classList.remove('dark'));

  it('reports its flips, and the last one again to who joins the same stream later', () => {
    const changes = theme.isThemeChangedToDark();
    const seen: boolean[] = [];
    const seenLater: boolean[] = [];
    changes.subscribe((isDark) => seen.push(isDark));

    theme.setTheme();
    expect(document.body.classList.contains('dark')).toBe(true);
    theme.setTheme();
    expect(document.body.classList.contains('dark')).toBe(false);
    changes.subscribe((isDark) => seenLater.push(isDark));

    expect(seen).toEqual([true, false]);
    expect(seenLater).toEqual([false]);
  });

  it('follows a switch that the app makes without it, and reports no flip for that', async () => {
    const flips: boolean[] = [];
    theme.isThemeChangedToDark().subscribe((isDark) => flips.push(isDark));

    document.body.classList.add('dark');
    await vi.waitFor(() => expect(theme.themeName()).toBe(ThemeName.DARK));

    expect(theme.isDarkTheme).toBe(true);
    expect(flips).toEqual([]);
  });
});
