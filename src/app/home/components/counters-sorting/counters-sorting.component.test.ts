import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { SessionService } from '../../../core/session/session.service';
import { CounterZoneGroup } from '../../../core/tables/counters';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { WidgetsService } from '../../../device/widgets/widgets.service';
import { CountersOrderService } from '../../services/counters-order.service';
import { HomePresentationService } from '../../services/home-presentation.service';
import { CountersSortingComponent } from './counters-sorting.component';

const groups = (...zones: string[]): CounterZoneGroup[] => zones.map((zone) => ({ zone, counters: [] }));

describe('CountersSortingComponent', () => {
  const logEvent = vi.fn();
  const session = { getSession: () => '671112233' };
  let order: CountersOrderService;

  const sorted = (...zones: string[]) => order.sort(groups(...zones)).map(({ zone }) => zone);

  function create() {
    const fixture = TestBed.createComponent(CountersSortingComponent);
    fixture.componentRef.setInput('counters', groups('home', 'abroad', 'roaming'));
    fixture.detectChanges();
    const element: HTMLElement = fixture.nativeElement;
    return {
      press: async (index: number, key: string) => {
        element.querySelectorAll('li button')[index].dispatchEvent(new KeyboardEvent('keydown', { key }));
        await fixture.whenStable();
      },
      tap: (name: string) => element.querySelector<HTMLElement>(`[aria-label="${name}"]`)?.click(),
    };
  }

  beforeEach(() => {
    localStorage.clear();
    logEvent.mockClear();
    HTMLDialogElement.prototype.showModal ??= function (this: HTMLDialogElement) {
      this.open = true;
    };
    TestBed.configureTestingModule({
      providers: [
        provideRouter([]),
        provideTranslateService(),
        { provide: AnalyticsService, useValue: { logEvent } },
        { provide: HomePresentationService, useValue: {} },
        { provide: SessionService, useValue: session },
        { provide: WidgetsService, useValue: { setCurrentRegion: vi.fn() } },
      ],
    });
    order = TestBed.inject(CountersOrderService);
  });

  it('keeps the order that was arranged, for that number alone', async () => {
    const { press, tap } = create();
    await press(2, 'ArrowUp');
    await press(1, 'ArrowUp');
    await press(0, 'ArrowUp');
    tap('allowances.sorting.save');

    expect(logEvent.mock.calls.flat()).toEqual([
      'R_main_counters_open_edit_ok',
      'R_main_counters_after_edit_roaming',
    ]);
    expect(sorted('home', 'abroad', 'roaming')).toEqual(['roaming', 'home', 'abroad']);
    expect(sorted('home', 'space', 'roaming')).toEqual(['space', 'roaming', 'home']);
    session.getSession = () => '671112244';
    expect(sorted('home', 'roaming')).toEqual(['home', 'roaming']);
  });

  it('keeps nothing when it is closed', async () => {
    const { press, tap } = create();
    await press(2, 'ArrowUp');
    tap('buttons.close');
    expect(logEvent.mock.calls.flat()).toEqual(['R_main_counters_open_edit_no']);
    expect(sorted('home', 'abroad', 'roaming')).toEqual(['home', 'abroad', 'roaming']);
  });
});
