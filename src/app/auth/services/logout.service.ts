/*
 * Makes tokens invalid by a POST to the revocation address, for this device or, with another path,
 * for the others. The second way goes on to a PATCH that removes the parent connections, and only
 * after the POST has delivered. Both requests go through send(), which turns a null answer into an
 * error, so a revocation that was not sent never leads to the PATCH.
 */
import { Service, inject } from '@angular/core';
import { Observable, map, switchMap } from 'rxjs';
import { Environment } from '../../core/common/environment';
import { HTTP_PATHS } from '../../core/middleware/http-paths';
import { MwFailure, MwRequest } from '../../core/middleware/mw-request';
import { TransporterService } from '../../core/middleware/transporter.service';
import { PatchOp } from '../../core/tables/customer';
import { ContentType, HttpMethod } from '../../core/tables/http';
import { MwProfile } from '../../core/tables/mw-profile';

const REVOCATION = `${Environment.rkUrl}/token/revoke/`;
const CONNECTIONS = '/parentRelatedParty';

/** Makes tokens of the owner worthless on the server. Fails when they may still be good. */
@Service()
export class LogoutService {
  private readonly transporter = inject(TransporterService);

  handleRevoke(isThisDevice = true): Observable<unknown> {
    const request = { headers: { accept: ContentType.JSON }, isParentRequest: true };
    if (isThisDevice) return this.send(HttpMethod.POST, { ...request, url: REVOCATION });
    return this.send(HttpMethod.POST, { ...request, url: `${REVOCATION}others` }).pipe(
      switchMap(() => this.handleRemoveParentConnections()),
    );
  }

  /** Removes the owner's connections to these customers, or to all. */
  handleRemoveParentConnections(ids: readonly string[] = []): Observable<unknown> {
    // An empty list means all, not none: it gives one remove operation on the bare path. The ids a
    // and b give two, on /parentRelatedParty/a and /parentRelatedParty/b.
    const paths = ids.length ? ids.map((id) => `${CONNECTIONS}/${id}`) : [CONNECTIONS];
    return this.send(HttpMethod.PATCH, {
      url: `${HTTP_PATHS.CUSTOMER}/self`,
      headers: {
        accept: ContentType.JSON,
        'Content-Type': ContentType.JSON_PATCH,
        profile: MwProfile.PARENT_CONNECTIONS,
      },
      body: paths.map((path) => ({ op: PatchOp.REMOVE, path })),
      isParentRequest: true,
    });
  }

  private send(method: HttpMethod, request: MwRequest): Observable<unknown> {
    return this.transporter.of(method, request).pipe(
      map((answer) => {
        // Null would otherwise pass for success. The thrown status 0 has the shape of MwFailure.
        if (answer !== null) return answer;
        const notSent: MwFailure = { status: 0 };
        throw notSent;
      }),
    );
  }
}
