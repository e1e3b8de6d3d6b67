import { TestBed } from '@angular/core/testing';
import { RkStepperComponent } from './rk-stepper.component';

describe('RkStepperComponent', () => {
  it('knows what was passed before it is drawn', async () => {
    const fixture = TestBed.createComponent(RkStepperComponent);
    fixture.componentRef.setInput('steps', [{ name: 'a', isPassed: true }, { name: 'b' }]);
    fixture.componentRef.setInput('selectedStepIndex', 1);
    await fixture.whenStable();
    expect(fixture.nativeElement.querySelectorAll('.passed')).toHaveLength(1);
  });

  it.each([
    ['one by one', [0, 1, 2], [0, 1], 2],
    ['in one leap', [0, 2], [1], 2],
    ['forward and back', [0, 1, 2, 1], [0], 1],
    ['past the end', [0, 1, 2, 3], [0, 1, 2], 2],
    ['far past the end', [0, 1, 2, 3, 4], [0, 1, 2], 2],
    ['from a later start', [2], [], 2],
  ])('marks what was passed %s', async (_how, way, passed, current) => {
    const fixture = TestBed.createComponent(RkStepperComponent);
    fixture.componentRef.setInput('steps', [{ name: 'a' }, { name: 'b' }, { name: 'c' }]);
    for (const index of way) {
      fixture.componentRef.setInput('selectedStepIndex', index);
      await fixture.whenStable();
    }
    const steps: HTMLElement[] = [...fixture.nativeElement.querySelectorAll('li')];
    expect(steps.flatMap((step, index) => (step.classList.contains('passed') ? [index] : []))).toEqual(
      passed,
    );
    expect(steps.findIndex((step) => step.getAttribute('aria-current') === 'step')).toBe(current);
  });
});
