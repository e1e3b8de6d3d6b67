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
  /** A `TopUpInitializer`, or another short text. */
  readonly initializer: string;
  /** Whose number it is. */
  readonly relation: NumberKind;
  /** Asked before money leaves: what it is for may have ended while the drawer stood open. */
  readonly isStillDue?: () => Observable<boolean>;
}

/** A top-up that is paid, and what follows from it. */
export interface TopUpResult {
  readonly amount: number;
  /** The receiver's, where only that has told of the money. */
  readonly balance?: number;
  /** The money went to the number on view. */
  readonly isForActiveNumber: boolean;
  /** The figures on view were asked for anew, and have the money already. */
  readonly isInFigures: boolean;
  /** What became of the monthly package for which the money was. */
  readonly activation: ServicePackageResult | null;
  readonly offer: TopUpRtmOffer | null;
  /** What the operator says to who has paid for a gift; may be markup. */
  readonly giftText: string;
  /** The payer has no automatic top-up yet, and may want one. */
  readonly isRepeatable: boolean;
}

/** Top-ups of this number are blocked. */
export class BarredTopUpError extends Error {}

/** There is nothing left to pay for. */
export class NothingDueError extends Error {}

const PACKAGE_INITIALIZERS: readonly string[] = [TopUpInitializer.PPM, TopUpInitializer.ADDITIONAL_PPM];

/** Carries out one top-up at a time, from what may stand in its way to what follows when it is paid. */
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
  /** A top-up was ordered and has no outcome yet. */
  readonly isBusy = this.isOrdered.asReadonly();

  private order?: TopUpOrder;
  private balanceBefore?: number;
  /** What the drawer that waits for the money wants it for: an earlier one may have begun the payment. */
  private purpose = '';
  private running?: Observable<TopUpResult | null>;
  private visits = 0;

  /** A drawer opens: from now on it tells of the top-ups that an earlier one has left behind. */
  openVisit(): number {
    return ++this.visits;
  }

  isLastVisit(visit: number): boolean {
    return visit === this.visits;
  }

  /**
   * Starts at once and runs to its end, whoever listens; ends without an answer while another top-up is under way, or
   * when the payer would rather wait for an earlier one. Fails with a `BarredTopUpError` for a number that may not be
   * topped up, with a `NothingDueError` once the money is no longer due, and with an `OpenPaymentError` while nobody knows
   * whether money has moved.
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

  /** Asks what has become of the top-up whose outcome is not known; who wants to is led to the page that waits for him. */
  checkAgain(isPageWanted = false): Observable<TopUpResult | null> {
    return this.run(() => this.process.checkAgain(isPageWanted).pipe(switchMap((paid) => this.follow(paid))));
  }

  /** The top-up that another drawer has begun, else the money of an earlier one that has arrived; null without both. */
  resume(receiver: string, isAccountPayment: boolean, initializer: string): Observable<TopUpResult | null> {
    this.purpose = initializer;
    return (
      this.running ??
      this.earlier.find(receiver, isAccountPayment).pipe(
        switchMap((earlier) => {
          // who has gone on to pay hears of it there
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
        // whoever opens the app anew before the outcome is known sees the real balance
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

  /** The money may be there: what is on view is the real balance, and nothing asks for it again. */
  private refresh(receiver: string): Observable<unknown> {
    this.money.distrustBlocks(receiver);
    return this.money.refreshFigures(receiver);
  }

  /** Only the owner's own number can be barred from top-ups. */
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

  /** The money is paid: nothing that follows can make that undone, or look so. */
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
        // an account may stand for a number: then only the operator knows its new balance
        const isForActiveNumber = this.money.isActive(receiver);
        // a balance that was read since the order may have the money already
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
        // what the number on view lacks is told of the money by its drawer
        if (!isForActiveNumber) this.money.distrustBlocks(receiver);
        if (!paid.wasAtProvider) return this.money.keepFigures(receiver);
        this.money.outdateFigures(receiver);
        return undefined;
      }),
    );
  }

  /** The package can only be ordered with money that the operator has booked. */
  private waitForMoney({ payment }: PaidPayment): Observable<unknown> {
    if (this.purpose !== TopUpInitializer.ADDITIONAL_PPM) return of(null);
    const setting = this.catalog.settings()[SettingKey.TOP_UP_HELLO_TVOICE_ACTIVATION_TIME];
    // who has asked what became of the payment may have seen the money already
    const before = this.balanceBefore ?? payment.balanceBefore;
    return this.balance.checkBalanceWithRetry(1, (readPrice(setting) ?? 0) * SECOND_MS, before);
  }

  /** A gift goes first. */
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
