import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, forkJoin, map, of, switchMap, take, tap } from 'rxjs';
import { MarketingCategoryService } from '../../core/account/marketing-category.service';
import { RelatedPartyEntry } from '../../core/account/related-party';
import { RelatedPartyService } from '../../core/account/related-party.service';
import { phoneWithCountryCode, sameNumber } from '../../core/common/phone-number';
import { beforeOrder } from '../../core/orders/refusal.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { PaymentCard, PaymentSourceType } from '../../core/tables/payment';
import { SettingKey } from '../../core/tables/setting-key';
import { PpmInfo } from '../../diagnostics/tables/ppm';
import { AutoPaymentDataService } from '../../payments/services/auto-payment-data.service';
import { PaymentPresentationService } from '../../payments/services/payment-presentation.service';
import { PaymentService } from '../../payments/services/payment.service';
import { AutoPaymentParam } from '../../payments/tables/auto-payment';
import { AutoPaymentApiMapperService, isByBill } from './auto-payment-api-mapper.service';
import { AutoPaymentApiService } from './auto-payment-api.service';
import { AutoPaymentChecksService } from './auto-payment-checks.service';
import { AutoPaymentDrawerService } from './auto-payment-drawer.service';
import { AutoPaymentOrderService } from './auto-payment-order.service';

/**
 * The one door to automatic top-ups for pages and wizard. What needs a decision first, or must stop, shows its page in
 * the wizard's drawer and answers with false or null. Failures are explained here.
 */
@Service()
export class AutoPaymentFacadeService {
  private readonly api = inject(AutoPaymentApiService);
  private readonly catalog = inject(CatalogService);
  private readonly checks = inject(AutoPaymentChecksService);
  private readonly data = inject(AutoPaymentDataService);
  private readonly drawer = inject(AutoPaymentDrawerService);
  private readonly mapper = inject(AutoPaymentApiMapperService);
  private readonly marketing = inject(MarketingCategoryService);
  private readonly methods = inject(PaymentPresentationService);
  private readonly orders = inject(AutoPaymentOrderService);
  private readonly payments = inject(PaymentService);
  private readonly relatedParty = inject(RelatedPartyService);

  /** The monthly package of the number to top up, as it was checked last. */
  get isPPMOneDayBefore(): PpmInfo | null {
    return this.checks.packageInfo;
  }

  /** Emits after every change that the middleware has accepted. */
  observeOnUpdates(): Observable<true> {
    return this.api.observeOnUpdates();
  }

  /**
   * What tops up the active number, and all that the owner has set up; `withDetails` adds cards and names for
   * the pages.
   */
  getAutoPayment(withDetails: boolean): Observable<readonly AutoPaymentParam[]> {
    // kept, as a wizard above the page may be busy with another number
    const { session, isParentSession } = this.data;
    // without the owner's number in use, both requests would be the same
    const ofNumber$ = isParentSession ? this.api.getAutoPayment(false, session) : of(null);
    const params$ = forkJoin([this.api.getAutoPayment(true, session), ofNumber$]).pipe(
      map(([all, ofNumber]) => this.mapper.combinedAutoPayment(all ?? [], ofNumber ?? [])),
      map((params) => this.mapper.autoPaymentParamsMapper(params)),
    );
    if (!withDetails) return params$;
    const cards$ = this.payments.getPaymentCards().pipe(catchError(() => of(null)));
    const phones$ = this.getPhones().pipe(catchError(() => of([])));
    return forkJoin([params$, cards$, phones$]).pipe(
      map(([params, cards, phones]) =>
        this.mapper.phonesMapper(this.mapper.paymentCardsMapper(params, cards), phones),
      ),
      switchMap((params) => this.markRestricted(params)),
    );
  }

  /** The ways to pay that the operator allows for automatic top-ups. */
  getPaymentCards(): Observable<readonly PaymentCard[]> {
    const isOn = (key: SettingKey) =>
      this.catalog.isFeatureAvailable(SettingKey.AUTO_PAYMENT_APP_PAY_G_PAY) &&
      this.catalog.isFeatureAvailable(key);
    return this.methods.getPaymentCards().pipe(
      map((cards) =>
        cards.filter(({ type }) => {
          if (type === PaymentSourceType.APPLE_PAY) return isOn(SettingKey.AUTO_PAYMENT_APPLE_PAY);
          return type !== PaymentSourceType.GOOGLE_PAY || isOn(SettingKey.AUTO_PAYMENT_G_PAY);
        }),
      ),
    );
  }

  /** The account's numbers with their country code, the owner first. */
  getPhones(): Observable<readonly RelatedPartyEntry[]> {
    return this.relatedParty.getParentData().pipe(
      take(1),
      map((record) =>
        (record?.relatedParty ?? []).map((entry) => ({ ...entry, id: phoneWithCountryCode(entry.id) })),
      ),
    );
  }

  /**
   * The numbers that can be topped up: all of the account or, if another number than the owner's is in use,
   * only that one.
   */
  getReceivers(): Observable<readonly RelatedPartyEntry[]> {
    const { isParentSession, session } = this.data;
    return this.getPhones().pipe(
      map((phones) => (isParentSession ? phones : phones.filter(({ id }) => sameNumber(id, session)))),
    );
  }

  /**
   * Whether nothing tops up the number yet, though that can be set up now; `params` come from
   * `getAutoPayment`.
   */
  isMissingFor(number: string, params: readonly AutoPaymentParam[]): Observable<boolean> {
    const receiver = phoneWithCountryCode(number);
    if (params.some(({ receiverMsisdn }) => sameNumber(receiverMsisdn, receiver))) return of(false);
    return this.getReceivers().pipe(
      switchMap((phones) => {
        if (!phones.some(({ id }) => sameNumber(id, receiver))) return of(false);
        if (this.data.isSessionPhone(receiver)) return of(true);
        // somebody else may top it up already
        return this.api.getAutoPayment(false, receiver).pipe(map((found) => !found?.length));
      }),
    );
  }

  checkIfReceiverIsOnMA(): Observable<boolean> {
    const { receiver } = this.data;
    // The owner's number and the active one always belong to the account, even if the list fails.
    if (this.data.isParentPhone(receiver) || this.data.isSessionPhone(receiver)) return of(true);
    return this.getPhones().pipe(map((phones) => phones.some(({ id }) => sameNumber(id, receiver))));
  }

  /** Loads whether the number to top up is prepaid. False if that cannot be found out. */
  getMarketingCategory(): Observable<boolean> {
    return this.explained(defer(() => this.marketing.get(this.data.receiver))).pipe(
      map((product) => {
        if (product?.schema) this.data.setSegmentByKey(product.schema);
        else this.drawer.setSpinnerVisibility(false);
        return !!product?.schema;
      }),
    );
  }

  checkLimits(fromAmountType = false): Observable<boolean> {
    return this.explained(this.checks.checkLimits(fromAmountType));
  }

  checkPPD(): Observable<boolean> {
    return this.explained(this.checks.checkPPD());
  }

  checkGBA(): Observable<boolean> {
    return this.explained(this.checks.checkGBA());
  }

  /** Stores the automatic top-up as chosen. Null when the subscriber has to agree to another card first. */
  createAutoPayment(
    checkNewCard = true,
    showConfirmation = true,
  ): Observable<Partial<AutoPaymentParam> | null> {
    return this.orders.create(checkNewCard, showConfirmation);
  }

  /** Removes the selected rule or, with `all`, everything that goes with it. */
  deleteAutoPayment(all: boolean): Observable<Partial<AutoPaymentParam>> {
    return this.orders.delete(all);
  }

  /** Lets the phone's wallet be charged again and again, by a payment of one hryvnia, and stores what was chosen. */
  createAutoPaymentGPayApplePay(): Observable<Partial<AutoPaymentParam> | null> {
    return this.orders.createFromWallet();
  }

  /** Says that something went wrong, unless that was said already. */
  explain(failure: unknown): void {
    this.orders.explain(failure);
  }

  private markRestricted(params: readonly AutoPaymentParam[]): Observable<readonly AutoPaymentParam[]> {
    const hasBill = params.some(
      ({ receiverMsisdn, rules }) => sameNumber(receiverMsisdn, this.data.session) && rules.some(isByBill),
    );
    if (!hasBill) return of(params);
    return this.checks
      .findRestriction()
      .pipe(map((key) => (key ? this.mapper.restrictionsMapper(params, key) : params)));
  }

  private explained<T>(answer$: Observable<T>): Observable<T> {
    return beforeOrder(answer$).pipe(tap({ error: (failure: unknown) => this.orders.explain(failure) }));
  }
}
