import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { RkListItemComponent } from './rk-list-item.component';

describe('RkListItemComponent', () => {
  async function draw(inputs: Record<string, unknown>) {
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    const fixture = TestBed.createComponent(RkListItemComponent);
    const told: string[] = [];
    for (const name of ['triggerList', 'triggerIconClick', 'triggerActionClick'] as const) {
      fixture.componentInstance[name].subscribe(() => told.push(name));
    }
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    await fixture.whenStable();
    const element: HTMLElement = fixture.nativeElement;
    return { element, told };
  }

  it.each([
    ['the row', '.list', ['triggerList']],
    ['its icon, which is a part of the row', '.icon', ['triggerIconClick', 'triggerList']],
    ['its action', '.action', ['triggerActionClick']],
  ])('tells of a tap on %s', async (_place, selector, expected) => {
    const { element, told } = await draw({
      title: 'TARNELLO2027',
      clickableIconName: 'copy',
      actionText: 'Детальніше',
    });
    element.querySelector<HTMLElement>(selector)!.click();
    expect(told).toEqual(expected);
  });

  it('shows a value in place of an action', async () => {
    const { element, told } = await draw({
      noActions: true,
      actionText: '+20 грн',
      actionTextColor: 'green',
    });
    const value = element.querySelector<HTMLElement>('.value')!;
    value.click();
    expect([value.textContent, value.classList.contains('green'), told]).toEqual(['+20 грн', true, []]);
  });

  it('leads with no icon when told so, even for an avatar', async () => {
    const { element } = await draw({ isIconExist: false, avatarConfig: { name: 'Мама' }, noActions: true });
    expect(element.querySelector('rk-avatar, rk-icon')).toBeNull();
  });
});
