import { Service, inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { filter, fromEvent, merge, switchMap, take } from 'rxjs';
import { SessionService } from '../core/session/session.service';
import { TokenService } from '../core/session/token.service';
import { NewStartService } from '../device/new-start.service';
import { WINDOW } from '../device/plugins/window';

/** A page that shows nothing, and starts the app when somebody looks at the tab. */
const ASIDE = '/static/aside.html';

/**
 * In a browser all tabs share one storage. When another tab signs in or out, or takes another number into
 * use, this tab still shows the old one's data: it reloads as soon as somebody looks at it. After a sign-out
 * it stops at once, so that nothing goes on in the background.
 */
@Service()
export class OtherTabsService {
  private readonly newStart = inject(NewStartService);
  private readonly router = inject(Router);
  private readonly session = inject(SessionService);
  private readonly tokens = inject(TokenService);
  private readonly window = inject(WINDOW);

  /** The owner and the number whose data this tab shows. */
  private shown = this.stored;

  start(): void {
    const { document, location } = this.window;
    fromEvent(this.window, 'storage')
      .pipe(
        filter(() => document.visibilityState === 'hidden' && this.hasOwnerLeft),
        take(1),
        switchMap(() => this.newStart.whenPossible()),
      )
      .subscribe(() => location.replace(ASIDE));
    // changes that this tab has made itself are no reason to reload
    merge(
      this.session.selectedAccount$,
      this.router.events.pipe(filter((event) => event instanceof NavigationEnd)),
    ).subscribe(() => (this.shown = this.stored));
    merge(fromEvent(this.window, 'storage'), fromEvent(document, 'visibilitychange'))
      .pipe(filter(() => document.visibilityState === 'visible' && this.stored !== this.shown))
      .subscribe(() => location.reload());
  }

  private get hasOwnerLeft(): boolean {
    const [owner] = this.shown.split(' ');
    return !!owner && owner !== this.stored.split(' ')[0];
  }

  private get stored(): string {
    const { session, tokens } = this;
    return tokens.isParentTokenExist ? `${session.getParentSession()} ${session.getSession()}` : '';
  }
}
