import { Service, inject } from '@angular/core';
import { CanActivateFn } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { ToasterType } from '../../kit/toaster/toaster-options';
import { ToasterService } from '../../kit/toaster/toaster.service';

/** Says that the app cannot do this yet, so that no tap goes unanswered. */
@Service()
export class ComingSoonService {
  private readonly toaster = inject(ToasterService);
  private readonly translate = inject(TranslateService);

  tell(): void {
    const content: string = this.translate.instant('coming-soon');
    this.toaster.init({ type: ToasterType.INFO, content, isAnimated: true });
  }
}

/** Stands in the routes for a page that is still to come. */
export const comingSoonGuard: CanActivateFn = () => {
  inject(ComingSoonService).tell();
  return false;
};
