/*
 * Gives a link card its sources one after another and looks at what it leads with, then checks
 * that the keyboard can work it.
 */
import { TestBed } from '@angular/core/testing';
import { RkLinkCardComponent } from './rk-link-card.component';

const PICTURE = 'https://cdn.example.com/a.png';

describe('RkLinkCardComponent', () => {
  function draw(title: string) {
    const fixture = TestBed.createComponent(RkLinkCardComponent);
    fixture.componentRef.setInput('title', title);
    const card: HTMLElement = fixture.nativeElement;
    return {
      card,
      show: async (src: string) => {
        fixture.componentRef.setInput('src', src);
        await fixture.whenStable();
        // A card without an `img` counts as one that shows its icon.
        return card.querySelector('img')?.src ?? 'icon';
      },
    };
  }

  // In the last row a plain name follows a picture, and the picture must stay.
  it.each([
    [[PICTURE], PICTURE],
    [['roaming'], 'icon'],
    [['https://localhost/a.png'], 'icon'],
    [[PICTURE, 'roaming'], PICTURE],
  ])('leads for %o with %s', async (sources, expected) => {
    const { show } = draw('Роумінг');
    let shown = '';
    for (const src of sources) shown = await show(src);
    expect(shown).toBe(expected);
  });

  it('can be tapped from the keyboard', async () => {
    const { card, show } = draw('Роумінг');
    const tapped = vi.fn();
    card.addEventListener('click', tapped);
    await show('roaming');
    // The key goes to the card itself, which has to turn it into exactly one click.
    card.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
    expect([card.tabIndex, tapped.mock.calls.length]).toEqual([0, 1]);
  });
});
