import { Service, inject } from '@angular/core';
import { Observable, map, take } from 'rxjs';
import { ThemeService } from '../../device/appearance/theme.service';
import { Environment } from '../common/environment';
import { FreshnessService } from '../common/freshness.service';
import { writeAmount } from '../common/numbers';
import { TransporterService } from '../middleware/transporter.service';
import { HttpMethod } from '../tables/http';
import { MwProfile } from '../tables/mw-profile';
import { CostPlaceholder } from '../tables/plan';
import { DeliveredTemplateItem, ProductTemplate, TemplateCosts, TemplateItem } from './product-template';

const UNLIMITED = 'unlimited';
const UNLIMITED_ICON = 'unlimited_light';

/** What the operator writes about a product: rows of icon, title and value, with the prices of that product. */
@Service()
export class TemplateService {
  private readonly transporter = inject(TransporterService);
  private readonly theme = inject(ThemeService);
  private readonly freshness = inject(FreshnessService);

  getProductTemplate(templateId: string, costs: TemplateCosts = {}): Observable<ProductTemplate | null> {
    const profile = MwProfile.TEMPLATES;
    const request = {
      url: `${Environment.rkUrl}/entity/api/functions/${profile}`,
      params: { id: templateId },
      headers: { profile },
      isForceMode: true,
    };
    const cache = { key: `${profile}.${templateId}`, expired: this.freshness.minutes() };
    return this.transporter.of<ProductTemplate<DeliveredTemplateItem>>(HttpMethod.GET, request, cache).pipe(
      take(1),
      map((template) => template && this.toProductTemplate(template, costs)),
    );
  }

  private toProductTemplate(
    template: ProductTemplate<DeliveredTemplateItem>,
    costs: TemplateCosts,
  ): ProductTemplate {
    const templates = template.data?.templates?.map(({ data, ...fields }) => ({
      ...fields,
      data: data?.map((item) => this.toTemplateItem(item, costs)),
    }));
    return { ...template, data: template.data && { ...template.data, templates } };
  }

  private toTemplateItem({ price, ...item }: DeliveredTemplateItem, costs: TemplateCosts): TemplateItem {
    const { isDarkTheme } = this.theme;
    return {
      ...item,
      icon: isDarkTheme ? item.iconDark : item.iconLight,
      isDarkTheme,
      costValue: costValue(item.value?.amount, costs),
      costUnit: item.value?.unit,
      valueIcon: item.value?.amount === UNLIMITED ? UNLIMITED_ICON : undefined,
      priceData: price,
    };
  }
}

function write(price: string | undefined): string | undefined {
  return price && writeAmount(Number(price));
}

/** The price for a placeholder. Without one the placeholder stays, and its row is left out of the list. */
function costValue(amount: string | undefined, costs: TemplateCosts): string | undefined {
  const { oneTimePrice, recurrentPrice, isActiveService } = costs;
  switch (amount) {
    case CostPlaceholder.COST:
      return write(oneTimePrice) || amount;
    case CostPlaceholder.ONE_TIME_COST:
      return isActiveService ? amount : write(oneTimePrice) || undefined;
    case CostPlaceholder.RECURRENT_COST:
      return Number(recurrentPrice) > 0 ? write(recurrentPrice) : amount;
    default:
      return amount || undefined;
  }
}
