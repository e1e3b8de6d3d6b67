import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { Observable, catchError, map, tap, throwError } from 'rxjs';
import { Environment } from '../common/environment';
import { readJson } from '../storage/read-json';
import { StorageService } from '../storage/storage.service';
import { MwProfile } from '../tables/mw-profile';
import { Routes } from '../tables/routes';
import { StorageKey } from '../tables/storage-key';
import { HttpAnswer, NO_ANSWER } from './http.service';
import { MwFailure } from './mw-request';

const NO_CONTENT = 204;
const CLIENT_DISABLED = 'error.service.unavailable.disabled.client';
const CLIENT_DISABLED_TEXT = 'Service currently unavailable for given client: ';

/** Reads what the middleware answers. */
@Service()
export class MwResponseService {
  private readonly navigation = inject(NavController);
  private readonly storage = inject(StorageService);

  of<T>(pending: Observable<HttpAnswer>, logName: string, needsBody = false): Observable<T> {
    return pending.pipe(
      tap((answer) => this.storeTotals(answer, logName)),
      map((answer): T => readBody(answer, needsBody)),
      catchError((failure: MwFailure) => {
        if (failure.status === 503) this.leaveWhenDisabled(failure);
        return throwError(() => failure);
      }),
    );
  }

  private storeTotals({ headers }: HttpAnswer, logName: string): void {
    const total = headers['x-total-count'];
    if (!total) return;
    if (logName.includes(MwProfile.BILLING_LIST)) this.storage.set(StorageKey.PERSONAL_ACCOUNT_LENGTH, total);
    const isSearch = headers['link']?.includes('msisdn');
    if (logName.includes(MwProfile.PHONES_BY_PA) && !isSearch) {
      this.storage.set(StorageKey.PERSONAL_ACCOUNT_PHONES_LENGTH, total);
    }
  }

  private leaveWhenDisabled({ error }: MwFailure): void {
    const body = readJson<{ error?: string; error_description?: string }>(error);
    if (body?.error !== CLIENT_DISABLED) return;
    if (body.error_description !== CLIENT_DISABLED_TEXT + Environment.rkBasicAuthUsername) return;
    this.navigation.navigateRoot(Routes.techError.url);
  }
}

/**
 * The parsed body; an empty record for an answer without one. Fails as a lost answer does where a needed body
 * is missing, or is no JSON: such a page came from a proxy, whatever its status says.
 */
function readBody({ data, status }: HttpAnswer, needsBody: boolean): ReturnType<typeof JSON.parse> {
  const lost: MwFailure = { status: NO_ANSWER, error: data };
  let body = null;
  try {
    if (data) body = JSON.parse(data);
  } catch {
    throw lost;
  }
  if (body === null && needsBody && status !== NO_CONTENT) {
    throw Object.assign(lost, { isEmpty: true });
  }
  return body ?? {};
}
