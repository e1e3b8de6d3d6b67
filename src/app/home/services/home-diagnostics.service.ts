import { Injector, Service, inject } from '@angular/core';
import { Observable, catchError, defer, from, map, of, switchMap } from 'rxjs';
import { SessionService } from '../../core/session/session.service';
import { EOkDashboardCard } from '../../core/tables/e-ok';
import type { NumberCheckService } from '../../diagnostics/services/number-check.service';
import type { PpmInfo } from '../../diagnostics/tables/ppm';

/** The way from the home page to the diagnostics, whose code comes after the figures. */
@Service()
export class HomeDiagnosticsService {
  private readonly injector = inject(Injector);
  private readonly session = inject(SessionService);

  /** Looks for what is wrong with the active number while somebody listens, and tells how its package stands. */
  check(): Observable<PpmInfo> {
    return this.load().pipe(switchMap((checks) => checks.run()));
  }

  /** Does what the card offers; answers whether the page has to load again. */
  handleCard(card: EOkDashboardCard, isSecondary?: boolean): Observable<boolean> {
    // read now, as the subscriber may switch to another number while the files load
    const number = this.session.getSession() ?? undefined;
    return this.load().pipe(
      switchMap((checks) => checks.handleCard(card, isSecondary, number)),
      catchError(() => of(false)),
    );
  }

  private load(): Observable<NumberCheckService> {
    return defer(() => from(import('../../diagnostics/services/number-check.service'))).pipe(
      map((file) => this.injector.get(file.NumberCheckService)),
    );
  }
}
