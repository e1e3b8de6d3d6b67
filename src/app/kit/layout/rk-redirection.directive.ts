import { Directive, input, output } from '@angular/core';

export interface RedirectionLinkEvent {
  readonly isUrlMatching: boolean;
  readonly targetHref: string;
}

/** Hands taps on links inside HTML texts to the screen, which knows where they lead. */
@Directive({
  selector: '[rkRedirection]',
  host: { '(click)': 'redirect($event)' },
})
export class RkRedirectionDirective {
  /** Part of the addresses that the app opens itself. Without it links behave as usual. */
  readonly matchUrl = input<string>();
  readonly triggerLink = output<RedirectionLinkEvent>();

  protected redirect(event: Event): void {
    const matchUrl = this.matchUrl();
    const link = event.target instanceof Element && event.target.closest('a');
    if (!matchUrl || !link || !link.href) return;
    event.preventDefault();
    this.triggerLink.emit({ isUrlMatching: link.href.includes(matchUrl), targetHref: link.href });
  }
}
