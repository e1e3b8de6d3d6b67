import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { motionTrigger } from './motion-trigger';
import { RkMotionDirective } from './rk-motion.directive';

@Component({
  selector: 'app-host',
  imports: [RkMotionDirective],
  template: `
    @if (isShown()) {
      <p [rkMotion]="motion" [rkMotionState]="state()" (rkMotionSettled)="settled.push($event)"></p>
    }
  `,
})
class HostComponent {
  readonly motion = motionTrigger({
    states: { in: { transform: 'translateY(0)' }, out: { transform: 'translateY(150%)' } },
    changes: { 'out => in': () => ({ steps: [{ duration: 300 }] }) },
  });
  readonly settled: string[] = [];
  readonly state = signal('out');
  readonly isShown = signal(true);
}

describe('RkMotionDirective', () => {
  it('gives the element the look of its state at once where nothing can be animated', async () => {
    const fixture = TestBed.createComponent(HostComponent);
    const { state, isShown, settled } = fixture.componentInstance;
    await fixture.whenStable();
    const element: HTMLElement = fixture.nativeElement.querySelector('p');
    expect(element.style.transform).toBe('translateY(150%)');

    state.set('in');
    await fixture.whenStable();
    expect(element.style.transform).toBe('translateY(0px)');
    expect(settled).toEqual(['in']);

    state.set('unknown');
    await fixture.whenStable();
    expect(element.style.transform).toBe('');

    isShown.set(false);
    await fixture.whenStable();
    expect(element.isConnected).toBe(false);
  });
});
