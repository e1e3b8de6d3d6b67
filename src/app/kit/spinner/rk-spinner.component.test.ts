import { inputBinding, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { provideTranslateService } from '@ngx-translate/core';
import { RkLottieComponent } from '../lottie/rk-lottie.component';
import { RkThemeService } from '../theme/rk-theme.service';
import { RkSpinnerComponent } from './rk-spinner.component';
import { SpinnerType } from './spinner-type';

describe('RkSpinnerComponent', () => {
  const type = signal<SpinnerType | ''>('');

  beforeEach(() => {
    vi.stubGlobal('fetch', () => Promise.reject(new Error('offline')));
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  });
  afterEach(() => {
    TestBed.inject(RkThemeService).setLight();
    vi.unstubAllGlobals();
  });

  async function create() {
    const fixture = TestBed.createComponent(RkSpinnerComponent, { bindings: [inputBinding('type', type)] });
    await fixture.whenStable();
    const player: RkLottieComponent = fixture.debugElement.query(
      By.directive(RkLottieComponent),
    ).componentInstance;
    return { fixture, file: () => player.path() };
  }

  it.each([
    [SpinnerType.CONTENT, false, 'red'],
    [SpinnerType.CONTENT, true, 'white'],
    [SpinnerType.COVER, false, 'white'],
  ])('%s, dark theme %s: the %s animation', async (value, isDark, color) => {
    if (isDark) TestBed.inject(RkThemeService).setDark();
    type.set(value);
    expect((await create()).file()).toBe(`/assets/spinners/${color}.json`);
  });

  it('stays a cover when its type is taken away', async () => {
    type.set(SpinnerType.COVER);
    const { fixture, file } = await create();
    type.set('');
    await fixture.whenStable();
    expect(file()).toBe('/assets/spinners/white.json');
    expect(fixture.nativeElement.querySelector('.rk-cover')).not.toBeNull();
  });
});
