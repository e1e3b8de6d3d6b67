/*
 * Collects one reason for disliking the app and sends it through the rating service. The reasons
 * come from a single wording; the chosen bubble and the typed text meet in `description`, which
 * `onDislike` sends. `isAnswered` is shared with the parent in both directions: it turns true
 * before the request and back to false if that fails, while `isSuccess` waits for the answer.
 */
import { Component, computed, inject, model, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ErrorToasterService } from '../../../core/middleware/error-toaster.service';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { BubbleItem, RkBubbleComponent } from '../../../kit/bubble/rk-bubble.component';
import { RkTextAreaComponent } from '../../../kit/text-area/rk-text-area.component';
import { ActionCardComponent } from '../../../shell/action-card/action-card.component';
import { FloatButtonComponent } from '../../../shell/float-button/float-button.component';
import { RateAppService } from '../../services/rate-app.service';

/** Asks what is wrong with the app: one of a few reasons, or the subscriber's own words. */
@Component({
  selector: 'app-rate-app-dislike',
  imports: [ActionCardComponent, FloatButtonComponent, RkBubbleComponent, RkTextAreaComponent, TranslatePipe],
  templateUrl: './rate-app-dislike.component.html',
  styleUrl: './rate-app-dislike.component.scss',
})
export class RateAppDislikeComponent {
  /** The reason was sent to the operator, or is being sent. */
  readonly isAnswered = model(false);
  readonly closeTrigger = output();

  private readonly errors = inject(ErrorToasterService);
  private readonly rateApp = inject(RateAppService);
  private readonly wording = inject(WordingService);

  protected readonly heading = this.wording.getWording(LinkKey.RATE_APP_DISLIKE).link;
  protected readonly success = this.wording.getWording(LinkKey.RATE_APP_DISLIKE_SUCCESS);
  /**
   * The wording is one text split at semicolons: "Slow;;Other;" gives two bubbles, "Slow" and
   * "Other". Dropping blank parts matters for the last place, since that bubble opens the text
   * field.
   */
  protected readonly reasons = this.wording
    .getWording(LinkKey.RATE_APP_DISLIKE_REASONS)
    .link.split(';')
    .filter((name) => name.trim())
    .map((name): BubbleItem => ({ name }));

  /**
   * Must hold one of the objects from `reasons`: `hasOwnWords` compares by identity, so a copy
   * with the same name would not open the text field.
   */
  protected readonly reason = signal<BubbleItem | null>(null);
  protected readonly message = signal('');
  protected readonly isSuccess = signal(false);
  /** The last reason is "other", and opens a field for the subscriber's own words. */
  protected readonly hasOwnWords = computed(() => this.reason() === this.reasons.at(-1));
  protected readonly description = computed(() =>
    this.hasOwnWords() ? this.message().trim() : (this.reason()?.name ?? ''),
  );

  protected onDislike(): void {
    if (this.isAnswered()) return;
    // Set before the request starts, so that a second tap stops at the check above.
    this.isAnswered.set(true);
    this.rateApp.dislike(this.description()).subscribe({
      next: () => this.isSuccess.set(true),
      error: (failure: unknown) => {
        // Opens the question again, so that the subscriber can retry.
        this.isAnswered.set(false);
        this.errors.explain(failure, this.wording.getWording(LinkKey.MW_SERVER_ERROR).link);
      },
    });
  }
}
