import { Service, inject } from '@angular/core';
import { Observable } from 'rxjs';
import { QuestionDrawerService } from '../common/question-drawer.service';
import { CatalogConstants } from '../settings/catalog-constants';
import { SettingValue } from '../tables/setting-key';

/** Nobody can pay while the operator works on the payments. */
@Service()
export class TopUpWorksService {
  private readonly constants = inject(CatalogConstants);
  private readonly questions = inject(QuestionDrawerService);

  get isOn(): boolean {
    return this.constants.topUpTechScreen() === SettingValue.TRUE;
  }

  /** Tells about the works. Emits when the subscriber has closed the message. */
  explain(): Observable<unknown> {
    const { name, link } = this.constants.topUpTechScreenModal() ?? {};
    const step = { icon: 'tech_work_hi_light', title: name, description: link, secondaryBtn: 'buttons.ok' };
    return this.questions.ask({ confirmationProperties: [step] }, { isDismissible: true });
  }
}
