import {
  Component,
  ElementRef,
  afterEveryRender,
  booleanAttribute,
  computed,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { LikeIcon } from '../../../kit/icons/kit-icons';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { isPictureMissing } from '../../../kit/image/placeholder';
import { RkLottieComponent } from '../../../kit/lottie/rk-lottie.component';
import { KitAnimations } from '../../../kit/motion/kit-animations';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import {
  StoryClickTarget,
  StoryWindowTemplateItem,
  StoryWindowTemplateType,
} from '../../tables/story-window';

/** One step of a story: what it shows comes in one after another, with the quiz between it and the like. */
@Component({
  selector: 'rk-story-window',
  imports: [RkButtonComponent, RkIconComponent, RkLottieComponent, RkMotionDirective, TranslatePipe],
  templateUrl: './rk-story-window.component.html',
  styleUrl: './rk-story-window.component.scss',
  host: { '[class.like-below]': 'isLikeBelow()' },
})
export class RkStoryWindowComponent {
  readonly template = input<readonly StoryWindowTemplateItem[]>([]);
  readonly isLikeButtonExist = input(false, { transform: booleanAttribute });
  readonly likeButtonState = input(false);
  readonly triggerButtonClick = output();
  /** A long text is being scrolled. The step then waits for the next tap. */
  readonly triggerScroll = output();
  /** Whether the story is liked after the tap. */
  readonly triggerLikeButtonClick = output<boolean>();

  protected readonly types = StoryWindowTemplateType;
  protected readonly buttonId = StoryClickTarget.CTA_BUTTON;
  protected readonly likeId = StoryClickTarget.LIKE_BUTTON;
  /** Milliseconds from one item to the next. */
  protected readonly appearanceDelay = 150;
  protected readonly opacity = KitAnimations.opacity;
  /** Where the phone is set to less motion, everything shows at once. */
  protected readonly appearance = matchMedia('(prefers-reduced-motion: reduce)').matches
    ? { changes: {} }
    : KitAnimations.showTemplateItems;

  protected readonly isLikeBelow = computed(
    () => this.isLikeButtonExist() && !this.template().some(({ name }) => name === this.types.BUTTON),
  );
  protected readonly isLiked = linkedSignal(this.likeButtonState);
  protected readonly isLikeAnimation = signal(false);
  /** The text is longer than the screen, as with a large system font. */
  protected readonly isLong = signal(false);

  private readonly content = viewChild.required<ElementRef<HTMLElement>>('content');
  private readonly slot = viewChild.required<ElementRef<HTMLElement>>('slot');

  constructor() {
    afterEveryRender({
      read: () => {
        // read from the layout, which the motion of the items does not change
        const { offsetTop, offsetHeight } = this.slot().nativeElement;
        this.isLong.set(offsetTop + offsetHeight > this.content().nativeElement.clientHeight + 1);
      },
    });
    inject(IconRegistry).registerIcon([LikeIcon]);
  }

  protected onLike(): void {
    if (!this.isLiked()) this.isLikeAnimation.set(true);
    this.isLiked.update((isLiked) => !isLiked);
    this.triggerLikeButtonClick.emit(this.isLiked());
  }

  /** Hides a picture that cannot be loaded. */
  protected onPicture(event: Event): void {
    if (event.target instanceof HTMLElement) event.target.hidden = isPictureMissing(event);
  }
}
