import { Service, inject } from '@angular/core';
import { Observable, defer, map, switchMap, tap, timer } from 'rxjs';
import { Environment } from '../../core/common/environment';
import { phoneWithCountryCode } from '../../core/common/phone-number';
import { readPrice } from '../../core/common/readers';
import { SECOND_MS } from '../../core/common/times';
import { MwRequest } from '../../core/middleware/mw-request';
import { TransporterService } from '../../core/middleware/transporter.service';
import { RefusedError } from '../../core/orders/refusal.service';
import { SessionService } from '../../core/session/session.service';
import { TokenService } from '../../core/session/token.service';
import { CatalogConstants } from '../../core/settings/catalog-constants';
import { CatalogService } from '../../core/settings/catalog.service';
import { ChannelId, HttpMethod } from '../../core/tables/http';
import {
  Currency,
  PaymentCard,
  PaymentMethodName,
  PaymentMethodType,
  PaymentStatus,
  ReferredType,
} from '../../core/tables/payment';
import { SettingKey } from '../../core/tables/setting-key';
import { ThemeService } from '../../device/appearance/theme.service';
import { PaymentWatchService } from './payment-watch.service';

const CARDS = `${Environment.rkUrl}/paymentmethod/tmf-api/paymentMethod/v4/paymentMethod`;
const PAYMENTS = `${Environment.rkUrl}/payment/tmf-api/paymentManagement/v4/payment`;

/** A card that the owner has saved with the payment provider. */
export interface SavedCard {
  readonly name: string;
  readonly token: string;
  /** The card's whole masked number, such as "5375 **** **** 1234". */
  readonly lastFourDigits: string;
}

/** The provider's answer to a new card, with a page on which the bank asks for a confirmation. */
export interface NewCard {
  readonly token?: string;
  readonly attachment?: readonly { readonly content?: string }[];
}

export interface PaymentOrder {
  /** Hryvnias. */
  readonly amount: number;
  /** The number to top up, or the account. */
  readonly receiver: string;
  readonly isAccountPayment: boolean;
  readonly purchaseType: PaymentMethodType;
  /** Token of the saved card or of the phone's wallet. */
  readonly methodId?: string;
}

export interface PaymentAnswer {
  readonly correlatorId?: string;
  /** The page of the provider on which the payer has to answer. */
  readonly pointOfInteraction?: { readonly href?: string };
}

/** What the middleware needs to know which payment is meant. */
export interface PaymentReference {
  readonly id: string;
  readonly purchaseType: PaymentMethodType;
}

export interface PaymentRecord {
  readonly status: PaymentStatus;
  /** The key of the text that explains a failure. */
  readonly statusCode?: string;
  readonly statusReason?: string;
  readonly transactionId?: string;
  readonly paymentMethod?: { readonly id?: string };
}

/** Saved cards and payments. All requests are for the owner, whichever number is in use. */
@Service()
export class PaymentService {
  private readonly catalog = inject(CatalogService);
  private readonly constants = inject(CatalogConstants);
  private readonly session = inject(SessionService);
  private readonly theme = inject(ThemeService);
  private readonly tokens = inject(TokenService);
  private readonly transporter = inject(TransporterService);
  private readonly watch = inject(PaymentWatchService);

  getPaymentCards(): Observable<readonly SavedCard[]> {
    return defer(() =>
      this.send<SavedCard[]>(HttpMethod.GET, {
        url: `${CARDS}?${this.ownerQuery}`,
        headers: { accept: 'application/json' },
      }),
    );
  }

  removeCard({ token }: Pick<PaymentCard, 'token'>): Observable<unknown> {
    return defer(() =>
      this.send(HttpMethod.DELETE, { url: `${CARDS}/${token}?${this.ownerQuery}`, headers: {} }),
    );
  }

  /** Saves a card. `token` and `expiresAt` come from the provider's widget. */
  createCard(cardMask: string, token: string, expiresAt: string): Observable<NewCard> {
    return defer(() =>
      this.send<NewCard>(HttpMethod.POST, {
        url: CARDS,
        headers: {},
        body: {
          name: cardMask,
          account: [{ '@referredType': ReferredType.EVOPAY, id: this.owner }],
          '@type': 'TokenizedCard',
          cardType: 'card',
          lastFourDigits: cardMask,
          authorizationCode: token,
          expirationDate: `${expiresAt}Z`,
        },
      }),
    );
  }

  requestPayment(order: PaymentOrder): Observable<PaymentAnswer> {
    const { amount, receiver, isAccountPayment, purchaseType, methodId } = order;
    const party = isAccountPayment
      ? { '@referredType': ReferredType.ACCOUNT, id: receiver }
      : { '@referredType': ReferredType.CUSTOMER, id: phoneWithCountryCode(receiver) };
    return defer(() => {
      this.watch.news$.next({ type: 'asked', order });
      return this.send<PaymentAnswer>(HttpMethod.POST, {
        url: PAYMENTS,
        headers: {
          accept: 'application/json',
          'X-FRAME-COLOR-MODE': this.theme.isDarkTheme ? 'dark' : 'light',
        },
        body: {
          paymentMethod: {
            name: PaymentMethodName.CREATE,
            '@type': purchaseType,
            ...(purchaseType !== PaymentMethodType.NEW_WALLET && { id: methodId }),
          },
          totalAmount: { unit: Currency.UAH, value: amount },
          account: { '@referredType': ReferredType.EVOPAY, id: this.owner },
          relatedParty: [party],
          channel: { id: ChannelId.CHANNEL_ID },
        },
        isForceMode: true,
      });
    }).pipe(
      tap({
        next: ({ correlatorId: id, pointOfInteraction }) => {
          if (!id) return this.watch.news$.next({ type: 'unnamed', order, failure: null });
          this.watch.news$.next({ type: 'named', order, id, hasPage: !!pointOfInteraction?.href });
        },
        error: (failure: unknown) => this.watch.news$.next({ type: 'unnamed', order, failure }),
      }),
    );
  }

  /**
   * Loads the state of the payment once. With `isDelayed` it first gives the provider a moment, after his
   * page was closed.
   */
  readPayment({ id, purchaseType }: PaymentReference, isDelayed = true): Observable<PaymentRecord> {
    const read$ = defer(() =>
      this.send<PaymentRecord>(HttpMethod.GET, {
        url: `${PAYMENTS}/${id}?accountType=${ReferredType.EVOPAY}`,
        headers: { 'X-ON-BEHALF-OF': purchaseType },
        isForceMode: true,
      }),
    ).pipe(tap((record) => this.watch.news$.next({ type: 'read', id, record })));
    const delay = readPrice(this.catalog.settings()[SettingKey.DELAY_BEFORE_GET_PAYMENT_STATUS]) ?? 0;
    return isDelayed && delay > 0 ? timer(delay * SECOND_MS).pipe(switchMap(() => read$)) : read$;
  }

  /**
   * The payment, if it has succeeded. For any other state it fails, with a record that `readFailure`
   * understands.
   */
  getPaymentStatus(payment: PaymentReference): Observable<PaymentRecord> {
    return this.readPayment(payment).pipe(
      map((record) => {
        if (record.status === PaymentStatus.SUCCESS) return record;
        const { statusCode: code, statusReason: reason, status } = record;
        throw Object.assign(new Error(`The payment is ${status}`), {
          error: JSON.stringify({ code, reason, status }),
        });
      }),
    );
  }

  /** The number that pays. Guests have none, so the operator's account for new numbers is used. */
  private get owner(): string {
    return this.tokens.isParentTokenExist
      ? phoneWithCountryCode(this.session.getParentSession())
      : this.constants.newSaleTechnicalPersonalAccount();
  }

  private get ownerQuery(): string {
    return `relatedPartyId=${this.owner}&accountType=${ReferredType.EVOPAY}`;
  }

  private send<T>(method: HttpMethod, request: MwRequest): Observable<T> {
    return this.transporter.of<T>(method, { ...request, isParentRequest: true }).pipe(
      map((answer) => {
        // without an answer nothing was sent, so nothing was paid
        if (answer === null) throw new RefusedError('The call to the payments was not sent');
        return answer;
      }),
    );
  }
}
