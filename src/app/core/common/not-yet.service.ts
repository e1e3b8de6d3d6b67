import { Service, inject } from '@angular/core';
import { finalize } from 'rxjs';
import { QuestionDrawerService } from './question-drawer.service';

/** Tells who taps an entry whose feature is being built that it is not available yet. */
@Service()
export class NotYetService {
  private readonly questions = inject(QuestionDrawerService);
  private isShown = false;

  show(): void {
    // one tap may ask for several pages
    if (this.isShown) return;
    this.isShown = true;
    const step = {
      icon: 'tech_work_hi_light',
      title: 'not-yet.title',
      description: 'not-yet.description',
      secondaryBtn: 'buttons.ok',
    };
    this.questions
      .ask({ confirmationProperties: [step] }, { isDismissible: true })
      .pipe(finalize(() => (this.isShown = false)))
      .subscribe();
  }
}
