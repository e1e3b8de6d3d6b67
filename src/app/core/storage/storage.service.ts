import { Service, inject } from '@angular/core';
import { LOCAL_STORAGE } from '../../device/plugins/local-storage';
import { PREFERENCES } from '../../device/plugins/preferences';
import { StorageKey } from '../tables/storage-key';
import { readJson } from './read-json';
import { SECRETS } from './secrets';

/** Kept after a sign-out: what the phone knows about itself, and what its user chose or has seen. */
const KEPT_KEYS: readonly string[] = [
  StorageKey.LANGUAGE,
  StorageKey.ON_BOARDING,
  StorageKey.SEASON_GIFT,
  StorageKey.CONTACTS_PERMISSION,
  StorageKey.THEME,
  StorageKey.UPDATE_TIME,
  'DENIED_CONTACTS',
  'read_stories_keys',
  StorageKey.SUMMER_PROMO_NUBO,
  StorageKey.SUMMER_PROMO_PROGRESS,
  'liked_stories_keys',
  'completed_quizzes_keys',
  'e_ok_scheduled_issues',
  // kept by earlier versions, until their owner signs in again
  StorageKey.PRP_TO_POP_CHANGE_PLAN_IN_PROGRESS_INFO,
  StorageKey.PRP_TO_POP_AVAILABLE_PLANS_IN_UPDATE_INFO,
  StorageKey.PRP_TO_POP_RESUMPTION_NOTIFY_CARD,
  StorageKey.OTP_LIMITER,
  // who signs in again must not pay twice
  StorageKey.OPEN_ORDERS,
  StorageKey.NEW_SALE_EXTERNAL_ID,
  StorageKey.NEW_SALE_ORDER_ID,
  StorageKey.NEW_SALES_OF_OTHERS,
  // the end of a purchase that was told once is not told again, whoever signs in
  StorageKey.NEW_SALE_END,
  // what was paid for a new number, or may be, must not be paid again by whoever goes on with it
  StorageKey.NEW_SALE_SUMMARY,
  StorageKey.NEW_SALE_PAYMENT,
  StorageKey.NEW_SALE_PAYMENTS,
  StorageKey.NEW_SALE_PAYMENT_CORRELATOR_ID,
  StorageKey.NEW_SALE_PAYMENT_TRANSACTION_ID,
  StorageKey.NEW_SALE_PAYMENT_TYPE,
  StorageKey.NEW_SALE_PAYMENT_START,
  StorageKey.DEVICE_INFO,
  StorageKey.DEVICE_ID,
  StorageKey.DEVICE_LANGUAGE,
  StorageKey.ESIM_AVAILABLE,
  StorageKey.WIDGET_TUTORIAL_IS_SHOWED,
  StorageKey.FIRST_UTM,
  StorageKey.LAST_UTM,
];

/** Parts of the names of entries that are kept for each number. Without a number they are deleted. */
const KEPT_PARTS: readonly string[] = [
  StorageKey.IS_PIN_USED,
  StorageKey.IS_PIN_ASKED,
  StorageKey.IS_BIOMETRIC_ASKED,
  StorageKey.IS_BIOMETRIC_USED,
  StorageKey.AVATAR,
  StorageKey.COUNTERS_ORDER,
  StorageKey.AVATAR_STATS,
  'neverAsk',
  // who signs in again must not accept the same offer twice
  StorageKey.ANSWERED_OFFERS,
  // the old SIM may not work any more, and then no code could be received for another change
  StorageKey.E_SIM_RESERVE_ID,
  StorageKey.E_SIM_COMPLETE_ID,
  StorageKey.COMPETE_REQUEST_COMPLETED,
  StorageKey.E_SIM__NOT_END_FLOW,
  // a contract that was signed is not signed again
  StorageKey.PRP_TO_POP_CHANGE_PLAN_IN_PROGRESS_INFO,
  StorageKey.PRP_TO_POP_AVAILABLE_PLANS_IN_UPDATE_INFO,
  StorageKey.PRP_TO_POP_RESUMPTION_NOTIFY_CARD,
];

/** The app's small persistent state: JSON values in the web view's storage. */
@Service()
export class StorageService {
  private readonly storage = inject(LOCAL_STORAGE);
  private readonly preferences = inject(PREFERENCES);
  private readonly secrets = inject(SECRETS);

  get<T>(key: string): T | null {
    return readJson<T>(this.storage.getItem(key));
  }

  set(key: string, value: unknown): void {
    this.storage.setItem(key, JSON.stringify(value ?? null));
  }

  remove(key: string): void {
    this.storage.removeItem(key);
  }

  /** Wipes everything that belongs to the session, at once; the phone's own stores follow a moment later. */
  async clearStorage(): Promise<void> {
    const perNumber = this.storage.keys.filter((key) => KEPT_PARTS.some((part) => key.includes(`.${part}`)));
    const kept = [...KEPT_KEYS, ...perNumber].map((key) => [key, this.get(key)] as const);
    this.storage.clear();
    for (const [key, value] of kept) this.set(key, value);
    await this.clearPhoneStores();
  }

  async clearPhoneStores(): Promise<void> {
    await Promise.allSettled([this.secrets.clear(), this.preferences.clear()]);
  }
}
