import { TestBed } from '@angular/core/testing';
import { askForMissingPictures, replaceMissingPictures } from '../image/missing-pictures';
import { RkAvatarComponent } from './rk-avatar.component';

describe('RkAvatarComponent', () => {
  async function draw(inputs: { src?: string; name?: string }) {
    const fixture = TestBed.createComponent(RkAvatarComponent);
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    await fixture.whenStable();
    return fixture;
  }
  const shown = (element: HTMLElement) =>
    element.querySelector('img:not([hidden]), rk-icon')?.nodeName ?? element.textContent?.trim();

  it.each([
    [{ src: 'me.png', name: 'Олена Коваль' }, 'IMG'],
    [{ name: 'олена коваль' }, 'ОК'],
    [{ name: '   ' }, 'RK-ICON'],
    [{}, 'RK-ICON'],
  ])('shows for %o %s', async (inputs, expected) => {
    expect(shown((await draw(inputs)).nativeElement)).toBe(expected);
  });

  it('shows the initials while the picture is missing', async () => {
    replaceMissingPictures(document);
    const fixture = await draw({ src: 'https://cdn.example.com/gone.png', name: 'Мама' });
    document.body.append(fixture.nativeElement);
    const after = async (event: string) => {
      fixture.nativeElement.querySelector('img').dispatchEvent(new Event(event));
      await fixture.whenStable();
      return shown(fixture.nativeElement);
    };
    expect(await after('error')).toBe('М');
    // this `load` is the placeholder's: the initials must stay
    expect(await after('load')).toBe('М');
    askForMissingPictures(document);
    expect(await after('load')).toBe('IMG');
  });
});
