import { Service, inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { finalize } from 'rxjs';
import { Routes } from '../tables/routes';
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

/** Stands in the routes for a page that is being built: the subscriber stays where he is, and is told. */
export const notYetGuard: CanActivateFn = () => {
  const router = inject(Router);
  // an app that starts with such an address needs a page to start with
  if (!router.navigated) return router.parseUrl(Routes.main.pages.home.url);
  inject(NotYetService).show();
  return false;
};
