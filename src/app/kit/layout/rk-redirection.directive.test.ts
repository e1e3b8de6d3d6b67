/*
 * Puts the directive on a paragraph whose links arrive as HTML, clicks an element inside, and
 * compares the links handed over with those expected.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { RedirectionLinkEvent, RkRedirectionDirective } from './rk-redirection.directive';

@Component({
  selector: 'app-terms',
  imports: [RkRedirectionDirective],
  template: `<p
    rkRedirection
    [matchUrl]="matchUrl()"
    [innerHTML]="text"
    (triggerLink)="links.push($event)"
  ></p>`,
})
class TermsComponent {
  readonly matchUrl = signal('');
  readonly text =
    '<a href="https://app.example/plans"><b>plans</b></a> <a href="https://bank.example/">bank</a> <i>none</i>';
  readonly links: RedirectionLinkEvent[] = [];
}

describe('RkRedirectionDirective', () => {
  // The "b" lies inside a link, which has to be found from there; the "i" lies in none. With an
  // empty address part even a real link is left to the browser.
  it.each([
    ['b', 'app.example', [{ isUrlMatching: true, targetHref: 'https://app.example/plans' }]],
    ['a:last-of-type', 'app.example', [{ isUrlMatching: false, targetHref: 'https://bank.example/' }]],
    ['i', 'app.example', []],
    ['b', '', []],
  ])('a tap on "%s" with the address part "%s" gives %j', (element, matchUrl, links) => {
    const fixture = TestBed.createComponent(TermsComponent);
    fixture.componentInstance.matchUrl.set(matchUrl);
    fixture.detectChanges();
    // It must bubble to reach the paragraph, and be cancelable for `defaultPrevented` to become
    // true.
    const tap = new MouseEvent('click', { bubbles: true, cancelable: true });
    fixture.nativeElement.querySelector(element).dispatchEvent(tap);
    expect(fixture.componentInstance.links).toEqual(links);
    expect(tap.defaultPrevented).toBe(links.length > 0);
  });
});
