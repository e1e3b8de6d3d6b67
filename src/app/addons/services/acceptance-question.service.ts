import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { fillText } from '../../core/common/placeholders';
import { Question } from '../../core/common/question-drawer.service';
import { unlessSaid } from '../../core/common/unless-said';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { ConfirmationCost, ConfirmationStep } from '../../core/tables/confirmation-step';
import { ThemeService } from '../../device/appearance/theme.service';
import { FormatPhonePipe } from '../../kit/pipes/format-phone.pipe';
import { Acceptance, AcceptanceChange, costsOf, wordingsOf } from './acceptance';
import { orderSteps, warning } from './acceptance-steps';

/** What the last question says: what is ordered, for which number, and for how much. */
@Service()
export class AcceptanceQuestionService {
  private readonly catalog = inject(CatalogService);
  private readonly formatPhone = inject(FormatPhonePipe);
  private readonly theme = inject(ThemeService);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);

  /** The question. With `change` it says what is new since it was asked the first time. */
  of(acceptance: Acceptance, number: string, change?: AcceptanceChange): ConfirmationStep[] {
    const { additions, product, price } = acceptance;
    const { question, success } = wordingsOf(acceptance, this.catalog.settings());
    const { name: title, link } = this.wording.getWording(question);
    const phone = this.formatPhone.transform(number);
    const description = fillText(link, { name: product.name, count: price, phone: `<span>${phone}</span>` });
    const theme = this.theme.isDarkTheme ? 'dark' : 'light';
    const animation = additions.isPatriotic ? 'patriotic_check' : `check_${theme}`;
    return orderSteps(
      {
        title,
        description,
        ...(change && this.news(change, product.name)),
        costs: [
          ...costsOf(acceptance, this.translate.instant('currency')),
          ...this.numberOf(number, [title, description]),
        ],
        product,
        serviceAdditions: additions,
      },
      this.wording.getWording(success),
      `assets/jsons/${animation}.json`,
    );
  }

  /** A line with the number, unless it stands in the operator's texts already. */
  numberOf(number: string, texts: readonly string[]): readonly ConfirmationCost[] {
    return unlessSaid(texts, { text: 'costs.number', amount: this.formatPhone.transform(number) });
  }

  /** Says that the product cannot be ordered any more, or that the number has it already. */
  gone(name: string | undefined): Question {
    const text = fillText(this.translate.instant('acceptance.gone.text'), { name });
    return warning('acceptance.gone.title', text);
  }

  private news(change: AcceptanceChange, name = ''): Partial<ConfirmationStep> {
    if (change === 'priced-anew') return { title: 'acceptance.priced-anew' };
    return {
      title: 'acceptance.switched-on.title',
      description: fillText(this.translate.instant('acceptance.switched-on.text'), { name }),
      primaryBtn: 'orders.again.repeat',
      isCancelAdvised: true,
    };
  }
}
