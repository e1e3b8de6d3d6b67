import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { RkAccordionComponent } from './rk-accordion.component';

@Component({
  imports: [RkAccordionComponent],
  template: `
    <rk-accordion rk-flat headerText="Умови" [paragraphs]="[{ title: 'Ціна' }]" [(isExpanded)]="isExpanded" />
    <rk-accordion headerText="Умови"><b header>Мережа</b><i body>Працює</i></rk-accordion>
  `,
})
class ScreenComponent {
  readonly isExpanded = signal(true);
}

describe('RkAccordionComponent', () => {
  it('draws its texts as a variant, else what the screen puts in', async () => {
    const fixture = TestBed.createComponent(ScreenComponent);
    await fixture.whenStable();
    const [builtIn, own]: HTMLElement[] = fixture.nativeElement.querySelectorAll('rk-accordion');
    expect(builtIn.textContent).toMatch(/Умови.*Ціна/);
    expect(own.textContent).toMatch(/^Мережа\s*Працює$/);
  });

  it('comes into view when it is opened, not when it is closed', () => {
    vi.useFakeTimers();
    const scrollIntoView = (Element.prototype.scrollIntoView = vi.fn());
    const fixture = TestBed.createComponent(ScreenComponent);
    fixture.detectChanges();
    const header: HTMLElement = fixture.nativeElement.querySelector('.header');
    header.click();
    vi.advanceTimersByTime(100);
    expect([fixture.componentInstance.isExpanded(), scrollIntoView.mock.calls.length]).toEqual([false, 0]);
    header.click();
    vi.advanceTimersByTime(100);
    expect([fixture.componentInstance.isExpanded(), scrollIntoView.mock.calls.length]).toEqual([true, 1]);
    vi.useRealTimers();
  });
});
