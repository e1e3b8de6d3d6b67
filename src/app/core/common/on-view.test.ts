import { Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, RouterOutlet, provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { Subject } from 'rxjs';
import { BackButtonPriority, onBackButton } from './back-button';
import { injectOnView, whileOnView } from './on-view';
import { pressBack } from './testing/press-back';

/** What each page that was ever opened says of itself, as covered pages would. */
const pages = new Map<string, () => boolean>();
const remember = (name: string) => pages.set(name, injectOnView());

@Component({ selector: 'app-frame', imports: [RouterOutlet], template: '<router-outlet />' })
class FrameComponent {
  constructor() {
    remember('frame');
  }
}

@Component({ selector: 'app-list', template: '' })
class ListComponent {
  static readonly signals = new Subject<string>();
  static readonly heard: string[] = [];

  constructor() {
    remember('list');
    ListComponent.signals.pipe(whileOnView()).subscribe((signal) => ListComponent.heard.push(signal));
    onBackButton(() => answers.push('list'));
  }
}

@Component({ selector: 'app-detail', template: '' })
class DetailComponent {
  constructor() {
    remember(`detail ${inject(ActivatedRoute).snapshot.params['id']}`);
  }
}

const answers: string[] = [];

describe('pages on view', () => {
  let harness: RouterTestingHarness;

  const onView = () => [...pages].filter(([, isOnView]) => isOnView()).map(([name]) => name);

  beforeEach(async () => {
    pages.clear();
    const plans = [
      { path: '', component: ListComponent },
      { path: ':id', component: DetailComponent },
    ];
    const main = { path: 'main', component: FrameComponent, children: [{ path: 'plans', children: plans }] };
    TestBed.configureTestingModule({ providers: [provideRouter([main])] });
    harness = await RouterTestingHarness.create();
  });

  it('are the page shown and the frames around it, not the pages that it covers', async () => {
    await harness.navigateByUrl('/main/plans?tab=1');
    expect(onView()).toEqual(['frame', 'list']);
    await harness.navigateByUrl('/main/plans?tab=2');
    expect(onView()).toEqual(['frame', 'list']);
    await harness.navigateByUrl('/main/plans/7');
    expect(onView()).toEqual(['frame', 'detail 7']);
  });

  it('hear signals and answer the back key only while they are shown', async () => {
    TestBed.runInInjectionContext(() => onBackButton(() => answers.push('app')));
    await harness.navigateByUrl('/main/plans');
    ListComponent.signals.next('shown');
    pressBack();
    TestBed.runInInjectionContext(() =>
      onBackButton(() => answers.push('system'), BackButtonPriority.SYSTEM_PAGE),
    );
    pressBack();
    await harness.navigateByUrl('/main/plans/7');
    ListComponent.signals.next('covered');
    expect(ListComponent.heard).toEqual(['shown']);
    expect(answers).toEqual(['list', 'system']);
  });
});
