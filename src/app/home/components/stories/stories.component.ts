import {
  Component,
  ElementRef,
  Injector,
  effect,
  inject,
  input,
  output,
  signal,
  untracked,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { EMPTY, Subscription, catchError, defer, finalize, switchMap } from 'rxjs';
import { SharedService } from '../../../core/bus/shared.service';
import { ErrorToasterService } from '../../../core/middleware/error-toaster.service';
import { StoryEvent } from '../../../device/analytics/tables/stories-event';
import { RkStoryCardComponent } from '../../../kit/story-card/rk-story-card.component';
import type { StoryWindowService } from '../../../stories/services/story-window.service';
import { Story } from '../../../stories/tables/story';

/** The strip of stories on the dashboard. It also opens the story that a push or a link asks for. */
@Component({
  selector: 'app-stories',
  imports: [RkStoryCardComponent, TranslatePipe],
  templateUrl: './stories.component.html',
  styleUrl: './stories.component.scss',
})
export class StoriesComponent {
  /** Null while they load. */
  readonly stories = input.required<readonly Story[] | null>();

  /** A quiz was closed that is played for a gift. */
  readonly triggerUpdateStories = output();

  private readonly errors = inject(ErrorToasterService);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly shared = inject(SharedService);
  private readonly translate = inject(TranslateService);
  private readonly requested = toSignal(this.shared.getStoryFromPush(), { requireSync: true });
  private readonly isOpen = signal(false);
  private player?: StoryWindowService;
  private opening?: Subscription;

  protected readonly defaultIcon = 'assets/images/others/storiesDefault.webp';

  constructor() {
    effect(() => {
      const id = this.requested();
      const index = this.stories()?.findIndex((story) => story.id === id) ?? -1;
      const isOpen = this.isOpen();
      if (index >= 0) untracked(() => this.openRequested(index, isOpen));
    });
    // another number's stories are loading, and the open one does not belong to it
    effect(() => {
      if (!this.stories() && this.isOpen()) untracked(() => this.closePlayer());
    });
  }

  /** A story without a tap was asked for by a notification or a link. */
  protected onStoryOpen(index: number, tap?: MouseEvent): void {
    const stories = this.stories();
    if (!stories || this.isOpen()) return;
    this.isOpen.set(true);
    // the player changes its own copy; the marks of read stories come back from the store
    const list = structuredClone([...stories]);
    // If another page or a menu has opened while the player was loading, the story must not cover it.
    const isWanted = () => this.host.isConnected && !(tap && this.host.closest('[inert], .ion-page-hidden'));
    this.opening = defer(() => import('../../../stories/services/story-window.service'))
      .pipe(
        switchMap((file) => {
          this.player = this.injector.get(file.StoryWindowService);
          // a click without a position comes from a keyboard or a screen reader, which need more time
          const closed$ = this.player.initDrawer(list, index, { isUnhurried: tap?.detail === 0, isWanted });
          if (!tap) this.player.logEvent(StoryEvent.PUSH);
          return closed$;
        }),
        catchError(() => {
          this.errors.show(this.translate.instant('disconnected'));
          return EMPTY;
        }),
        finalize(() => this.isOpen.set(false)),
      )
      .subscribe((result) => result?.data?.allowRtm && this.triggerUpdateStories.emit());
  }

  /** Opens the story that a notification or a link asks for. An open story is closed first. */
  private openRequested(index: number, isOpen: boolean): void {
    if (isOpen) return this.closePlayer();
    this.shared.setStoryFromPush(null);
    this.onStoryOpen(index);
  }

  /** Closes the story. One that is still loading will not open. */
  private closePlayer(): void {
    this.player?.handleCloseStories(false);
    this.opening?.unsubscribe();
  }
}
