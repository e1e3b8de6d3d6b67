import { ProductsTabData } from '../../core/bus/messages';
import { Routes } from '../../core/tables/routes';
import { DeepLinkPath } from '../links/tables/deep-link-path';
import { Step, Target } from '../links/target';
import { PushActionCode } from './tables/push-action-code';

/** What a push says about its target; every field may be missing. */
export interface PushData {
  /** The thing to open: an add-on, a plan, a bonus, a story, a message. */
  readonly id: string;
  readonly offerId: string;
  /** The linked number that the push is about. */
  readonly childNumber: string;
  /** The number that is looked at now. */
  readonly activeNumber: string;
}

type TargetOf = (push: PushData) => Target;

/** How long the home screen needs before it can do what a push asks for. */
const HOME_DELAY = 3000;
const SHORT_DELAY = 2000;

const { main } = Routes;
const { addons, bonuses, offers, plans, products } = main.pages;

const page =
  (url: string): TargetOf =>
  () => ({ url });

/** Opens this page and hands it what the push names, but no offer: these pages would not find it. */
const pageOfId =
  (url: string, name: DeepLinkPath): TargetOf =>
  ({ id, offerId }) => ({ url, redirect: id === offerId ? undefined : { name, value: id } });

const productsTab =
  (tab: string, rest: Omit<ProductsTabData, 'tab'> = {}): TargetOf =>
  () => ({ url: products.url, tab: { tab, ...rest } });

const later =
  (delay: number, step: Step): TargetOf =>
  () => ({ steps: [step], delay });

/** Only the home page can do this, so it is opened first. */
const atHome =
  (type: PushActionCode): TargetOf =>
  ({ childNumber }) => {
    const number = type === PushActionCode.TO_CHILD ? childNumber : undefined;
    return {
      url: main.pages.home.url,
      steps: [{ do: 'home-action', action: { type, number } }],
      delay: HOME_DELAY,
    };
  };

const toOffers: TargetOf = ({ offerId, childNumber: number }) => {
  const steps: Step[] = [];
  if (number) steps.push({ do: 'home-action', action: { type: PushActionCode.TO_CHILD, number } });
  if (offerId) steps.push({ do: 'offer', id: offerId });
  return { url: offers.url, steps };
};

/** Where each push leads. A code that is not here leads nowhere, and its notifications are taken from the tray. */
const targets: Readonly<Partial<Record<string, TargetOf>>> = {
  [PushActionCode.MULTI_ACCOUNT]: atHome(PushActionCode.MULTI_ACCOUNT),
  [PushActionCode.ADD_ACCOUNT]: atHome(PushActionCode.ADD_ACCOUNT),
  [PushActionCode.NUBO]: atHome(PushActionCode.NUBO),
  [PushActionCode.CHAT]: atHome(PushActionCode.CHAT),
  [PushActionCode.TO_CHILD]: atHome(PushActionCode.TO_CHILD),
  [PushActionCode.AUTO_PAYMENT]: later(SHORT_DELAY, { do: 'feature', name: 'auto-payment', value: '' }),
  [PushActionCode.ALLOWANCES]: productsTab('products.tabs.allowances'),
  [PushActionCode.ALLOWANCES_UKR]: productsTab('products.tabs.allowances', { zone: 'home' }),
  [PushActionCode.ALLOWANCES_ABR]: productsTab('products.tabs.allowances', { zone: 'abroad' }),
  [PushActionCode.ALLOWANCES_ROAM]: productsTab('products.tabs.allowances', {
    zone: 'roaming',
    categoryType: 'ROAMING',
  }),
  [PushActionCode.EXPENSES]: productsTab('products.tabs.expenses'),
  [PushActionCode.SERVICE]: productsTab('products.tabs.add-ons'),
  [PushActionCode.TARIFF]: productsTab('products.tabs.plan'),
  [PushActionCode.AVAILABLE_SERVICES]: ({ id }) => ({
    url: addons.url,
    redirect: id ? { name: DeepLinkPath.AVAILABLE_SERVICE_DETAILS, value: id } : undefined,
    tab: { tab: 'products.tabs.add-ons' },
  }),
  [PushActionCode.TARIFFS_LIST]: pageOfId(plans.url, DeepLinkPath.TARIFF_DETAILS),
  [PushActionCode.AVAILABLE_TARIFFS]: () => ({ steps: [{ do: 'plan-changed' }] }),
  [PushActionCode.BONUSES]: pageOfId(bonuses.url, DeepLinkPath.BONUS_DETAILS),
  [PushActionCode.BONUSES_PARTNER]: page(bonuses.pages.partner.url),
  [PushActionCode.BONUSES_PROMO_CODES]: page(bonuses.pages.promocode.url),
  [PushActionCode.OFFERS]: toOffers,
  [PushActionCode.INBOX]: ({ id }) => ({ url: offers.url, steps: id ? [{ do: 'offer', id }] : [] }),
  [PushActionCode.PERSONAL_ACCOUNT]: page(main.pages.personalAccount.url),
  [PushActionCode.PROFILE]: ({ activeNumber: phone }) => ({
    url: main.pages.profile.url,
    queryParams: { phone },
  }),
  [PushActionCode.SETTINGS]: page(main.pages.settings.url),
  [PushActionCode.ROAMING]: () => ({ url: addons.url, queryParams: { data: 'ROAMING' } }),
  [PushActionCode.END_SESSION]: page(main.pages.endSessions.url),
  [PushActionCode.TOP_UP]: later(SHORT_DELAY, { do: 'top-up' }),
  [PushActionCode.UPDATE_APP]: later(SHORT_DELAY, { do: 'store' }),
  [PushActionCode.UPDATE_APP_NY]: later(SHORT_DELAY, { do: 'store' }),
  [PushActionCode.NEW_STORIES]: ({ id }) => ({ steps: [{ do: 'story', id }] }),
  [PushActionCode.TEMPLATE_NY]: () => ({}),
};

export function pushTarget(code: string, push: PushData): Target | undefined {
  return Object.hasOwn(targets, code) ? targets[code]?.(push) : undefined;
}
