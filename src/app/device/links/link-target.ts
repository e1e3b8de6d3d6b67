import { getAddonDetailsUrl } from '../../core/common/addon-details-url';
import { Routes } from '../../core/tables/routes';
import { PushActionCode } from '../notifications/tables/push-action-code';
import { DeepLinkPath } from './tables/deep-link-path';
import { Target } from './target';

/** Who follows the link. */
export interface LinkReader {
  readonly isSignedIn: boolean;
  readonly isPostpaid: boolean;
  readonly number: string;
  readonly accountNumber: string;
  /** Milliseconds until the home screen can do what a link asks of it. */
  readonly delay: number;
}

/** A path of a link, its query, and the thing that the query names. */
interface Link {
  readonly path: string;
  readonly query: string;
  readonly id: string;
}

const { main } = Routes;
const { addons, bonuses, plans, products } = main.pages;

/** Milliseconds before the top-up drawer opens: it needs a home page that no longer moves. */
const TOP_UP_DELAY = 150;

/** These parts of a query tell who sent the link, not what it opens. */
const CAMPAIGN_TAGS = /&utm_[^&]*|^utm_[^&]*&?/g;

/** Null means that the link opens nothing. */
export function linkTarget(link: string, reader: LinkReader): Target | null {
  const [path, ...rest] = link.split('?');
  const query = rest.join('?').replace(CAMPAIGN_TAGS, '');
  const parsed: Link = { path, query, id: query.split('/')[0] };
  const rule = rules.find(({ isFor }) => isFor(path));
  if (rule) return rule.target(parsed, reader);
  return Object.hasOwn(targets, path) ? targets[path](parsed, reader) : {};
}

type TargetOf = (link: Link, reader: LinkReader) => Target | null;

/** The first rule that fits decides. */
const rules: readonly { isFor: (path: string) => boolean; target: TargetOf }[] = [
  {
    isFor: (path) => path.includes(DeepLinkPath.BONUS_WEB),
    target: ({ query }) => {
      // the web site encodes the "#" of a code twice
      const code = (new URLSearchParams(query).get('code') ?? '').replaceAll('%23', '#').split('/')[0];
      return {
        url: bonuses.pages.details.url,
        redirect: { name: DeepLinkPath.BONUS_DESCRIPTION, value: code },
      };
    },
  },
  {
    isFor: (path) => path.includes(DeepLinkPath.SERVICES),
    target: ({ path }, { isPostpaid }) => {
      const [, , prepaidCode, postpaidCode] = path.split('/');
      const code = isPostpaid ? postpaidCode : prepaidCode;
      if (!code) return null;
      return {
        url: getAddonDetailsUrl(code),
        redirect: { name: DeepLinkPath.SERVICE_DESCRIPTION, value: code },
      };
    },
  },
  {
    isFor: (path) => path.includes(DeepLinkPath.BONUS_CATEGORY),
    target: ({ path }) => ({
      url: bonuses.url,
      redirect: { name: DeepLinkPath.BONUS_CATEGORY, value: path.split('/')[2] },
    }),
  },
  {
    isFor: (path) => path.includes(DeepLinkPath.STORY) && !path.includes('bonus'),
    target: ({ query }) => {
      const id = query.split('=')[1];
      return id ? { steps: [{ do: 'story', id }] } : null;
    },
  },
  {
    isFor: (path) => path.includes(DeepLinkPath.TOP_UP_PA),
    target: ({ query }) => ({
      keepsPage: true,
      steps: [{ do: 'feature', name: 'migration-top-up', value: query }],
    }),
  },
  {
    isFor: (path) => path === '/refill' || path.includes('/top-up'),
    target: ({ query }) => {
      const values = new URLSearchParams(query);
      const amount = values.get('amount') ?? undefined;
      const number = values.get('msisdn') ?? undefined;
      return { steps: [{ do: 'top-up', amount, number }], delay: TOP_UP_DELAY };
    },
  },
];

const page =
  (url: string, data?: string): TargetOf =>
  () => ({ url, queryParams: data ? { data } : undefined });

/** Opens this page and hands it what the link names. */
const pageOfId =
  (url: string, name: DeepLinkPath): TargetOf =>
  ({ id }) => ({ url, redirect: { name, value: id } });

const productsTab =
  (tab: string, data?: string): TargetOf =>
  () => ({ url: products.url, tab: { tab, zone: data }, queryParams: data ? { data } : undefined });

/** Every other path opens the home page. */
const targets: Readonly<Record<string, TargetOf>> = {
  '/widgets/': page(main.pages.widgetsOnboarding.url),
  '/auth': (_link, { isSignedIn }) =>
    isSignedIn ? null : { url: Routes.auth.pages.signIn.url, keepsPage: true },
  '/report': page(main.pages.email.url),
  '/invoice': page(main.pages.email.url),
  '/offers': page(main.pages.offers.url),
  '/my-tariff': page(products.url),
  '/my-tariff/services-details': (link) => ({
    url: products.url,
    tab: { tab: 'products.tabs.plan' },
    redirect: { name: DeepLinkPath.TARIFF_SERVICES_DETAILS, value: link.id },
  }),
  '/change-tariff': page(plans.url),
  '/tariff-details': pageOfId(plans.url, DeepLinkPath.TARIFF_DETAILS),
  '/my-services': productsTab('products.tabs.add-ons'),
  '/expenses': productsTab('products.tabs.expenses'),
  '/all-services': page(addons.url),
  '/services-details': pageOfId(addons.url, DeepLinkPath.AVAILABLE_SERVICE_DETAILS),
  '/entertainments': page(addons.url, 'CONTENT'),
  '/roaming': page(addons.url, 'ROAMING'),
  '/allowances': productsTab('products.tabs.allowances'),
  '/allowances-ukr': productsTab('products.tabs.allowances', DeepLinkPath.ALLOWANCES_UKR),
  '/allowances-abr': productsTab('products.tabs.allowances', DeepLinkPath.ALLOWANCES_ABR),
  '/allowances-roam': productsTab('products.tabs.allowances', DeepLinkPath.ALLOWANCES_ROAMING),
  '/bonus': page(bonuses.url),
  '/bonus-details': pageOfId(bonuses.url, DeepLinkPath.BONUS_DETAILS),
  '/bonus-history': page(bonuses.pages.history.url),
  '/promocodes': page(bonuses.pages.promocode.url),
  '/bonus-partner': page(bonuses.pages.partner.url),
  '/settings': page(main.pages.settings.url),
  '/pa': page(main.pages.personalAccount.url),
  '/end-sessions': page(main.pages.endSessions.url),
  '/profile': (_link, { number: phone, accountNumber }) => ({
    url: main.pages.profile.url,
    keepsPage: true,
    queryParams: { phone, accountNumber },
  }),
  '/ma': (_link, { delay }) => ({
    steps: [{ do: 'home-action', action: { type: PushActionCode.MULTI_ACCOUNT } }],
    delay,
  }),
  '/chat': (_link, { delay }) => ({
    steps: [{ do: 'assistant', redirect: { name: DeepLinkPath.CHAT, value: '' } }],
    delay,
  }),
  '/nubo': (_link, { delay }) => ({ steps: [{ do: 'assistant' }], delay }),
  [DeepLinkPath.DIIA_REGISTRATION]: () => ({
    keepsPage: true,
    steps: [{ do: 'feature', name: 'diia-return', value: '' }],
  }),
  '/auto-payment': (_link, { delay }) => ({
    keepsPage: true,
    steps: [{ do: 'feature', name: 'auto-payment', value: '' }],
    delay,
  }),
  '/buy-number': () => ({ steps: [{ do: 'feature', name: 'buy-number', value: '' }], delay: 0 }),
};
