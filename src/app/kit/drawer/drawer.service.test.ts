import { Component, OnInit, inject, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { DrawerDismissEvent, DrawerDismissResult } from './drawer-options';
import { DrawerRef } from './drawer-ref';
import { DrawerService } from './drawer.service';

@Component({
  selector: 'app-terms',
  template: `<h1>Terms</h1>
    <p>{{ terms() }}{{ seenAtStart }}</p>
    <button class="agree" (click)="drawer.dismiss({ event: 'submit', data: terms() })">agree</button>`,
})
class TermsComponent implements OnInit {
  readonly terms = input('');
  isShowButton = false;
  seenAtStart = '';
  protected readonly drawer: DrawerRef = inject(DrawerRef);

  ngOnInit(): void {
    this.seenAtStart = `${this.terms()} ${this.isShowButton}`;
  }
}

@Component({ selector: 'app-broken', template: `{{ fail() }}` })
class BrokenComponent {
  protected fail(): never {
    throw new Error('no content');
  }
}

describe('DrawerService', () => {
  const drawers = () => Array.from(document.querySelectorAll('rk-drawer'));
  const tap = (selector: string) => document.querySelector<HTMLElement>(selector)!.click();
  let service: DrawerService;
  let results: unknown[];
  const hear = (name = '') => ({
    next: (result?: DrawerDismissResult) => results.push(name ? [name, result] : result),
    complete: () => results.push(`${name} ended`.trim()),
  });

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    service = TestBed.inject(DrawerService);
    results = [];
  });

  it('gives the shown component its bindings before it starts', () => {
    service.init(TermsComponent, { bindings: { terms: 'all', isShowButton: true } });
    expect(document.querySelector('rk-drawer p')?.textContent).toBe('allall true');
  });

  afterEach(() => {
    while (drawers().length) service.dismiss();
  });

  it.each([
    ['a tap on the backdrop', {}, '.backdrop', { event: DrawerDismissEvent.BACKDROP_DISMISS }],
    [
      'the close control',
      { isDismissible: true },
      'header button',
      { event: DrawerDismissEvent.CLOSE_DISMISS },
    ],
    ['what is shown', { bindings: { terms: 'a' } }, '.agree', { event: 'submit', data: 'a' }],
  ])('is closed by %s and tells its opener', (_by, options, control, result) => {
    service.init(TermsComponent, options).subscribe(hear());
    tap(control);
    expect(results).toEqual([result, 'ended']);
    expect(drawers()).toEqual([]);
  });

  it('closes the top one of two drawers first, and tells only its opener', () => {
    service.init(TermsComponent).subscribe(hear('lower'));
    service.init(TermsComponent).subscribe(hear('upper'));
    service.dismiss({ event: 'submit' });
    expect(results).toEqual([['upper', { event: 'submit' }], 'upper ended']);
    service.dismiss();
    expect(results.slice(2)).toEqual([['lower', undefined], 'lower ended']);
    service.dismiss();
    expect(results).toHaveLength(4);
  });

  it('keeps the drawer that an opener opens when it hears a result', () => {
    service.init(TermsComponent, { title: 'first' }).subscribe(() => {
      service.init(TermsComponent, { title: 'second' }).subscribe(hear());
    });
    service.dismiss();
    expect(drawers().map((drawer) => drawer.querySelector('h2')?.textContent)).toEqual(['second']);
    service.dismiss({ event: 'ok' });
    expect(results).toEqual([{ event: 'ok' }, 'ended']);
  });

  it('lets what is shown close its own drawer under another one, once', () => {
    service.init(TermsComponent).subscribe(hear('lower'));
    const agree = document.querySelector<HTMLElement>('.agree')!;
    service.init(TermsComponent, { title: 'upper' });
    service.setKeyboardHeight(300);
    agree.click();
    agree.click();
    TestBed.tick();
    expect(results).toEqual([['lower', { event: 'submit', data: '' }], 'lower ended']);
    expect(document.querySelector<HTMLElement>('.spacer')!.style.height).toBe('300px');
    expect(drawers().map((drawer) => drawer.querySelector('h2')?.textContent)).toEqual(['upper']);
  });

  it('leaves no empty drawer behind when what it should show fails', () => {
    service.init(TermsComponent).subscribe(hear());
    expect(() => service.init(BrokenComponent)).toThrow('no content');
    expect(drawers()).toHaveLength(1);
    service.dismiss();
    expect(results).toEqual([undefined, 'ended']);
  });

  it('does not close by the backdrop when told so, but does by Escape', () => {
    service.init(TermsComponent, { isBackdropDismissible: false }).subscribe(hear());
    tap('.backdrop');
    expect(results).toEqual([]);
    document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }));
    expect(results).toEqual([undefined, 'ended']);
  });

  it('lifts the top drawer above the keyboard, and lets the next one down again', () => {
    const spacers = () =>
      Array.from(document.querySelectorAll<HTMLElement>('.spacer'), (spacer) => {
        return `${spacer.style.height} ${spacer.classList.contains('open') ? 'open' : 'close'}`;
      });
    const heights = [300, 320, 0].map((height) => {
      if (!drawers().length) service.init(TermsComponent);
      service.setKeyboardHeight(height);
      TestBed.tick();
      return spacers()[0];
    });
    expect(heights).toEqual(['300px open', '320px close', '0px open']);

    service.setKeyboardHeight(300);
    TestBed.tick();
    service.init(TermsComponent);
    service.dismiss();
    TestBed.tick();
    expect(spacers()).toEqual(['0px open']);
    service.dismiss();
    expect(() => service.setKeyboardHeight(300)).not.toThrow();
  });

  it('holds focus while it is open and gives it back to the control that opened it', () => {
    const opener = document.createElement('button');
    document.body.append(opener);
    opener.focus();
    service.init(TermsComponent, { title: 'Terms of use' }).subscribe(() => service.init(TermsComponent));
    const dialog = document.querySelector('[role=dialog]');
    expect(document.activeElement).toBe(dialog);
    expect(dialog?.ariaLabel).toBe('Terms of use');
    expect(opener.inert || opener.hasAttribute('inert')).toBe(true);
    service.dismiss();
    service.dismiss();
    expect(document.activeElement).toBe(opener);
    expect(opener.hasAttribute('inert')).toBe(false);
    opener.remove();
  });
});
