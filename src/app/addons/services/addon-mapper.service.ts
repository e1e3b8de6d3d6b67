/*
 * Converts the operator's answer about add-ons into the items that the screens show, split into
 * active ones and ones to order. `mapItems` converts each item with `toAddon`, sorts by category
 * and then filters. `toAddon` joins the category, the characteristics, the end date, the price and
 * the state. Some products have rules of their own, such as eSIM, TV and money transfer, and their
 * state comes partly from other services and stored data rather than from the answer.
 */
import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { ESimMemoryService } from '../../core/account/e-sim-memory.service';
import { characteristicToObject, split } from '../../core/common/lists';
import { readFlag, readPrice } from '../../core/common/readers';
import { CatalogService } from '../../core/settings/catalog.service';
import { ServiceGroup, ServiceState } from '../../core/tables/addon';
import { AddonCategory, AddonCharacteristics, AddonItem } from '../../core/tables/addon-item';
import { SettingKey } from '../../core/tables/setting-key';
import { StorageKey } from '../../core/tables/storage-key';
import { isESimAddon } from '../../sim/tables/sim-product-code';
import { MoneyTransferPresentationService } from '../../transfers/services/money-transfer-presentation.service';
import { MoneyTransferProductCode } from '../../transfers/tables/money-transfer';
import { AnsweredAddon, QualificationItem } from '../tables/qualification';
import { TarnelloTvServiceName } from '../tables/tarnello-tv';
import { orderByCategory, toCategory } from './addon-category';
import { AddonEndDateService } from './addon-end-date.service';
import { PriceWords, toAddonPrice } from './addon-price';
import { TarnelloTvSubscriptionsService } from './tarnello-tv-subscriptions.service';

/** The place of add-ons that have none of their own: after all others. */
const LAST_PLACE = 999;

/** The add-ons of a number, in the order of their categories. */
export interface MappedAddons {
  /**
   * Active by the mapped state, which can differ from the answered one for TV and eSIM.
   */
  readonly active: readonly AddonItem[];
  readonly qualified: readonly AddonItem[];
}

/** Makes of the answered add-ons what the screens show. */
@Service()
export class AddonMapperService {
  private readonly catalog = inject(CatalogService);
  private readonly endDates = inject(AddonEndDateService);
  private readonly moneyTransfer = inject(MoneyTransferPresentationService);
  private readonly eSim = inject(ESimMemoryService);
  private readonly translate = inject(TranslateService);
  private readonly tv = inject(TarnelloTvSubscriptionsService);

  /**
   * The active add-ons, and those to order: without the active ones, and with only the first form of each.
   */
  mapItems(items: readonly QualificationItem[]): MappedAddons {
    // Sorting comes before the filters, which keep the order. It also decides which form of a
    // template is the first and so remains.
    const addons = orderByCategory(items.map((item) => this.toAddon(item)));
    const active = addons.filter((addon) => addon.qualificationItemResult === ServiceState.ACTIVE);
    // Compared by name, as an active add-on can be offered again under another id.
    const activeNames = new Set(active.map(({ name }) => name));
    const templates = new Set<string>();
    // The template is noted before the names are compared. Take two offers A and B of one
    // template, where an active add-on is also named A: A notes the template and is dropped for
    // its name, then B is dropped for the template. So no other form of an active add-on is
    // offered.
    const qualified = addons.filter(({ qualificationItemResult, templateId, name }) => {
      if (qualificationItemResult !== ServiceState.QUALIFIED || templates.has(templateId)) return false;
      templates.add(templateId);
      return !activeNames.has(name);
    });
    return { active, qualified };
  }

  private toAddon(item: QualificationItem): AddonItem {
    const { product } = item;
    const { id, ultra } = product;
    const category = toAddonCategory(item);
    // Worked out first because it is used three times: for the permission to activate, for
    // `continue` and for the label.
    const isContinued = this.isContinued(id);
    const productCharacteristics = this.toCharacteristics(product, category, isContinued);
    const channel = characteristicToObject(product.channel?.[0]?.characteristics);
    // One text holds both images, the light one first. The parent of the product is preferred to
    // that of the item, and a missing image becomes an empty text.
    const [imageLight = '', imageDark = ''] = split(product.parent?.imageUrl ?? item.parent?.imageUrl);
    // The mapped state is just active or qualified. The price therefore looks at the raw answer
    // for `CONTENT`, which is lost here.
    const qualificationItemResult = this.resultOf(item);
    const settings = this.catalog.settings();
    return {
      '@type': item['@type'],
      template: channel['templateHtml'] ?? '',
      templateId: channel['templateId'] ?? '',
      imageLight,
      imageDark,
      href: product.href,
      hrefText: product.hrefText,
      id,
      name: product.name,
      exclusions: product.exclusions,
      inclusions: product.inclusions,
      description: product.description,
      category,
      process: product.process,
      warning: product.warning,
      productCharacteristics,
      isLabelKyivTime: category?.type === ServiceGroup.ROAMING,
      ...this.endDates.read(productCharacteristics),
      endDateWithoutFormatting: productCharacteristics.dateTo,
      isUsersChoice: split(String(settings[SettingKey.SERVICES_CUSTOMER_CHOOSE] ?? '')).includes(id),
      price: toAddonPrice(
        product.productPrice,
        {
          isActive: qualificationItemResult === ServiceState.ACTIVE,
          isContent: item.qualificationItemResult === ServiceState.CONTENT,
          isHidden: String(settings[SettingKey.HIDE_SERVICES_PRICE] ?? '').includes(id),
        },
        this.priceWords,
      ),
      productPrice: product.productPrice,
      ultra: ultra?.description ? ultra : undefined,
      ultraPriority: ultra?.priority,
      continue: isContinued,
      label: isContinued && isESimAddon(id) && 'buttons.e-sim-continue-label',
      qualificationItemResult,
    };
  }

  /**
   * Translated anew on each read, so a changed language takes effect with the next mapping.
   */
  private get priceWords(): PriceWords {
    const say = (key: string): string => this.translate.instant(key);
    return {
      free: say('addons.free'),
      currency: say('currency'),
      periods: {
        DAY: say('addons.periods.day'),
        MONTH: say('addons.periods.month'),
        ONCE: say('addons.periods.once'),
      },
    };
  }

  private toCharacteristics(
    { id, productCharacteristics }: AnsweredAddon,
    category: AddonCategory | undefined,
    isContinued: boolean,
  ): AddonCharacteristics {
    const values = characteristicToObject(productCharacteristics);
    // Content and continued add-ons may be activated whatever the operator's flag says, but just
    // if they have a category. Without one, the flag decides.
    const isOpenToAll = !!category && (isContentCategory(category) || isContinued);
    const isAllowed = isOpenToAll || readFlag(values['isAllowedToActivate']);
    // The raw values are spread first, so that the converted fields below replace their text
    // forms; the other way round, flags would stay texts. An add-on without a priority gets 999 if
    // it has a category, and none otherwise. For money transfer, its own service has the last word
    // on the permission and gets the result so far as input.
    return {
      ...values,
      priority: readPrice(values['priority']) ?? (category && LAST_PLACE),
      isAllowedToActivate:
        id === MoneyTransferProductCode.PRPMNTRNSFR
          ? this.moneyTransfer.getAvailability(isAllowed)
          : isAllowed,
      isAllowedToDeactivate: readFlag(values['isAllowedToDeactivate']),
      isRecommended: readFlag(values['isRecommended']),
      includeAMA: readFlag(values['includeAMA']),
    };
  }

  /**
   * Whether the number has the add-on. An eSIM can always be ordered again, and TV is active with any tariff.
   */
  private resultOf({
    product: { id },
    qualificationItemResult,
  }: QualificationItem): AddonItem['qualificationItemResult'] {
    // Has to come first: an eSIM answered as active would otherwise move to the active list and
    // could not be ordered.
    if (isESimAddon(id)) return ServiceState.QUALIFIED;
    const isTvActive = id === TarnelloTvServiceName.TARNELLO_TV && this.tv.isTarnelloTvActive;
    const isActive = isTvActive || qualificationItemResult === ServiceState.ACTIVE;
    // Every other answer, `CONTENT` included, becomes qualified.
    return isActive ? ServiceState.ACTIVE : ServiceState.QUALIFIED;
  }

  /**
   * TV is continued in any case, an eSIM just while the id of a reservation is stored.
   */
  private isContinued(id: string): boolean {
    if (id === TarnelloTvServiceName.TARNELLO_TV) return true;
    return isESimAddon(id) && !!this.eSim.get(StorageKey.E_SIM_RESERVE_ID);
  }
}

/**
 * The type is compared in upper case, so its spelling in the answer does not matter. No category
 * gives false.
 */
export function isContentCategory(category: AddonCategory | undefined): boolean {
  return category?.type.toUpperCase() === ServiceGroup.ENTERTAINMENTS;
}

/**
 * The product's own parent is preferred field by field. If it has a name but no priority, the
 * priority comes from the item's parent. Undefined is returned just when both are missing.
 */
function toAddonCategory({ product, parent }: QualificationItem): AddonCategory | undefined {
  const [own, general] = [product.parent, parent];
  if (!own && !general) return undefined;
  return toCategory(own?.name ?? general?.name, own?.id ?? general?.id, own?.priority ?? general?.priority);
}
