/*
 * Runs the side bar through its timed life with fake timers and a fake drawer service. A host
 * screen logs each output by name, and the tests compare that log and the bar's position at the
 * last millisecond before a change and at the change itself. The drawer is a Subject, so a test
 * decides when it closes and with what result.
 */
import { Component, TemplateRef, input, viewChild } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { DrawerDismissEvent, DrawerDismissResult } from '../drawer/drawer-options';
import { DrawerService } from '../drawer/drawer.service';
import { RkNuboComponent } from '../nubo/rk-nubo.component';
import { RkSideNuboComponent } from './rk-side-nubo.component';

/**
 * Stands in for the real character under the same selector, with the inputs that the bar's
 * template binds; a missing one would break the template.
 */
@Component({ selector: 'rk-nubo', template: '' })
class NuboStub {
  readonly skinName = input<string>();
  readonly animationOptions = input<unknown>();
}

@Component({
  imports: [RkSideNuboComponent],
  template: `
    <ng-template #details>10 ГБ</ng-template>
    <rk-side-nubo
      description="Подарунок"
      [detailsTemplate]="hasDetails() ? details : undefined"
      (triggerFullState)="log('full')"
      (triggerAutoFullState)="log('auto full')"
      (triggerAutoClose)="log('auto close')"
      (triggerDetails)="log('details')"
      (triggerCloseDetails)="log('details closed')"
    />
  `,
})
class ScreenComponent {
  readonly hasDetails = input(true);
  readonly details = viewChild.required<TemplateRef<unknown>>('details');
  readonly events: string[] = [];

  protected log(event: string): void {
    this.events.push(event);
  }
}

describe('RkSideNuboComponent', () => {
  let fixture: ComponentFixture<ScreenComponent>;
  let closed: Subject<DrawerDismissResult | undefined>;
  // One mock serves all tests, so beforeEach resets its calls before giving it a new Subject.
  const drawers = { init: vi.fn() };

  const pass = (milliseconds: number) => {
    // Timers run first and the view is refreshed after them, so place() reads the position that
    // they led to.
    vi.advanceTimersByTime(milliseconds);
    fixture.detectChanges();
  };
  const bar = () => fixture.nativeElement.querySelector('button') as HTMLButtonElement;
  const tap = () => {
    bar().click();
    fixture.detectChanges();
  };
  // Empties the log as it reads it, so each expectation sees just the events since the last call.
  const events = () => fixture.componentInstance.events.splice(0);
  const place = () => (bar().style.transform === 'translateX(calc(100% - 56px))' ? 'peeking' : 'whole');

  beforeEach(() => {
    // Comes before the component is created, as its first timer starts with the first render and
    // would otherwise run in real time.
    vi.useFakeTimers();
    closed = new Subject();
    drawers.init.mockReset().mockReturnValue(closed);
    TestBed.configureTestingModule({ providers: [{ provide: DrawerService, useValue: drawers }] });
    TestBed.overrideComponent(RkSideNuboComponent, {
      remove: { imports: [RkNuboComponent] },
      add: { imports: [NuboStub] },
    });
    fixture = TestBed.createComponent(ScreenComponent);
    fixture.detectChanges();
    // The first pass renders the bar off screen and lets it start peeking in; the second writes
    // that new state to the button.
    fixture.detectChanges();
  });
  afterEach(() => vi.useRealTimers());

  it('peeks in, comes in by itself, and goes back by itself', () => {
    expect(place()).toBe('peeking');
    pass(2499);
    expect(events()).toEqual([]);
    pass(1);
    expect([place(), ...events()]).toEqual(['whole', 'auto full']);
    pass(4999);
    expect(events()).toEqual([]);
    pass(1);
    expect([place(), ...events()]).toEqual(['peeking', 'auto close']);
    // The bar comes in by itself once, so a full minute brings no second round.
    pass(60_000);
    expect(events()).toEqual([]);
  });

  it('comes in at a tap, and then counts from the tap', () => {
    pass(1000);
    tap();
    expect(events()).toEqual(['full']);
    // The tap came at 1000 ms, so the way back is due at 6000 ms. The timer for coming in by
    // itself still runs out at 2500 ms, but finds the bar already in and reports nothing.
    pass(4999);
    expect(events()).toEqual([]);
    pass(1);
    expect(events()).toEqual(['auto close']);
  });

  it.each([
    { result: { event: DrawerDismissEvent.CLOSE_DISMISS }, then: ['details closed'] },
    { result: { event: 'submit' }, then: [] },
    { result: undefined, then: [] },
  ])('shows details until their drawer closes with $result', ({ result, then }) => {
    tap();
    tap();
    expect(events()).toEqual(['full', 'details']);
    // The bar shrinks for 150 ms before the drawer is requested. The third tap falls into that
    // time and must neither report anything nor open a second drawer.
    pass(149);
    expect(drawers.init).not.toHaveBeenCalled();
    tap();
    pass(1);
    expect(drawers.init).toHaveBeenCalledOnce();
    // The second tap stopped the count for going back, so the bar waits for the drawer, however
    // long it is open.
    pass(60_000);
    closed.next(result);
    fixture.detectChanges();
    expect([place(), ...events()]).toEqual(['peeking', ...then]);
  });

  it('stays for good when it is tapped and has no details', () => {
    fixture.componentRef.setInput('hasDetails', false);
    fixture.detectChanges();
    tap();
    // This tap also stops the count, and without details nothing starts a new one, so the bar
    // stays whole.
    tap();
    pass(60_000);
    expect([place(), ...events()]).toEqual(['whole', 'full']);
  });
});
