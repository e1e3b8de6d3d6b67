/*
 * Shows the assistant's sheet and replaces it with the support chat, which is injected into a
 * container of this same component. The chat opens from the menu or from a redirect link, and both
 * ways end in one guarded method. Whether the sheet is visible follows from the injector's list of
 * created containers, so it comes back by itself once the chat is destroyed.
 */
import { Component, ViewContainerRef, afterNextRender, inject, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, finalize, map } from 'rxjs';
import { SharedService } from '../../../core/bus/shared.service';
import { ModuleInjectorService } from '../../../core/common/module-injector.service';
import { ErrorToasterService } from '../../../core/middleware/error-toaster.service';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { DeepLinkPath } from '../../../device/links/tables/deep-link-path';
import { RkSpinnerComponent } from '../../../kit/spinner/rk-spinner.component';
import { AssistantSheetComponent } from '../../../shell/assistant-sheet/assistant-sheet.component';
import { NuboMenuComponent } from '../nubo-menu/nubo-menu.component';

/** The assistant: he greets, answers questions, and leads to the support chat, which opens in his place. */
@Component({
  selector: 'app-nubo-dashboard',
  imports: [AssistantSheetComponent, NuboMenuComponent, RkSpinnerComponent, TranslatePipe],
  template: `
    @if (!isChildModuleInjected()) {
      <app-assistant-sheet [label]="'nubo.greeting' | translate" (closeTrigger)="onCloseChat()">
        <div class="content">
          <h1>{{ 'nubo.greeting' | translate }}</h1>
          <p>{{ 'nubo.question' | translate }}</p>
          <h2>{{ 'nubo.support.title' | translate }}</h2>
          <app-nubo-menu (openChat)="onOpenChat()" />
        </div>
        @if (isChatComing()) {
          <rk-spinner />
        }
      </app-assistant-sheet>
    }
    <ng-container #chat />
  `,
  styleUrl: './nubo-dashboard.component.scss',
})
export class NuboDashboardComponent {
  private readonly errors = inject(ErrorToasterService);
  private readonly modules = inject(ModuleInjectorService);
  private readonly shared = inject(SharedService);
  private readonly wording = inject(WordingService);

  /**
   * The container stands outside the template's condition, so it survives when the sheet is
   * removed; inside it, the chat would vanish with the sheet.
   */
  private readonly chat = viewChild.required('chat', { read: ViewContainerRef });

  protected readonly isChatComing = signal(false);
  /**
   * The dashboard is itself injected and counts as one container. A second one means that the chat
   * is open: 1 shows the sheet, 2 hides it.
   */
  protected readonly isChildModuleInjected = toSignal(
    this.modules.createdRefs$.pipe(map((containers) => containers.length > 1)),
    { requireSync: true },
  );

  constructor() {
    // Built here because takeUntilDestroyed needs the injection context, which the render callback
    // below lacks.
    const chatLinks$ = this.shared.getRedirectUrlData().pipe(
      filter((data) => data?.name === DeepLinkPath.CHAT),
      takeUntilDestroyed(),
    );
    // Waits for the first render, as reading the required chat container before the view exists
    // would throw.
    afterNextRender(() =>
      chatLinks$.subscribe(() => {
        // Cleared before opening, so the link is not acted on again; the null this emits is
        // dropped by the filter.
        this.shared.setRedirectUrlData(null);
        this.onOpenChat();
      }),
    );
  }

  protected onOpenChat(): void {
    // a double tap on a card must not open the chat twice
    if (this.isChatComing() || this.isChildModuleInjected()) return;
    // Set before loading starts and reset by finalize on success and failure alike, so a failed
    // attempt can be repeated.
    this.isChatComing.set(true);
    this.modules
      .handleChatModuleInjection(this.chat())
      .pipe(finalize(() => this.isChatComing.set(false)))
      .subscribe({
        error: () => this.errors.show(this.wording.getWording(LinkKey.MW_SERVER_ERROR).link),
      });
  }

  protected onCloseChat(): void {
    this.modules.handleAllModuleRefsDestruction();
  }
}
