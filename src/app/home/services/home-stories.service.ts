import { Service, inject } from '@angular/core';
import {
  EMPTY,
  Observable,
  Subject,
  catchError,
  combineLatest,
  defer,
  filter,
  map,
  merge,
  of,
  startWith,
  switchMap,
  tap,
} from 'rxjs';
import { OffersService } from '../../bonuses/services/offers.service';
import { MarketingCategory } from '../../core/account/marketing-category.service';
import { SharedService } from '../../core/bus/shared.service';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { StoryEvent } from '../../device/analytics/tables/stories-event';
import { isPlayed } from '../../stories/services/quiz-result';
import { StoriesService } from '../../stories/services/stories.service';
import { Story } from '../../stories/tables/story';

/** The stories on the dashboard: a quiz with a gift is there while the gift is offered, and until it was played. */
@Service()
export class HomeStoriesService {
  private readonly analytics = inject(AnalyticsService);
  private readonly offers = inject(OffersService);
  private readonly shared = inject(SharedService);
  private readonly stories = inject(StoriesService);
  private readonly outdated$ = new Subject<void>();

  /**
   * The stories to show, again and again while somebody listens: new offers may bring or end quizzes with
   * gifts. If stories cannot be loaded, the last ones stay.
   */
  load(
    category: MarketingCategory | null,
    offers$: Observable<unknown>,
    areOffersKnown$: Observable<unknown> = of(true),
  ): Observable<readonly Story[]> {
    return defer(() => {
      // during a look at the details of another number, calls would bring that number's stories
      if (this.shared.isSilentSwitchingAccounts$.value) return EMPTY;
      let known: readonly Story[] | null = null;
      const loaded$ = this.outdated$.pipe(
        startWith(null),
        switchMap(() =>
          // a quiz with a gift shows only while its gift is offered
          combineLatest([
            this.stories.getStories(category).pipe(catchError(() => of(null))),
            areOffersKnown$,
          ]),
        ),
        map(([stories]) => this.toShow((known = stories ?? known ?? []))),
        tap((shown) => shown.length && this.analytics.logEvent(StoryEvent.SHOW)),
      );
      // The player may still show another number's stories, so only the marks stored for this number count.
      const changed$ = merge(this.stories.getUpdatedStories(), offers$, this.offers.removed$).pipe(
        map(() => known),
        filter((stories) => stories !== null),
        map((stories) => this.toShow((known = this.stories.withOwnState(stories)))),
      );
      return merge(loaded$, changed$);
    });
  }

  /** Loads the stories again, after a quiz for a gift. */
  refresh(): void {
    this.outdated$.next();
  }

  private toShow(stories: readonly Story[]): readonly Story[] {
    const campaigns = this.offers.quizRtm.map(({ promotion }) => promotion.campaignId);
    return stories.filter((story) =>
      campaigns.includes(story.campaignIdRtm) ? !this.isPlayed(story) : !story.allowRtm,
    );
  }

  /**
   * Whether no gift can be won any more. A quiz that was closed half-way can go on, and a gift that was won
   * waits.
   */
  private isPlayed({ id, steps }: Story): boolean {
    const [answers = []] = this.stories.getCompletedQuizzesByStoryId(id);
    return answers.length > 0 && isPlayed(steps, answers);
  }
}
