import { Service, inject } from '@angular/core';
import { AsyncSubject, Observable, defer, map, of, switchMap } from 'rxjs';
import { FreshnessService } from '../common/freshness.service';
import { BALANCE_PATH } from '../middleware/balance-path';
import { CallNumberService } from '../middleware/call-number.service';
import { TransporterService } from '../middleware/transporter.service';
import { HttpMethod } from '../tables/http';
import { MwProfile } from '../tables/mw-profile';
import type { AnsweredBucket } from './counters-mapper';

type Answer = readonly AnsweredBucket[] | null;

/** Both answers together hold the money, the internet, the minutes and the messages of a number. */
const PROFILES = [MwProfile.COUNTERS_DPI, MwProfile.COUNTERS_MIN_AND_SMS] as const;
/** Milliseconds for which an early answer counts as new. */
const LIFE = 10_000;

/** Asks for the figures of a number; at the start of the app before there is a page to show them. */
@Service()
export class FiguresService {
  private readonly callNumber = inject(CallNumberService);
  private readonly freshness = inject(FreshnessService);
  private readonly transporter = inject(TransporterService);

  private readonly early = new Map<string, Observable<Answer>>();

  /** Asks before there is a page. The home page then uses these answers. */
  askEarly(): void {
    const number = this.callNumber.of();
    for (const profile of PROFILES) {
      const answer$ = new AsyncSubject<Answer>();
      this.ask(profile, true).subscribe(answer$);
      this.early.set(`${number}.${profile}`, answer$);
    }
    setTimeout(() => this.early.clear(), LIFE);
  }

  read(profile: (typeof PROFILES)[number]): Observable<Answer> {
    return defer(() => {
      const name = `${this.callNumber.of()}.${profile}`;
      const early$ = this.early.get(name);
      this.early.delete(name);
      if (!early$) return this.ask(profile);
      // an empty answer: nothing was sent, as it was not known yet whether the app may be used
      return early$.pipe(switchMap((answer) => (answer ? of(answer) : this.ask(profile))));
    });
  }

  /** What was answered last, whatever its age. */
  readStored(profile: (typeof PROFILES)[number]): Observable<Answer> {
    const request = { url: BALANCE_PATH, headers: { profile } };
    return this.transporter
      .peek<readonly AnsweredBucket[]>(request, { key: profile })
      .pipe(map((row) => row?.data ?? null));
  }

  private ask(profile: MwProfile, isEarly = false): Observable<Answer> {
    const request = { url: BALANCE_PATH, headers: { profile }, isEarly };
    const cache = { key: profile, expired: this.freshness.minutes() };
    return this.transporter.of<readonly AnsweredBucket[]>(HttpMethod.GET, request, cache);
  }
}
