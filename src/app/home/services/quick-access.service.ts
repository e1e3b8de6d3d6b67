/*
 * Reads the operator's list of shortcuts from the wording, sorts it by priority and keeps the
 * entries that the current number can use. The sorted list is walked once, and an entry is judged
 * by its type, the add-ons, the session, the settings and the storage. Some types also depend on
 * whether an earlier entry was kept, so the order affects what is offered and not just how it is
 * shown.
 */
import { Service, inject } from '@angular/core';
import { sortByOrder } from '../../core/common/readers';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { readJson } from '../../core/storage/read-json';
import { StorageService } from '../../core/storage/storage.service';
import { AddonItem } from '../../core/tables/addon-item';
import { LinkKey } from '../../core/tables/link-key';
import { QuickAccessItem } from '../../core/tables/menus';
import { SettingKey } from '../../core/tables/setting-key';
import { StorageKey } from '../../core/tables/storage-key';
import { NumberPurchaseService } from '../../sales/services/begin/number-purchase.service';
import { ESimService } from '../../sim/services/e-sim.service';
import { QuickAccessType } from '../tables/quick-access-type';

const REGISTERED = 'REGISTERED';

/** The shortcuts that the operator offers, as far as the number at hand can use them. */
@Service()
export class QuickAccessService {
  private readonly catalog = inject(CatalogService);
  private readonly eSim = inject(ESimService);
  private readonly purchase = inject(NumberPurchaseService);
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);
  private readonly wording = inject(WordingService);

  /** `products` are the add-ons of the number; without them no shortcut to one is offered. */
  getQuickAccessServices(products: readonly AddonItem[] = []): QuickAccessItem[] {
    const selected: QuickAccessItem[] = [];
    for (const item of this.readItems()) {
      // The third argument is true until something has been kept. With services at priority 1 and
      // a transfer at 2, both with their add-ons, the services are kept and the transfer is then
      // refused. Hidden entries do not use up the first place.
      if (item.isVisible === true && this.isOffered(item, products, !selected.length)) selected.push(item);
    }
    return selected;
  }

  private readItems(): QuickAccessItem[] {
    const items = readJson<unknown>(this.wording.getWording(LinkKey.QUICK_ACCESS_SERVICE).link);
    // typeof null is 'object' too, so null needs its own check before the entries are spread.
    const isItem = (item: unknown): item is QuickAccessItem => typeof item === 'object' && item !== null;
    // entries that open by their type have no link
    const known = Array.isArray(items)
      ? items.filter(isItem).map((item) => ({ ...item, url: item.url ?? '' }))
      : [];
    return sortByOrder(known, ({ priority }) => priority);
  }

  /** Some shortcuts are offered only when nothing more important is. */
  private isOffered(item: QuickAccessItem, products: readonly AddonItem[], isFirst: boolean): boolean {
    // The flag matters just for the eSIM, the registration and the new number; the other cases do
    // not look at it.
    const isAllowed = !item.onlyParentAvailable || this.session.isParentSession;
    switch (item.type) {
      case QuickAccessType.E_SIM:
        return isAllowed && this.isESimOffered();
      case QuickAccessType.TYPE_QUICK_ACCESS_SERVICES:
        return isFirst && !!findAddon(item, products);
      case QuickAccessType.MONEY_TRANSFER:
        return isFirst && !!findAddon(item, products)?.productCharacteristics.isAllowedToActivate;
      case QuickAccessType.TYPE_DIIA:
        return isFirst && isAllowed && this.isRegistrationOffered();
      case QuickAccessType.NEW_SALE:
        return isAllowed && this.isNumberOffered();
      default:
        return true;
    }
  }

  private isESimOffered(): boolean {
    const categories = String(this.catalog.settings()[SettingKey.SIM_CHANGE_MARKETING_CATEGORIES] ?? '');
    const category = this.session.getSessionMarketingCategoryKey();
    // The category is checked for being empty first, because includes('') is true for every text.
    // A missing setting has become '' above and matches no category.
    return (
      !!category &&
      categories.includes(category) &&
      this.eSim.isESimAvailable &&
      this.catalog.isFeatureAvailable(SettingKey.E_SIM_SHOW_IN_APP) &&
      !this.storage.get(StorageKey.LOGIN_WITH_PUK)
    );
  }

  private isRegistrationOffered(): boolean {
    // A number with nothing stored counts as not registered and can be offered the registration.
    return (
      !this.session.isPOP &&
      this.catalog.isFeatureAvailable(SettingKey.SERVICE_DIIA_TURN_ON) &&
      this.storage.get(StorageKey.IS_NUMBER_REGISTERED) !== REGISTERED
    );
  }

  private isNumberOffered(): boolean {
    return (
      !this.purchase.isUnderWay && this.catalog.isFeatureAvailable(SettingKey.NEW_SALE_ADD_TO_PA_AVAILABILITY)
    );
  }
}

/** The link names the add-on in one of its last two parts. */
function findAddon({ url }: QuickAccessItem, products: readonly AddonItem[]): AddonItem | undefined {
  // '/addons/details/moneyTransfer' gives 'details' and 'moneyTransfer', and the first product
  // with either id is taken. An entry without a link gives just '', so it finds no add-on with a
  // real id.
  const ids = url.split('/').slice(-2);
  return products.find(({ id }) => ids.includes(id));
}
