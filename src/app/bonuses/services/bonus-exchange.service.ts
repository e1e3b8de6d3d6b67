import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AsyncSubject, Observable, catchError, defer, map, of, switchMap, take, tap, throwError } from 'rxjs';
import { ActivationErrorHandler } from '../../addons/services/activation-error-handler';
import { ConfirmationService } from '../../addons/services/confirmation.service';
import { EventStatusService } from '../../core/account/event-status.service';
import { formatDay, parseMoment } from '../../core/common/dates';
import { mayHaveArrived, readFailure } from '../../core/common/failure-reader';
import { phoneWithCountryCode } from '../../core/common/phone-number';
import { fillText } from '../../core/common/placeholders';
import { HTTP_PATHS } from '../../core/middleware/http-paths';
import { TransporterService } from '../../core/middleware/transporter.service';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { HttpMethod } from '../../core/tables/http';
import { LinkKey } from '../../core/tables/link-key';
import { ConfirmationKind, ModalRole } from '../../core/tables/modal-role';
import { MwProfile } from '../../core/tables/mw-profile';
import { ProcessStatus } from '../../core/tables/process';
import { ServiceOrderField } from '../../core/tables/service-order';
import { OperationResultEvent } from '../../device/analytics/tables/common-event';
import { BlockService } from '../../eok/services/block.service';
import { ToasterType } from '../../kit/toaster/toaster-options';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { BonusGift } from '../tables/bonus';
import { BonusProgrammeService } from './bonus-programme.service';
import { BonusService } from './bonus.service';

const CHANNEL = 'ZUZUDUDURI-APP';
/** The gift can be had again only after some time. */
const GIFT_BLOCKED = 'error.activation.order.gift.blocked';
/** Gifts to the army are thanked for in their own way. */
const ARMY_CATEGORIES: readonly string[] = ['Help the Ukrainian Army', 'Допомога Українській Армії'];

interface Outcome {
  readonly isAccepted: boolean;
  /** There is nothing more to do with the gift. */
  readonly isSettled: boolean;
  /** Ends when the subscriber has read why. */
  readonly explain: () => Observable<unknown>;
}

/** Exchanges bonuses for a gift. */
@Service()
export class BonusExchangeService {
  private readonly blocks = inject(BlockService);
  private readonly bonuses = inject(BonusService);
  private readonly confirmation = inject(ConfirmationService);
  private readonly eventStatus = inject(EventStatusService);
  private readonly failures = inject(ActivationErrorHandler);
  private readonly programme = inject(BonusProgrammeService);
  private readonly session = inject(SessionService);
  private readonly toaster = inject(ToasterService);
  private readonly translate = inject(TranslateService);
  private readonly transporter = inject(TransporterService);
  private readonly wording = inject(WordingService);

  /**
   * Asks for the final word and exchanges. True when there is nothing more to do with this gift now. It waits for the
   * order also when the question was closed meanwhile, so that nobody orders a second time.
   */
  redeem(gift: BonusGift): Observable<boolean> {
    return defer(() => {
      const number = this.session.getSession();
      let isOrdered = false;
      const outcome$ = new AsyncSubject<Outcome>();
      const carryOut = () => {
        isOrdered = true;
        return this.changeBonusProducts(gift).pipe(
          map((): Outcome => ({ isAccepted: true, isSettled: true, explain: () => of(null) })),
          catchError((failure: unknown) => of(this.toOutcome(failure))),
          tap(outcome$),
          map(({ isAccepted }) => isAccepted),
        );
      };
      const isPatriotic = ARMY_CATEGORIES.includes(gift.categories?.name ?? '');
      return this.confirmation.handleAcceptance(gift, ConfirmationKind.BONUS, { isPatriotic }, carryOut).pipe(
        switchMap((result) => {
          if (isOrdered) return outcome$;
          // the yes was meant for the number that was asked
          const isAsked = this.session.getSession() === number;
          const isJoining = result?.event === ModalRole.SUBMIT && isAsked && this.canJoin;
          const explain = () => (isJoining ? this.join() : of(null));
          return of<Outcome>({ isAccepted: false, isSettled: false, explain });
        }),
        switchMap(({ isSettled, explain }) => explain().pipe(map(() => isSettled))),
      );
    });
  }

  private toOutcome(failure: unknown): Outcome {
    const refusal = { isAccepted: false, isSettled: false };
    const { errorKey, body } = readFailure(failure);
    if (errorKey === GIFT_BLOCKED) {
      const { name, link } = this.wording.getWording(LinkKey.BONUS_CHANGE_SERVICE_CODE);
      const text = fillText(link, { date: blockEnd(body['params']) });
      return {
        ...refusal,
        isSettled: true,
        explain: () => this.confirmation.handleWarningModal(name, text),
      };
    }
    // the order has left, and nobody knows what became of it
    if (mayHaveArrived(failure) && !this.wording.findText(errorKey)) {
      const title: string = this.translate.instant('bonuses.exchange-not-known.title');
      const text: string = this.translate.instant('bonuses.exchange-not-known.text');
      return { ...refusal, explain: () => this.confirmation.handleWarningModal(title, text) };
    }
    return { ...refusal, explain: () => this.failures.handleActivationError(failure) };
  }

  /** A barred number was asked to top up, and to nothing else. */
  private get canJoin(): boolean {
    const { blockers } = this.blocks;
    if (!blockers || blockers.bonusProgram) return false;
    return !blockers.graceBarring || this.blocks.isExcludedGraceBarring(blockers);
  }

  /** Gifts are for members; who is none was asked, and wants to be one. */
  private join(): Observable<unknown> {
    return this.programme.activateBonusesProgram().pipe(
      tap(() => {
        const content: string = this.translate.instant('bonus.pending');
        this.toaster.init({ type: ToasterType.SUCCESS, isAnimated: true, content });
      }),
      catchError((failure: unknown) => this.failures.handleActivationError(failure)),
    );
  }

  /** Ends when the bonuses are spent. It fails when they were not, and when nobody knows. */
  private changeBonusProducts(gift: BonusGift): Observable<void> {
    return defer(() => {
      const number = this.session.getSession() ?? '';
      this.bonuses.distrust(number);
      return this.order(gift, number).pipe(
        switchMap((eventId) =>
          this.eventStatus.follow(eventId, OperationResultEvent.BONUSES_REDEEM, undefined, number),
        ),
        switchMap(({ status }) => {
          if (status === ProcessStatus.FAILED) throw new Error('The bonuses were not exchanged');
          return this.bonuses.writeOff(Number(gift.price.cost), number);
        }),
        catchError((failure: unknown) => this.forget(failure, number)),
      );
    });
  }

  private order({ id }: BonusGift, number: string): Observable<string | undefined> {
    const profile = MwProfile.ORDER_GIFT;
    const body = {
      serviceSpecification: { id: profile },
      state: ServiceOrderField.ADD,
      relatedParty: [{ id: phoneWithCountryCode(number), '@referredType': ServiceOrderField.REFERRED_TYPE }],
      serviceCharacteristic: [{ name: ServiceOrderField.GIFT_CODE, value: id }],
    };
    const headers = { profile, Channel: CHANNEL, Accept: 'application/json' };
    const request = { url: HTTP_PATHS.SERVICE_ACTIVATION, headers, body, xDevMode: true };
    return this.transporter.of<{ id?: string }>(HttpMethod.POST, request).pipe(
      take(1),
      map((answer) => {
        if (!answer) throw new Error('The exchange was not sent');
        return answer.id;
      }),
    );
  }

  /** Only a refusal leaves everything as it was. When the answer was lost, the bonuses may be spent. */
  private forget(failure: unknown, number: string): Observable<never> {
    const { status } = readFailure(failure);
    const isRefusal = status >= 400 && status < 500;
    const forgotten$ = isRefusal ? of(undefined) : this.bonuses.forget(number);
    return forgotten$.pipe(switchMap(() => throwError(() => failure)));
  }
}

function blockEnd(params: unknown): string {
  const end = typeof params === 'object' && params && 'blockEndDate' in params && params.blockEndDate;
  if (typeof end !== 'string') return '';
  const moment = parseMoment(end);
  return `${formatDay(moment)} ${moment.toTimeString().slice(0, 5)}`;
}
