import { Service, inject, signal } from '@angular/core';
import { AsyncSubject, EMPTY, Observable, defer, map, of, switchMap, take, tap } from 'rxjs';
import { BlockService } from '../../blocks/services/block.service';
import { BalanceService } from '../../core/account/balance.service';
import { afterDone } from '../../core/common/after-done';
import { sameNumber } from '../../core/common/phone-number';
import { readPrice } from '../../core/common/readers';
import { SECOND_MS } from '../../core/common/times';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { TopUpRtmOffer } from '../../core/tables/offers';
import { PaymentCard } from '../../core/tables/payment';
import { NumberKind } from '../../core/tables/rtm';
import { SettingKey } from '../../core/tables/setting-key';
import { TopUpInitializer } from '../../core/tables/top-up-initializer';
import { ServicePackageResult } from '../../diagnostics/tables/service-package';
import { AutoPaymentOfferService } from './auto-payment-offer.service';
import { EarlierPaymentService } from './earlier-payment.service';
import { OpenPaymentError, PaidPayment, PaymentProcessService } from './payment-process.service';
import { PhoneWalletService } from './phone-wallet.service';
import { TopUpMoneyService } from './top-up-money.service';
import { TopUpOfferService } from './top-up-offer.service';
import { TopUpPackageService } from './top-up-package.service';

export interface TopUpOrder {
  /** Hryvnias. */
  readonly amount: number;
  /** The number to top up, or the account. */
  readonly receiver: string;
  readonly isAccountPayment: boolean;
  readonly card: PaymentCard;
  /** What has asked for the top-up: a `TopUpInitializer` or another short text. */
  readonly initializer: string;
  /** Whether the number is the owner's, another one of the account, or a stranger's. */
  readonly relation: NumberKind;
  /** Asked before the payment is sent, as what it is for may have ended meanwhile. */
  readonly isStillDue?: () => Observable<boolean>;
}

/** A successful top-up, and what follows from it. */
export interface TopUpResult {
  readonly amount: number;
  /** The receiver's balance, if only that has shown the payment. */
  readonly balance?: number;
  /** The money went to the number on view. */
  readonly isForActiveNumber: boolean;
  /** The balance was loaded again, and contains the money already. */
  readonly isInFigures: boolean;
  /** The end of the order for the monthly package that the money was for. */
  readonly activation: ServicePackageResult | null;
  readonly offer: TopUpRtmOffer | null;
  /** The operator's text for a subscriber who has paid for a gift; may hold markup. */
  readonly giftText: string;
  /** An automatic top-up can be offered, as the payer has none. */
  readonly isRepeatable: boolean;
}

/** The number must not be topped up. */
export class BarredTopUpError extends Error {}

/** The payment is not needed any more. */
export class NothingDueError extends Error {}

const PACKAGE_INITIALIZERS: readonly string[] = [TopUpInitializer.PPM, TopUpInitializer.ADDITIONAL_PPM];

/** Carries out one top-up at a time: first the checks, then the payment, and then what follows from it. */
@Service()
export class TopUpService {
  private readonly autoPayments = inject(AutoPaymentOfferService);
  private readonly balance = inject(BalanceService);
  private readonly blocks = inject(BlockService);
  private readonly catalog = inject(CatalogService);
  private readonly earlier = inject(EarlierPaymentService);
  private readonly money = inject(TopUpMoneyService);
  private readonly offers = inject(TopUpOfferService);
  private readonly packages = inject(TopUpPackageService);
  private readonly process = inject(PaymentProcessService);
  private readonly session = inject(SessionService);
  private readonly wallet = inject(PhoneWalletService);

  private readonly isOrdered = signal(false);
  /** A top-up was ordered, and its end is not known yet. */
  readonly isBusy = this.isOrdered.asReadonly();

  private order?: TopUpOrder;
  private balanceBefore?: number;
  /** What the present drawer wants the money for. The payment may have been begun by an earlier one. */
  private purpose = '';
  private running?: Observable<TopUpResult | null>;
  private visits = 0;

  /** Called when a drawer opens, which from then on tells the end of earlier top-ups. */
  openVisit(): number {
    return ++this.visits;
  }

  isLastVisit(visit: number): boolean {
    return visit === this.visits;
  }

  /**
   * Pays, even if nobody listens any more. Ends without a value if another top-up is under way, or the payer
   * wants to wait for one. Fails with the errors above, or `OpenPaymentError` if the end is not known.
   */
  pay(order: TopUpOrder): Observable<TopUpResult | null> {
    return this.run(() => {
      this.order = order;
      this.balanceBefore = undefined;
      this.purpose = order.initializer;
      return this.checkBarring(order).pipe(
        switchMap(() => this.earlier.makeWay(order, order.initializer)),
        switchMap((earlier) =>
          earlier ? this.process.adopt(earlier.payment, earlier.finding) : this.charge(order),
        ),
        switchMap((paid) => this.follow(paid)),
      );
    });
  }

  /**
   * Asks again how the top-up has ended. With `isPageWanted`, the provider's page opens if he still waits.
   */
  checkAgain(isPageWanted = false): Observable<TopUpResult | null> {
    return this.run(() => this.process.checkAgain(isPageWanted).pipe(switchMap((paid) => this.follow(paid))));
  }

  /**
   * The top-up that another drawer has begun, or an earlier one whose money has come; null if there is
   * neither.
   */
  resume(receiver: string, isAccountPayment: boolean, initializer: string): Observable<TopUpResult | null> {
    this.purpose = initializer;
    return (
      this.running ??
      this.earlier.find(receiver, isAccountPayment).pipe(
        switchMap((earlier) => {
          // the payer has begun the next payment, which tells the end of this one
          if (earlier?.finding.state !== 'paid' || this.running) return of(null);
          return this.run(() => {
            this.order = undefined;
            this.balanceBefore = undefined;
            return this.process
              .adopt(earlier.payment, earlier.finding)
              .pipe(switchMap((paid) => this.follow(paid)));
          });
        }),
      )
    );
  }

  private charge(order: TopUpOrder): Observable<PaidPayment> {
    const { amount, receiver, isAccountPayment, card, isStillDue } = order;
    const isWallet = card.type === this.wallet.card.type;
    return (isStillDue?.() ?? of(true)).pipe(
      switchMap((isDue) => {
        if (!isDue) throw new NothingDueError();
        return isWallet ? this.wallet.confirm(amount) : of(card.token);
      }),
      switchMap((methodId) => {
        this.balanceBefore = this.money.fresh;
        const payment = {
          amount,
          receiver,
          isAccountPayment,
          purchaseType: card.purchaseType,
          methodId,
          balanceBefore: isAccountPayment ? undefined : this.money.findKnown(receiver),
        };
        // marked as old now: after a restart, the app must load the real balance
        const outdate = () => this.money.outdateFigures(receiver);
        outdate();
        return this.process.pay(payment, outdate);
      }),
    );
  }

  private run(work: () => Observable<TopUpResult | null>): Observable<TopUpResult | null> {
    if (this.running) return EMPTY;
    const result = new AsyncSubject<TopUpResult | null>();
    const end = (failure?: unknown) => {
      this.running = undefined;
      this.isOrdered.set(false);
      if (!(failure instanceof OpenPaymentError)) return;
      this.refresh(failure.payment.receiver).subscribe({ error: () => undefined });
    };
    this.running = result;
    this.isOrdered.set(true);
    defer(work)
      .pipe(tap({ error: end, complete: end }))
      .subscribe(result);
    return result;
  }

  /** Loads the real balance, as it may contain the money, and lets nothing ask for that again. */
  private refresh(receiver: string): Observable<unknown> {
    this.money.distrustBlocks(receiver);
    return this.money.refreshFigures(receiver);
  }

  /** Fails if the number must not be topped up. Only the owner's own number can be checked. */
  private checkBarring({ receiver, isAccountPayment }: TopUpOrder): Observable<unknown> {
    const owner = this.session.getParentSession();
    if (isAccountPayment || !owner || !sameNumber(receiver, owner)) return of(null);
    return this.blocks.getBlocks(owner).pipe(
      take(1),
      tap((blockers) => {
        if (blockers?.paymentBarring) throw new BarredTopUpError(receiver);
      }),
    );
  }

  /** Does what follows from a successful payment. Nothing of that can make the payment look failed. */
  private follow(paid: PaidPayment): Observable<TopUpResult> {
    const { receiver, amount = 0, isAccountPayment } = paid.payment;
    const { initializer = '' } = this.order ?? {};
    const isForPackage = paid.wasAtProvider && initializer === TopUpInitializer.PPM;
    return (isForPackage ? this.packages.activate(receiver, amount) : of(null)).pipe(
      switchMap((activation) => this.waitForMoney(paid).pipe(map(() => activation))),
      switchMap((activation) => this.findOffer(paid).pipe(map((offer) => ({ activation, offer })))),
      switchMap((found) =>
        this.isRepeatable(receiver, found.offer).pipe(map((isRepeatable) => ({ ...found, isRepeatable }))),
      ),
      map(({ activation, offer, isRepeatable }): TopUpResult => {
        // an account may belong to a number, whose new balance only the operator knows
        const isForActiveNumber = this.money.isActive(receiver);
        // if the balance was loaded since the order, it may contain the money already
        const isReadSince = this.balanceBefore === undefined || this.money.known !== this.balanceBefore;
        const isInFigures = isAccountPayment || isReadSince || paid.balance !== undefined;
        if (isForActiveNumber && !isInFigures) this.money.raise(amount);
        const result = {
          amount,
          balance: paid.balance,
          isForActiveNumber,
          isInFigures,
          activation,
          isRepeatable,
        };
        return this.offers.isAccepted
          ? { ...result, offer: null, giftText: this.offers.fulfil(amount) }
          : { ...result, offer, giftText: '' };
      }),
      afterDone(({ isForActiveNumber, isInFigures }) => {
        if (isInFigures) return this.refresh(receiver);
        // for the number on view, the drawer tells all pages of the money
        if (!isForActiveNumber) this.money.distrustBlocks(receiver);
        if (!paid.wasAtProvider) return this.money.keepFigures(receiver);
        this.money.outdateFigures(receiver);
        return undefined;
      }),
    );
  }

  /** Waits until the operator has booked the money, as the package cannot be ordered before. */
  private waitForMoney({ payment }: PaidPayment): Observable<unknown> {
    if (this.purpose !== TopUpInitializer.ADDITIONAL_PPM) return of(null);
    const setting = this.catalog.settings()[SettingKey.TOP_UP_HELLO_TVOICE_ACTIVATION_TIME];
    // the stored balance may contain the money already
    const before = this.balanceBefore ?? payment.balanceBefore;
    return this.balance.checkBalanceWithRetry(1, (readPrice(setting) ?? 0) * SECOND_MS, before);
  }

  /** Whether to offer an automatic top-up. A gift is offered first. */
  private isRepeatable(receiver: string, offer: TopUpRtmOffer | null): Observable<boolean> {
    const isOffered =
      this.order?.initializer === TopUpInitializer.DEFAULT && !offer && !this.offers.isAccepted;
    return isOffered ? this.autoPayments.isWanted(receiver) : of(false);
  }

  private findOffer({
    payment: { amount, isAccountPayment },
  }: PaidPayment): Observable<TopUpRtmOffer | null> {
    const { initializer = '', relation } = this.order ?? {};
    const isOffered =
      this.catalog.isFeatureAvailable(SettingKey.RTM_AVAILABILITY_NEW) &&
      !isAccountPayment &&
      !PACKAGE_INITIALIZERS.includes(initializer);
    return isOffered && relation && amount ? this.offers.find(amount, relation) : of(null);
  }
}
