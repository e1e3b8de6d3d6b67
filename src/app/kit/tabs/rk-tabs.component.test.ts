import { Component, signal } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { RkTabItemComponent } from './rk-tab-item.component';
import { RkTabsComponent } from './rk-tabs.component';

let starts = 0;

@Component({ selector: 'app-usage', template: 'usage' })
class UsageComponent {
  constructor() {
    starts++;
  }
}

@Component({
  selector: 'app-page',
  imports: [RkTabItemComponent, RkTabsComponent, UsageComponent],
  template: `
    <rk-tabs [selectedIndex]="index()" (selectedIndexChange)="onChange($event)">
      <rk-tab-item title="Plan">
        @if (index() >= 0) {
          plan
        }
      </rk-tab-item>
      <rk-tab-item title="Usage">
        <ng-template #lazy><app-usage /></ng-template>
      </rk-tab-item>
    </rk-tabs>
  `,
})
class PageComponent {
  readonly index = signal(0);
  readonly changes: number[] = [];

  onChange(index: number): void {
    this.index.set(index);
    this.changes.push(index);
  }
}

describe('RkTabsComponent', () => {
  let fixture: ComponentFixture<PageComponent>;
  const open = (index: number) => {
    fixture = TestBed.createComponent(PageComponent);
    fixture.componentInstance.index.set(index);
    TestBed.tick();
    fixture.detectChanges();
  };
  const shown = () => fixture.nativeElement.querySelector('.content').textContent.trim();
  const tabs = (): HTMLElement[] => Array.from(fixture.nativeElement.querySelectorAll('[role=tab]'));
  const tap = (index: number) => {
    tabs()[index].click();
    fixture.detectChanges();
  };

  beforeEach(() => (starts = 0));

  it('shows the tapped tab, and starts it anew when it is tapped again', () => {
    open(0);
    expect([shown(), starts]).toEqual(['plan', 0]);
    tap(1);
    tap(1);
    expect([shown(), starts]).toEqual(['usage', 2]);
    expect(fixture.componentInstance.changes).toEqual([1, 1]);
    expect(tabs().map((tab) => tab.ariaSelected)).toEqual(['false', 'true']);
  });

  it('does not follow its caller after the first selection', () => {
    open(1);
    fixture.componentInstance.index.set(0);
    fixture.detectChanges();
    expect(shown()).toBe('usage');
  });

  it.each([-1, 2])('shows nothing for the index %i, which no tab has', (index) => {
    open(index);
    expect(shown()).toBe('');
    tap(0);
    expect(shown()).toBe('plan');
  });
});
