/*
 * Follows the address of the image through new names, a change of theme and failed loads, which
 * are fired by hand. The address reaches the page through signals and the template, so each look
 * at it first waits for the fixture to settle.
 */
import { inputBinding, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { RkThemeService } from '../theme/rk-theme.service';
import { RkImageComponent } from './rk-image.component';

describe('RkImageComponent', () => {
  const name = signal('');

  async function create() {
    const fixture = TestBed.createComponent(RkImageComponent, { bindings: [inputBinding('name', name)] });
    await fixture.whenStable();
    const image: HTMLImageElement = fixture.nativeElement.querySelector('img');
    const source = async () => {
      await fixture.whenStable();
      // The attribute holds the path as written; the `src` property would give it resolved to a
      // full address.
      return image.getAttribute('src');
    };
    return { image, source };
  }

  afterEach(() => TestBed.inject(RkThemeService).setLight());

  it('shows the version for the theme and changes with it', async () => {
    name.set('sms_hi_light');
    const { source } = await create();
    TestBed.inject(RkThemeService).setDark();
    expect(await source()).toBe('assets/icons/webp/sms_hi_dark.webp');
    name.set('');
    // With no name the path is built from `info_hi_light`, in which "light" then becomes "dark".
    expect(await source()).toBe('assets/icons/webp/info_hi_dark.webp');
  });

  it('replaces a missing picture until it gets another name', async () => {
    name.set('missing_hi_light');
    const { image, source } = await create();
    image.dispatchEvent(new Event('error'));
    expect(await source()).toBe('assets/icons/webp/info_hi_light.webp');
    image.dispatchEvent(new Event('error'));
    expect(await source()).toBe('assets/icons/webp/info_hi_light.webp');
    // A new name sets the count of failures back to 0, so its own picture is tried.
    name.set('sms_hi_light');
    expect(await source()).toBe('assets/icons/webp/sms_hi_light.webp');
  });
});
