import { Service, inject } from '@angular/core';
import {
  EMPTY,
  Observable,
  catchError,
  defer,
  finalize,
  forkJoin,
  map,
  of,
  switchMap,
  take,
  tap,
  throwError,
} from 'rxjs';
import { MarketingCategoryService } from '../../core/account/marketing-category.service';
import { RelatedPartyEntry } from '../../core/account/related-party';
import { RelatedPartyService } from '../../core/account/related-party.service';
import { readFailure } from '../../core/common/failure-reader';
import { phoneWithCountryCode, sameNumber } from '../../core/common/phone-number';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { markExplained } from '../../core/middleware/explained-failures';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { SettingKey } from '../../core/tables/setting-key';
import { PpmInfo, PpmIssueId } from '../../eok/tables/ppm';
import { AutoPaymentModalType as Kind, AutoPaymentParam, AutoPaymentStatus } from '../tables/auto-payment';
import { PaymentCard, PaymentSourceType } from '../tables/payment';
import { AutoPaymentApiMapperService, isByBill } from './auto-payment-api-mapper.service';
import { AutoPaymentApiService, WalletPaymentAnswer } from './auto-payment-api.service';
import { AutoPaymentChecksService, findOwnSetup } from './auto-payment-checks.service';
import { AutoPaymentDataService } from './auto-payment-data.service';
import { AutoPaymentDrawerService } from './auto-payment-drawer.service';
import { isSameRule, toRule } from './auto-payment-orders';
import { PaymentPresentationService } from './payment-presentation.service';
import { PaymentService } from './payment.service';
import { MissingWalletError, PhoneWalletService } from './phone-wallet.service';
import { ProviderPageService } from './provider-page.service';

const REFUSED = 400;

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
  private readonly errors = inject(ErrorToasterService);
  private readonly mapper = inject(AutoPaymentApiMapperService);
  private readonly marketing = inject(MarketingCategoryService);
  private readonly methods = inject(PaymentPresentationService);
  private readonly payments = inject(PaymentService);
  private readonly provider = inject(ProviderPageService);
  private readonly relatedParty = inject(RelatedPartyService);
  private readonly wallet = inject(PhoneWalletService);
  private readonly wording = inject(WordingService);

  private isOrdering = false;
  /** Nobody knows whether this order has arrived. */
  private unansweredOrder = '';

  /** The monthly package of the number to top up, as it was checked last. */
  get isPPMOneDayBefore(): PpmInfo | null {
    return this.checks.packageInfo;
  }

  /** After every change that the middleware has accepted. */
  observeOnUpdates(): Observable<true> {
    return this.api.observeOnUpdates();
  }

  /** What tops up the active number, and all that the owner has set up; `withDetails` as the pages show it. */
  getAutoPayment(withDetails: boolean): Observable<readonly AutoPaymentParam[]> {
    const params$ = forkJoin([this.api.getAutoPayment(true), this.api.getAutoPayment()]).pipe(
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

  checkIfReceiverIsOnMA(): Observable<boolean> {
    const { receiver } = this.data;
    return this.getPhones().pipe(map((phones) => phones.some(({ id }) => sameNumber(id, receiver))));
  }

  /** Learns whether the number to top up is prepaid; false when nobody knows. */
  getMarketingCategory(): Observable<boolean> {
    return defer(() => this.marketing.get(this.data.receiver)).pipe(
      map((product) => {
        if (product?.schema) this.data.setSegmentByKey(product.schema);
        else this.drawer.setSpinnerVisibility(false);
        return !!product?.schema;
      }),
      this.explain(),
    );
  }

  checkLimits(fromAmountType = false): Observable<boolean> {
    return this.checks.checkLimits(fromAmountType).pipe(this.explain());
  }

  checkPPD(navigate = true): Observable<boolean> {
    return this.checks.checkPPD(navigate).pipe(this.explain());
  }

  checkGBA(navigate = true): Observable<boolean> {
    return this.checks.checkGBA(navigate).pipe(this.explain());
  }

  /** Stores what was chosen. Null when the subscriber has to agree to another card first; one order at a time. */
  createAutoPayment(
    checkNewCard = true,
    showConfirmation = true,
  ): Observable<Partial<AutoPaymentParam> | null> {
    return this.once(() => this.create(checkNewCard, showConfirmation).pipe(this.explain()));
  }

  /** Removes the selected rule or, with `all`, everything that goes with it. */
  deleteAutoPayment(all: boolean): Observable<Partial<AutoPaymentParam>> {
    return this.once(() => {
      this.drawer.setSpinnerVisibility(true);
      return this.api.deleteAutoPayment(all).pipe(this.explain());
    });
  }

  /** Lets the phone's wallet be charged again and again, by a payment of one hryvnia, and stores what was chosen. */
  createAutoPaymentGPayApplePay(): Observable<Partial<AutoPaymentParam> | null> {
    return this.once(() =>
      this.wallet.confirm(this.data.amountValue ?? '', true).pipe(
        tap({ error: (failure: unknown) => failure instanceof MissingWalletError && this.tell(failure) }),
        switchMap((token) => this.payFromWallet(token).pipe(tap({ error: () => this.showNotSaved() }))),
        switchMap(() =>
          this.create(true, true).pipe(
            tap({ error: (failure: unknown) => !isRefused(failure) && this.showNotSaved() }),
          ),
        ),
      ),
    );
  }

  private create(
    checkNewCard: boolean,
    showConfirmation: boolean,
  ): Observable<Partial<AutoPaymentParam> | null> {
    this.drawer.setSpinnerVisibility(true);
    const { selectedAutoPaymentParam: selected, paymentCard, receiver } = this.data;
    return this.api.getAutoPayment().pipe(
      switchMap((list) => {
        const params = list ?? [];
        const existing = selected
          ? params.find(({ id }) => id === selected.id)
          : findOwnSetup(params, receiver);
        const paidBy = existing?.paymentMethod?.id;
        if (checkNewCard && paidBy !== undefined && paymentCard && paidBy !== paymentCard.token) {
          this.drawer.showConfirmation(Kind.NEW_PAYMENT_CARD);
          return of(null);
        }
        return this.order(existing).pipe(tap(() => showConfirmation && this.showResult()));
      }),
      tap({
        error: (failure: unknown) => {
          if (!isRefused(failure)) return;
          this.drawer.showConfirmation(Kind.RULES_LIMIT_DIRECT_DEBIT);
          markExplained(failure);
        },
      }),
    );
  }

  /** A new rule whose answer was lost is not ordered a second time when it has arrived. */
  private order(existing: AutoPaymentParam | undefined): Observable<Partial<AutoPaymentParam>> {
    const rule = toRule(this.data);
    const order = this.data.selectedAutoPaymentParam ? '' : JSON.stringify([this.data.receiver, rule]);
    const hasArrived =
      order !== '' &&
      order === this.unansweredOrder &&
      existing?.rules.some((known) => known.status !== AutoPaymentStatus.REMOVED && isSameRule(known, rule));
    this.unansweredOrder = '';
    if (existing && hasArrived) return of(existing);
    return this.api
      .createAutoPayment(existing)
      .pipe(tap({ error: (failure: unknown) => (this.unansweredOrder = isAnswered(failure) ? '' : order) }));
  }

  private payFromWallet(token: string): Observable<unknown> {
    this.drawer.setSpinnerVisibility(true);
    const { paymentCard = this.wallet.card } = this.data;
    const { purchaseType } = paymentCard;
    return this.api.createAutoPaymentGPayApplePay(token).pipe(
      switchMap((answer): Observable<Pick<WalletPaymentAnswer, 'paymentMethod'>> => {
        const { pointOfInteraction, correlatorId: id = '' } = answer;
        if (!pointOfInteraction?.href) return of(answer);
        return this.provider
          .openProviderPage(pointOfInteraction.href)
          .pipe(switchMap(() => this.payments.getPaymentStatus({ id, purchaseType })));
      }),
      tap(({ paymentMethod }) => {
        if (!paymentMethod?.id) throw new Error('The wallet cannot be charged again');
        this.data.paymentCard = { ...paymentCard, token: paymentMethod.id };
        this.data.serviceCode = purchaseType;
      }),
    );
  }

  private showResult(): void {
    const isDayBefore = this.isPPMOneDayBefore?.id === PpmIssueId.NEED_TOP_UP_BEFORE_AUTO_ACTIVATION_1_DAY;
    this.drawer.showConfirmation(isDayBefore ? Kind.PPM_ONE_DAY_BEFORE : Kind.ORDER_ACCEPTED, true);
  }

  private showNotSaved(): void {
    this.drawer.setSpinnerVisibility(false);
    this.drawer.showConfirmation(Kind.AUTO_PAYMENT_NOT_SAVED);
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

  /** One tap is one order. */
  private once<T>(work: () => Observable<T>): Observable<T> {
    return defer(() => {
      if (this.isOrdering) return EMPTY;
      this.isOrdering = true;
      return work().pipe(finalize(() => (this.isOrdering = false)));
    });
  }

  private explain<T>() {
    return (source: Observable<T>): Observable<T> =>
      source.pipe(
        catchError((failure: unknown) => {
          this.drawer.setSpinnerVisibility(false);
          this.tell(failure);
          return throwError(() => failure);
        }),
      );
  }

  private tell(failure: unknown): void {
    this.errors.explain(failure, this.wording.getWording(LinkKey.PAYMENT_DEFAULT_ERROR).link);
  }
}

function isRefused(failure: unknown): boolean {
  return readFailure(failure).status === REFUSED;
}

function isAnswered(failure: unknown): boolean {
  const { status } = readFailure(failure);
  return status >= 400 && status < 500;
}
