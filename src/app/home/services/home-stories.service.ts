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
import { ProductRecord } from '../../core/account/marketing-category.service';
import { SharedService } from '../../core/bus/shared.service';
import { segment } from '../../core/session/session-account';
import { SessionService } from '../../core/session/session.service';
import { CatalogConstants } from '../../core/settings/catalog-constants';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { StoryEvent } from '../../device/analytics/tables/stories-event';
import { isPlayed } from '../../stories/services/quiz-result';
import { StoriesService } from '../../stories/services/stories.service';
import { Story } from '../../stories/tables/story';

type Category = Pick<ProductRecord, 'schema' | 'key'>;

/** The stories on the dashboard: a quiz with a gift is there while the gift is offered, and until it was played. */
@Service()
export class HomeStoriesService {
  private readonly analytics = inject(AnalyticsService);
  private readonly catalog = inject(CatalogConstants);
  private readonly offers = inject(OffersService);
  private readonly session = inject(SessionService);
  private readonly shared = inject(SharedService);
  private readonly stories = inject(StoriesService);
  private readonly outdated$ = new Subject<void>();

  /**
   * Goes on for as long as somebody listens, and looks again which gifts are offered whenever offers have come. What
   * cannot be loaded is none, or stays as it was.
   */
  load(
    category: Category | null,
    offers$: Observable<unknown>,
    areOffersKnown$: Observable<unknown> = of(true),
  ): Observable<readonly Story[]> {
    return defer(() => {
      // a look at the details of another number brings none of its stories here
      if (this.shared.isSilentSwitchingAccounts$.value) return EMPTY;
      const asked = category?.key ? category : this.usualCategory;
      let known: readonly Story[] | null = null;
      const loaded$ = this.outdated$.pipe(
        startWith(null),
        switchMap(() =>
          // offers decide about quizzes
          combineLatest([this.stories.getStories(asked).pipe(catchError(() => of(null))), areOffersKnown$]),
        ),
        map(([stories]) => this.toShow((known = stories ?? known ?? []))),
        tap((shown) => shown.length && this.analytics.logEvent(StoryEvent.SHOW)),
      );
      // the player may have shown those of the number before: only what their owner did with them counts
      const changed$ = merge(this.stories.getUpdatedStories(), offers$, this.offers.removed$).pipe(
        map(() => known),
        filter((stories) => stories !== null),
        map((stories) => this.toShow((known = this.stories.withOwnState(stories)))),
      );
      return merge(loaded$, changed$);
    });
  }

  /** A quiz was played for a gift. */
  refresh(): void {
    this.outdated$.next();
  }

  /** Most prepaid numbers are of one category. */
  private get usualCategory(): Category | null {
    const isPrepaid = this.session.getSessionSegment() === segment.PRP;
    return isPrepaid ? { schema: segment.PRP, key: this.catalog.prpMarkCat() } : null;
  }

  private toShow(stories: readonly Story[]): readonly Story[] {
    const campaigns = this.offers.quizRtm.map(({ promotion }) => promotion.campaignId);
    return stories.filter((story) =>
      campaigns.includes(story.campaignIdRtm) ? !this.isPlayed(story) : !story.allowRtm,
    );
  }

  /** Whoever has closed it half-way goes on, and a gift that was won waits, whatever has lost the answer. */
  private isPlayed({ id, steps }: Story): boolean {
    const [answers = []] = this.stories.getCompletedQuizzesByStoryId(id);
    return answers.length > 0 && isPlayed(steps, answers);
  }
}
