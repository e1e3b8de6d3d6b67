import { Component, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ModuleInjectorService } from '../../../core/common/module-injector.service';
import { AssistantSheetComponent } from '../../../shell/assistant-sheet/assistant-sheet.component';
import { RateAppVoiceService } from '../../services/rate-app-voice.service';
import { RateAppService } from '../../services/rate-app.service';
import { RateAppAnswer } from '../../tables/rate-app';
import { RateAppDislikeComponent } from '../rate-app-dislike/rate-app-dislike.component';
import { RateAppLikeComponent } from '../rate-app-like/rate-app-like.component';

/** Asks an owner who likes the app for a review in the store, and others what should be better. */
@Component({
  selector: 'app-nubo-drawer',
  imports: [AssistantSheetComponent, RateAppDislikeComponent, RateAppLikeComponent, TranslatePipe],
  template: `
    <app-assistant-sheet [label]="'rate-app.label' | translate" (closeTrigger)="onClose()">
      @if (currentType() === answers.LIKE) {
        <app-rate-app-like (closeTrigger)="onClose()" />
      } @else {
        <app-rate-app-dislike [(isAnswered)]="isAnswered" (closeTrigger)="onClose()" />
      }
    </app-assistant-sheet>
  `,
  styles: `
    :host {
      display: block;
      height: 100%;
    }
  `,
})
export class NuboDrawerComponent {
  readonly currentType = input.required<RateAppAnswer.LIKE | RateAppAnswer.DISLIKE>();

  private readonly modules = inject(ModuleInjectorService);
  private readonly rateApp = inject(RateAppService);
  private readonly voice = inject(RateAppVoiceService);

  protected readonly answers = RateAppAnswer;
  /** The reason was sent to the operator, or is being sent. */
  protected readonly isAnswered = signal(false);

  protected onClose(): void {
    this.voice.resetOpeningAmount();
    if (this.currentType() === RateAppAnswer.DISLIKE && !this.isAnswered()) {
      // the dislike counts without a reason, too; nobody waits for the answer
      this.rateApp.dislike('').subscribe({ error: () => undefined });
    }
    this.modules.handleAllModuleRefsDestruction();
  }
}
