import { Service, inject } from '@angular/core';
import { Observable, of } from 'rxjs';
import { readFailure } from '../../core/common/failure-reader';
import { QuestionDrawerService } from '../../core/common/question-drawer.service';
import { isExplained } from '../../core/middleware/explained-failures';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { warning } from './acceptance-steps';

/** Says why a plan or an add-on was not changed. */
@Service()
export class ActivationErrorHandler {
  private readonly questions = inject(QuestionDrawerService);
  private readonly wording = inject(WordingService);

  /** Opens a warning at once, unless the reason was told already. Answers false, as an order does that has failed. */
  handleActivationError(failure: unknown): Observable<false> {
    if (!isExplained(failure)) {
      const { errorKey } = readFailure(failure);
      const key = this.wording.findText(errorKey) ? errorKey : LinkKey.MW_SERVER_ERROR;
      const { name, link } = this.wording.getWording(key);
      this.questions.ask(warning(name, link)).subscribe();
    }
    return of(false);
  }
}
