/*
 * Reads, uploads and deletes avatars as base64 content through the transporter, with a copy in the
 * local database. Reading goes through the cache, and a refused request counts as no picture, so
 * get does not pass a failed request on as an error. Uploading and deleting do fail when refused
 * or not sent, and they drop the local copy once the change went through. The signed-in number is
 * part of both the server key and the row key, so it has to be the same during one operation.
 */
import { Service, inject } from '@angular/core';
import { Observable, catchError, last, map, of, switchMap, tap } from 'rxjs';
import { Environment } from '../common/environment';
import { phoneWithCountryCode, sameNumber } from '../common/phone-number';
import { NO_ANSWER } from '../middleware/http.service';
import { MwFailure } from '../middleware/mw-request';
import { TransporterService } from '../middleware/transporter.service';
import { SessionService } from '../session/session.service';
import { DbService } from '../storage/db.service';
import { ContentType, HttpMethod } from '../tables/http';
import { MwProfile } from '../tables/mw-profile';

const CATEGORY = 'mytl-app-avatar';
const CACHE_MINUTES = 15;
const NO_PICTURE = '';

type PictureAnswer = { content?: string } | null;

/** The pictures of the account's numbers, as data URLs; an empty text where there is none. */
@Service()
export class PictureService {
  private readonly transporter = inject(TransporterService);
  private readonly session = inject(SessionService);
  private readonly db = inject(DbService);

  private readonly assetUrl = `${Environment.rkUrl}/asset/api/asset/${CATEGORY}`;

  /** The number comes with its country code. */
  get(number: string, isLinkedNumber = false): Observable<string> {
    const request = {
      url: `${this.assetUrl}/base64?key=${this.assetKey(number, isLinkedNumber)}`,
      headers: { accept: ContentType.JSON },
      isParentRequest: true,
    };
    const cache = { key: `${number}.${MwProfile.AVATAR}`, expired: CACHE_MINUTES, canBeEmpty: true } as const;
    return this.transporter.of<PictureAnswer>(HttpMethod.GET, request, cache).pipe(
      // without an answer, as in a tunnel, there may still be a picture
      catchError(({ status }: MwFailure) => of<PictureAnswer>(status === NO_ANSWER ? null : {})),
      tap((answer) => {
        // Null is left out because it says nothing about the picture. An answer without content is
        // remembered for linked numbers only.
        if (answer && !answer.content && isLinkedNumber) this.rememberNone(number);
      }),
      map((answer) => (answer?.content ? this.base64(answer.content) : NO_PICTURE)),
    );
  }

  /** Stores the picture of the owner's number, or of the linked one, and answers with it as it is shown from now on. */
  post(content: string, linkedNumber?: string): Observable<string | null> {
    if (!content) return of(null);
    const number = phoneWithCountryCode(linkedNumber ?? this.session.getParentSession());
    // The child number is sent only for a linked number; without it the upload is for the owner's
    // own.
    const child = linkedNumber ? `&childMsisdn=${number}` : '';
    const request = {
      url: `${this.assetUrl}/base64/upload?prefix=base64%2Favatars&category=${CATEGORY}${child}`,
      headers: { accept: ContentType.JSON },
      body: { content, fileName: 'avatar.png', contentType: 'image/png' },
      isParentRequest: true,
    };
    // The order matters: the copy is dropped only after a confirmed upload, and before get, which
    // might otherwise answer with the old picture from the cache for up to 15 minutes. If that
    // reading fails, the result is an empty text although the upload succeeded.
    return this.transporter.of(HttpMethod.POST, request).pipe(
      map(requireAnswer),
      switchMap(() => this.forgetCopy(number)),
      switchMap(() => this.get(number, !!linkedNumber)),
    );
  }

  delete(phone: string): Observable<string> {
    const number = phoneWithCountryCode(phone);
    // A number other than the signed-in one is taken as linked, which puts it into the key after
    // the owner's.
    const key = this.assetKey(number, !sameNumber(phone, this.session.getParentSession()));
    const request = {
      url: `${this.assetUrl}?category=${CATEGORY}&key=${key}`,
      headers: { accept: ContentType.ALL },
      isParentRequest: true,
    };
    return this.transporter.of(HttpMethod.DELETE, request).pipe(
      map(requireAnswer),
      switchMap(() => this.forgetCopy(number)),
      map(() => NO_PICTURE),
    );
  }

  base64(content: string): string {
    return `data:image/jpeg;base64,${content}`;
  }

  /**
   * The owner's own picture is at subscribers/owner/avatar, a linked one at
   * subscribers/owner/number/avatar.
   */
  private assetKey(number: string, isLinkedNumber: boolean): string {
    const owner = phoneWithCountryCode(this.session.getParentSession());
    return `subscribers/${owner}/${isLinkedNumber ? `${number}/` : ''}avatar`;
  }

  private rememberNone(number: string): void {
    // Nobody waits for this row, and a failed insert is ignored: it only means that the picture is
    // asked for again.
    this.db.insert(this.rowKey(number), NO_PICTURE, CACHE_MINUTES).subscribe({ error: () => undefined });
  }

  private forgetCopy(number: string): Observable<boolean> {
    // Waiting for the last value gives the callers exactly one go-ahead. A database error, or a
    // deletion that emits nothing, becomes false, so it does not turn a successful change into a
    // failure.
    return this.db.delete(this.rowKey(number)).pipe(
      last(),
      catchError(() => of(false)),
    );
  }

  /**
   * Ends with the same number and profile as the cache key in get. Change both together, or
   * forgetCopy would miss the copy.
   */
  private rowKey(number: string): string {
    return `${this.session.getParentSession()}.${number}.${MwProfile.AVATAR}`;
  }
}

/** Fails on an empty answer: nothing was sent, so the old picture is still there. */
function requireAnswer<T>(answer: T | null): T {
  if (answer === null) throw new Error('The picture was not changed: nothing was sent');
  return answer;
}
