/*
 * Checks that setting the first slide again, while the row is still on its way to the second,
 * sends it back.
 */
import { TestBed } from '@angular/core/testing';
import { SliderComponent } from './slider.component';

it('whoever turns back before the next slide is there gets back', () => {
  const fixture = TestBed.createComponent(SliderComponent);
  const row: HTMLElement = fixture.nativeElement;
  row.append(document.createElement('div'), document.createElement('div'));
  // Two slides in 600 pixels make a step of 300, so index 1 leads to 300.
  Object.defineProperty(row, 'scrollWidth', { value: 600 });
  const places: unknown[] = [];
  row.scrollTo = (place?: unknown) => void places.push((place as ScrollToOptions).left);
  for (const index of [0, 1, 0]) {
    fixture.componentRef.setInput('selectedIndex', index);
    fixture.detectChanges();
  }
  expect(places).toEqual([300, 0]);
});
