import { TestBed } from '@angular/core/testing';
import { StorageService } from '../../core/storage/storage.service';
import { ThemeMode } from '../../core/tables/appearance';
import { BRIDGE } from '../plugins/bridge';
import { STATUS_BAR } from '../plugins/status-bar';
import { ThemeService } from './theme.service';

describe('ThemeService', () => {
  const setStyle = vi.fn(() => Promise.resolve());
  let stored: unknown;

  function create(platform = 'ios', isSystemDark?: boolean): ThemeService {
    vi.stubGlobal('matchMedia', isSystemDark === undefined ? undefined : () => ({ matches: isSystemDark }));
    TestBed.configureTestingModule({
      providers: [
        { provide: BRIDGE, useValue: { platform, isPhone: true } },
        { provide: STATUS_BAR, useValue: { setStyle } },
        {
          provide: StorageService,
          useValue: { get: () => stored ?? null, set: (_: string, value: unknown) => (stored = value) },
        },
      ],
    });
    return TestBed.inject(ThemeService);
  }

  beforeEach(() => {
    stored = undefined;
    setStyle.mockClear();
  });

  afterEach(() => {
    document.body.classList.remove('dark');
    vi.unstubAllGlobals();
  });

  it.each([
    { choice: ThemeMode.DARK, isSystemDark: false, isDark: true, keeps: ThemeMode.DARK },
    { choice: ThemeMode.LIGHT, isSystemDark: true, isDark: false, keeps: ThemeMode.LIGHT },
    { choice: ThemeMode.AUTO, isSystemDark: true, isDark: true, keeps: ThemeMode.AUTO },
    { choice: null, isSystemDark: true, isDark: true, keeps: ThemeMode.AUTO },
    { choice: null, isSystemDark: undefined, isDark: false, keeps: null },
  ])('choice $choice, phone dark $isSystemDark: dark $isDark', ({ choice, isSystemDark, isDark, keeps }) => {
    const theme = create('ios', isSystemDark);
    theme.setThemeManually(choice);
    expect([theme.isDarkTheme, theme.theme]).toEqual([isDark, keeps]);
  });

  it('leaves the palette alone while a diagnosis runs on the home page', () => {
    const theme = create();
    theme.isEokInProcess = true;
    theme.setThemeParams(true);
    expect(theme.isDarkTheme).toBe(false);
    expect(setStyle).toHaveBeenLastCalledWith('dark');
    theme.isRouteHomeOrEokPage = false;
    theme.setThemeParams(true);
    expect(theme.isDarkTheme).toBe(true);
  });

  it('keeps the signs of the Android status bar light', () => {
    create('android').setThemeParams(false);
    expect(setStyle).toHaveBeenLastCalledWith('dark');
  });
});
