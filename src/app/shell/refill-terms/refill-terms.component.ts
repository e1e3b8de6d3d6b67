import { Component, computed, inject } from '@angular/core';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { BrowserService } from '../../device/browser.service';
import { RedirectionLinkEvent, RkRedirectionDirective } from '../../kit/layout/rk-redirection.directive';

/** Under what conditions money is taken, with a link to all of them. */
@Component({
  selector: 'app-refill-terms',
  imports: [RkRedirectionDirective],
  template: `
    @if (terms(); as text) {
      <div rkRedirection matchUrl="http" [innerHTML]="text" (triggerLink)="openTerms($event)"></div>
    }
  `,
  styles: `
    :host {
      color: var(--color-text-muted);
      font: var(--type-caption);
      text-align: center;
    }
  `,
})
export class RefillTermsComponent {
  private readonly browser = inject(BrowserService);
  private readonly wording = inject(WordingService);

  protected readonly terms = computed(() => this.wording.findText(LinkKey.REFILL_TERMS_TEMPLATE));

  protected openTerms({ targetHref: link }: RedirectionLinkEvent): void {
    if (this.browser.isAndroid()) this.browser.open({ link, target: '_system' });
    else this.browser.openBrowser(link).subscribe({ error: (error: unknown) => console.warn(error) });
  }
}
