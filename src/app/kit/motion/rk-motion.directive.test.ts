import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AppAnimations } from './app-animations';
import { RkMotionDirective } from './rk-motion.directive';

@Component({
  selector: 'app-host',
  imports: [RkMotionDirective],
  template: `
    @if (isShown()) {
      <p [rkMotion]="motion" [rkMotionState]="state()"></p>
    }
  `,
})
class HostComponent {
  readonly motion = AppAnimations.openNuboContent;
  readonly state = signal('out');
  readonly isShown = signal(true);
}

describe('RkMotionDirective', () => {
  it('gives the element the look of its state at once where nothing can be animated', async () => {
    const fixture = TestBed.createComponent(HostComponent);
    const { state, isShown } = fixture.componentInstance;
    await fixture.whenStable();
    const element: HTMLElement = fixture.nativeElement.querySelector('p');
    expect(element.style.transform).toBe('translateY(150%)');

    state.set('in');
    await fixture.whenStable();
    expect(element.style.transform).toBe('translateY(0px)');

    state.set('unknown');
    await fixture.whenStable();
    expect(element.style.transform).toBe('');

    isShown.set(false);
    await fixture.whenStable();
    expect(element.isConnected).toBe(false);
  });
});
