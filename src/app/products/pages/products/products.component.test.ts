/*
 * Checks when ProductsComponent recreates its tabs and that add-ons of one number do not stay for
 * another. The real template is replaced by a loop that tracks the `start` object, so a new object
 * yields a new `<i>` element and comparing elements reveals a restart. The services are stubs that
 * read variables, which a test can change midway.
 */
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, provideRouter } from '@angular/router';
import { BehaviorSubject, EMPTY, Observable, of } from 'rxjs';
import { AddonsPresentationService } from '../../../addons/services/addons-presentation.service';
import { SharedService } from '../../../core/bus/shared.service';
import { SessionService } from '../../../core/session/session.service';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { PlanService } from '../../../plans/services/plan.service';
import { ExpensesOfferService } from '../../services/expenses-offer.service';
import { ProductsComponent } from './products.component';

const OWNER = '671112233';
const LINKED = '671112244';

describe('ProductsComponent', () => {
  let number: string;
  // Called through an arrow function in the provider, so a test can replace it after the component
  // exists.
  let getServices: () => Observable<unknown>;
  // Replays its value on subscription; the component skips that first number and reacts only to a
  // different one.
  const selectedAccount$ = new BehaviorSubject(null);

  // Enters the page by hand, since no Ionic outlet does so here, and returns a function that
  // renders and fetches the current element. `ionViewWillLeave` cannot be called in this setup:
  // the replaced template has no PageComponent, which a required view child needs.
  const open = () => {
    const fixture = TestBed.createComponent(ProductsComponent);
    const element: HTMLElement = fixture.nativeElement;
    fixture.componentInstance.ionViewWillEnter();
    return () => {
      fixture.detectChanges();
      return element.querySelector('i');
    };
  };

  beforeEach(() => {
    number = OWNER;
    // Puts the number into the name, so the rendered text shows whose add-ons are on screen.
    getServices = () => of({ recommended: [{ name: `for ${number}` }] });
    TestBed.configureTestingModule({
      providers: [
        provideRouter([]),
        { provide: ActivatedRoute, useValue: { snapshot: {} } },
        {
          provide: AddonsPresentationService,
          useValue: { changed$: EMPTY, getServices: () => getServices() },
        },
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        { provide: ExpensesOfferService, useValue: { offer: () => null } },
        { provide: PlanService, useValue: { refreshPlan: EMPTY } },
        { provide: SessionService, useValue: { selectedAccount$, getSession: () => number } },
      ],
    }).overrideComponent(ProductsComponent, {
      set: {
        imports: [],
        template: `@for (visit of [start()]; track visit) {
          <i>{{ visit.index }} {{ recommended()?.[0]?.name }}</i>
        }`,
      },
    });
  });

  it('opens the tab that is asked for, and leaves the one that is shown already as it is', () => {
    const shared = TestBed.inject(SharedService);
    const tabs = open();
    const first = tabs();
    expect(first?.textContent).toContain('0');
    shared.setProductsTabData({ tab: 'products.tabs.allowances' });
    const allowances = tabs();
    expect(allowances?.textContent).toContain('3');
    // Neither request may restart the tabs: the first names the active index 3, and the second is
    // not in the list, so its index is -1.
    shared.setProductsTabData({ tab: 'products.tabs.allowances', zone: 'roaming' });
    shared.setProductsTabData({ tab: 'offers.title' });
    expect(tabs()).toBe(allowances);
  });

  it('shows nothing of one number for another', () => {
    const tabs = open();
    const before = tabs();
    expect(before?.textContent).toContain(OWNER);
    // Never emits, so whatever is shown after the switch can only be left over from the owner.
    getServices = () => EMPTY;
    number = LINKED;
    // Only the signal to look again. The number comes from `getSession`, so it has to be changed
    // before this call.
    selectedAccount$.next(null);
    // The index stays 0, yet the element is new, because the component replaces `start` with a
    // fresh object.
    expect(tabs()).not.toBe(before);
    expect(tabs()?.textContent).not.toContain(OWNER);
  });
});
