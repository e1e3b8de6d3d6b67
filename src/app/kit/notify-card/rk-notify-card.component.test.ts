import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { RkNotifyCardComponent } from './rk-notify-card.component';

describe('RkNotifyCardComponent', () => {
  beforeEach(() => vi.useFakeTimers({ now: 1_000_000 }));
  afterEach(() => vi.useRealTimers());

  function draw(inputs: Record<string, unknown>) {
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    const fixture = TestBed.createComponent(RkNotifyCardComponent);
    const told: string[] = [];
    for (const name of ['triggerCard', 'triggerClose', 'triggerAccept', 'triggerCancel'] as const) {
      fixture.componentInstance[name].subscribe(() => told.push(name));
    }
    for (const [name, value] of Object.entries({ content: 'Пропозиція', ...inputs })) {
      fixture.componentRef.setInput(name, value);
    }
    fixture.detectChanges();
    const card: HTMLElement = fixture.nativeElement;
    return { card, told, tap: (selector: string) => card.querySelector<HTMLElement>(selector)!.click() };
  }

  it('takes a tap on a control, and a hasty one after it, for none on the card', () => {
    const { card, told, tap } = draw({ title: 'Подарунок', isClosable: true, primaryButtonText: 'Так' });
    tap('[rk-primary] button');
    tap('.close');
    expect(told).toEqual(['triggerAccept', 'triggerClose']);
    vi.advanceTimersByTime(150);
    card.click();
    expect(told).toHaveLength(2);
    vi.advanceTimersByTime(51);
    card.click();
    expect(told.at(-1)).toBe('triggerCard');
  });

  it('has no heading without a title and no buttons without the first one', () => {
    const { card } = draw({ isClosable: true, iconName: 'plans', secondaryButtonText: 'Ні' });
    expect(card.querySelector('button, rk-icon')).toBeNull();
  });
});
