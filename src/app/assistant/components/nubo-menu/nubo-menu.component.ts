/*
 * Lists the assistant's questions as cards and follows the one that is tapped. The answer of the
 * FAQ service passes through the menu service, which filters and sorts it, into `menu`; from that
 * the template chooses between cards, placeholders and an error with a way to the chat. A tap
 * reaches `onSelect`, which gives ordinary links back to the menu service and leaves the chat to
 * the parent through `openChat`.
 */
import { Component, computed, inject, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { rxResource } from '../../../core/common/rx-resource';
import { MwProfile } from '../../../core/tables/mw-profile';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { NuboMenuEvent } from '../../../device/analytics/tables/stories-event';
import { onNetworkReturn } from '../../../device/on-network-return';
import { RkLinkCardComponent } from '../../../kit/link-card/rk-link-card.component';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { FaqService } from '../../services/faq.service';
import { NuboMenuService } from '../../services/nubo-menu.service';
import { FaqQuestion, GENERAL_CHAT_QUESTION, NuboMenuLinkType, menuLinkType } from '../../tables/faq';

/** The questions that the assistant can answer. */
@Component({
  selector: 'app-nubo-menu',
  imports: [ContentTechErrorComponent, RkLinkCardComponent, TranslatePipe],
  template: `
    @if (menu(); as questions) {
      @for (question of questions; track question.id) {
        <rk-link-card
          titleSize="rk-default"
          [title]="question.question | translate"
          [src]="question.icon"
          (click)="onSelect(question)"
        />
      }
    } @else if (faq.isLoading()) {
      @for (card of waiting; track card) {
        <rk-link-card title="" />
      }
    } @else {
      <app-content-tech-error [requestName]="profile" (techErrorChange)="faq.reload()" />
      @for (question of lastResort; track question.id) {
        <rk-link-card
          titleSize="rk-default"
          [title]="question.question | translate"
          (click)="onSelect(question)"
        />
      }
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-12);
    }
  `,
})
export class NuboMenuComponent {
  readonly openChat = output();

  private readonly analytics = inject(AnalyticsService);
  private readonly faqService = inject(FaqService);
  private readonly nuboMenu = inject(NuboMenuService);

  protected readonly profile = MwProfile.FAQ;
  /**
   * Placeholder cards while the answer is on its way. The template tracks them by value, so the
   * numbers must differ.
   */
  protected readonly waiting = [1, 2, 3, 4, 5, 6, 7];
  protected readonly faq = rxResource({ stream: () => this.faqService.getFaq() });
  /** The questions, or null if there are none: then the assistant shows an error. */
  protected readonly menu = computed(() => {
    // A missing answer and one whose questions are all filtered out both end as an empty list, and
    // so as null. While loading this is null too, which is why the template checks `isLoading()`
    // before it shows the error.
    const questions = this.nuboMenu.offer(this.faq.value()?.questions ?? []);
    return questions.length ? questions : null;
  });

  /** The way to the support chat, which shows even if the questions cannot be loaded. */
  protected readonly lastResort = this.nuboMenu.offer([
    { id: GENERAL_CHAT_QUESTION, question: 'chat.title', link: NuboMenuLinkType.CHAT },
  ]);

  constructor() {
    // A list that is already shown is not fetched again when the network returns.
    onNetworkReturn(() => this.menu() || this.faq.reload());
  }

  protected onSelect({ id, question, link }: FaqQuestion): void {
    this.analytics.logEvent(NuboMenuEvent.CARD, { title: question });
    // A chat link passes this point and so logs two events for one tap: the card, then the kind of
    // chat.
    if (menuLinkType(link) !== NuboMenuLinkType.CHAT) return this.nuboMenu.open(link);
    const isGeneral = id === GENERAL_CHAT_QUESTION;
    this.analytics.logEvent(isGeneral ? NuboMenuEvent.CHAT : NuboMenuEvent.CHAT_WITH_TOPIC);
    this.openChat.emit();
  }
}
