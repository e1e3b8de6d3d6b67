import { Service, inject } from '@angular/core';
import { Observable, Subject, defer, map, of } from 'rxjs';
import { ProductRecord } from '../../core/account/marketing-category.service';
import { StatisticRecord, StatisticService } from '../../core/account/statistic.service';
import { Environment } from '../../core/common/environment';
import { TransporterService } from '../../core/middleware/transporter.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { StorageService } from '../../core/storage/storage.service';
import { ChannelId, HttpMethod } from '../../core/tables/http';
import { MwProfile } from '../../core/tables/mw-profile';
import { SettingKey } from '../../core/tables/setting-key';
import { StatisticOperation } from '../../core/tables/statistic-operation';
import { StoriesContent } from '../tables/stories-content';
import { CompletedQuiz, Story, StoryOwnerKeys, StoryOwnerQuizzes } from '../tables/story';
import { StoryMapper } from './story-mapper';

/** What owners have read, liked and answered. It stays on the phone after a sign-out. */
const StoryStorageKey = {
  READ_STORIES_KEYS: 'read_stories_keys',
  LIKED_STORIES_KEYS: 'liked_stories_keys',
  COMPLETED_QUIZZES: 'completed_quizzes_keys',
} as const;

const FRESH_MINUTES = 2;

/** The stories of the number in use, with what the signed-in owner has done with them. */
@Service()
export class StoriesService {
  private readonly catalog = inject(CatalogService);
  private readonly mapper = inject(StoryMapper);
  private readonly session = inject(SessionService);
  private readonly statistic = inject(StatisticService);
  private readonly storage = inject(StorageService);
  private readonly transporter = inject(TransporterService);
  private readonly updated$ = new Subject<readonly Story[]>();

  /** The stories, unread ones first. Null if the number's category is not known or the load has failed. */
  getStories(category: Pick<ProductRecord, 'schema' | 'key'> | null): Observable<Story[] | null> {
    return defer(() => {
      if (!category) return of(null);
      const request = {
        url: `${Environment.rkUrl}/entity/api/functions/${MwProfile.STORIES}`,
        params: { paymentMethod: category.schema, marketingCategory: category.key },
        headers: { accept: 'application/json' },
      };
      const cache = { key: MwProfile.STORIES, expired: FRESH_MINUTES };
      return this.transporter
        .of<StoriesContent>(HttpMethod.GET, request, cache)
        .pipe(map((answer) => answer && this.withOwnState(this.mapper.mapStories(answer.stories))));
    });
  }

  /** Updates the stories with what the signed-in owner has read, liked and answered, and sorts them again. */
  withOwnState(stories: readonly Story[]): Story[] {
    const quizzes = this.ownQuizzes ?? [];
    const marked = stories
      .filter(({ steps }) => steps.length)
      .map((story) => ({
        ...story,
        isRead: this.isSeenStoryOrSessionInList(story.id),
        isLiked: this.isLikedStoryInList(story.id),
        steps: story.steps.map((step, index) => {
          const answered = quizzes.find(({ storyId, stepId }) => storyId === story.id && stepId === index);
          return { ...step, isComplete: !!answered, answerIndex: answered?.answerIndex };
        }),
      }));
    return this.sortStories(marked);
  }

  /** Sorts the list itself: the unread before the read, the important first. */
  sortStories(list: Story[]): Story[] {
    return list.sort(
      (one, other) => Number(one.isRead) - Number(other.isRead) || other.priority - one.priority,
    );
  }

  /** Delivers the stories again when one was read, liked or answered. */
  getUpdatedStories(): Observable<readonly Story[]> {
    return this.updated$.asObservable();
  }

  setUpdatedStories(list: readonly Story[]): void {
    this.updated$.next(list);
  }

  addSeenStory({ id, name }: Pick<Story, 'id' | 'name'>): void {
    if (this.isSeenStoryOrSessionInList(id)) return;
    this.changeKeys(StoryStorageKey.READ_STORIES_KEYS, (keys) => [...keys, id]);
    this.setStatistic({
      serviceCode: id,
      operationId: StatisticOperation.OPERATION_WATCH_STORY_END,
      status: name,
    });
  }

  /** Whether the owner has read this story, or any story if no id is given. */
  isSeenStoryOrSessionInList(id?: string): boolean {
    return this.isInList(StoryStorageKey.READ_STORIES_KEYS, id);
  }

  isLikedStoryInList(id?: string): boolean {
    return this.isInList(StoryStorageKey.LIKED_STORIES_KEYS, id);
  }

  /** Likes the story, or takes the like back. */
  updateStoryLikeStorage(id: string): void {
    this.changeKeys(StoryStorageKey.LIKED_STORIES_KEYS, (keys) =>
      keys.includes(id) ? keys.filter((key) => key !== id) : [...keys, id],
    );
  }

  addCompletedQuizzes(storyId: string, stepId: number, answerIndex: number, isCorrect: boolean): void {
    const quizzes = [...(this.ownQuizzes ?? []), { storyId, stepId, answerIndex, isCorrect }];
    const { owner } = this;
    const others = this.completedQuizzes().filter(({ session }) => session !== owner);
    this.storage.set(StoryStorageKey.COMPLETED_QUIZZES, [...others, { session: owner, quizzes }]);
  }

  /** The owner's answers in their order, as the only entry of a list; an empty list if there are none. */
  getCompletedQuizzesByStoryId(id: string): CompletedQuiz[][] {
    const { ownQuizzes } = this;
    return ownQuizzes ? [ownQuizzes.filter(({ storyId }) => storyId === id)] : [];
  }

  /** The answers of all owners who have signed in on this phone. */
  completedQuizzes(): readonly StoryOwnerQuizzes[] {
    return this.read<StoryOwnerQuizzes>(StoryStorageKey.COMPLETED_QUIZZES);
  }

  sendQuizEvents(operationId: StatisticOperation, { firebaseKey }: Pick<Story, 'firebaseKey'>): void {
    this.setStatistic({ serviceCode: firebaseKey, operationId });
  }

  /** Sends a statistic, if the operator has switched that on for stories. */
  setStatistic(record: StatisticRecord): void {
    if (this.catalog.settings()[SettingKey.SET_STORIES_STATISTIC] !== 'Y') return;
    this.statistic
      .set([{ status: '', ...record, pageId: ChannelId.CHANNEL_ID, imei: Environment.version }])
      .subscribe();
  }

  private get owner(): string {
    return this.session.getParentSession() ?? '';
  }

  private get ownQuizzes(): readonly CompletedQuiz[] | undefined {
    return this.completedQuizzes().find(({ session }) => session === this.owner)?.quizzes;
  }

  private isInList(name: string, id?: string): boolean {
    const own = this.read<StoryOwnerKeys>(name).find(({ session }) => session === this.owner);
    return !!own && (id === undefined || own.keys.includes(id));
  }

  private changeKeys(name: string, change: (keys: readonly string[]) => readonly string[]): void {
    const { owner } = this;
    const entries = this.read<StoryOwnerKeys>(name);
    const own = entries.find(({ session }) => session === owner) ?? { session: owner, keys: [] };
    const others = entries.filter(({ session }) => session !== owner);
    this.storage.set(name, [...others, { ...own, keys: change(own.keys) }]);
  }

  private read<T>(name: string): readonly T[] {
    const stored = this.storage.get<readonly T[]>(name);
    return Array.isArray(stored) ? stored : [];
  }
}
