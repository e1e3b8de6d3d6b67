import { TestBed } from '@angular/core/testing';
import { RkAvatarComponent } from './rk-avatar.component';

describe('RkAvatarComponent', () => {
  async function draw(inputs: { src?: string; name?: string }) {
    const fixture = TestBed.createComponent(RkAvatarComponent);
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    await fixture.whenStable();
    return fixture;
  }
  const shown = (element: HTMLElement) =>
    element.querySelector('img, rk-icon')?.nodeName ?? element.textContent?.trim();

  it.each([
    [{ src: 'me.png', name: 'Олена Коваль' }, 'IMG'],
    [{ name: 'олена коваль' }, 'ОК'],
    [{ name: '   ' }, 'RK-ICON'],
    [{}, 'RK-ICON'],
  ])('shows for %o %s', async (inputs, expected) => {
    expect(shown((await draw(inputs)).nativeElement)).toBe(expected);
  });

  it('shows the initials when the picture is missing', async () => {
    const fixture = await draw({ src: 'gone.png', name: 'Мама' });
    fixture.nativeElement.querySelector('img').dispatchEvent(new Event('error'));
    await fixture.whenStable();
    expect(shown(fixture.nativeElement)).toBe('М');
  });
});
