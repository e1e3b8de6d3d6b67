import { TestBed } from '@angular/core/testing';
import { RkBubbleComponent } from './rk-bubble.component';

describe('RkBubbleComponent', () => {
  async function draw(active: number[], inputs: Record<string, unknown> = {}) {
    const items = ['Усі', 'Дім', 'Кафе'].map((name, index) => ({ name, isActive: active.includes(index) }));
    const fixture = TestBed.createComponent(RkBubbleComponent);
    const told: unknown[] = [];
    fixture.componentInstance.triggerSelection.subscribe((item) => told.push(item.name, item.isActive));
    for (const [name, value] of Object.entries({ inputItems: items, ...inputs })) {
      fixture.componentRef.setInput(name, value);
    }
    await fixture.whenStable();
    const bubbles: HTMLElement[] = [...fixture.nativeElement.querySelectorAll('.bubble')];
    return {
      told,
      tap: async (index: number) => {
        bubbles[index].click();
        await fixture.whenStable();
      },
      active: () => {
        const shown = bubbles.flatMap((bubble, index) => (bubble.ariaPressed === 'true' ? [index] : []));
        expect(items.flatMap(({ isActive }, index) => (isActive ? [index] : []))).toEqual(shown);
        return shown;
      },
    };
  }

  it('leaves one choice, which a second tap tells again', async () => {
    const row = await draw([0, 1]);
    expect(row.active()).toEqual([0, 1]);
    await row.tap(2);
    await row.tap(2);
    expect(row.active()).toEqual([2]);
    expect(row.told).toEqual(['Кафе', true, 'Кафе', true]);
  });

  it('adds and takes back choices when there may be several', async () => {
    const row = await draw([0], { multiple: true });
    await row.tap(2);
    await row.tap(0);
    expect(row.active()).toEqual([2]);
    expect(row.told).toEqual(['Кафе', true, 'Усі', false]);
  });
});
