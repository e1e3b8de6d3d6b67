import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslateService } from '@ngx-translate/core';
import { NEVER, Observable, Subject, defer, finalize, forkJoin, map, take, tap } from 'rxjs';
import { Blockers } from '../../blocks/tables/blockers';
import { RelatedPartyService } from '../../core/account/related-party.service';
import { injectOnView } from '../../core/common/on-view';
import { fillHtml } from '../../core/common/placeholders';
import { Question, QuestionDrawerService } from '../../core/common/question-drawer.service';
import { Order } from '../../core/orders/order';
import { OrderLedgerService } from '../../core/orders/order-ledger.service';
import { OrderWordsService } from '../../core/orders/order-words.service';
import { SessionAccount } from '../../core/session/session-account';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { PatchOp } from '../../core/tables/customer';
import { LinkKey } from '../../core/tables/link-key';
import { ConfirmationKind } from '../../core/tables/modal-role';
import { OrderKind } from '../../core/tables/orders';
import { Routes } from '../../core/tables/routes';
import { FormatPhonePipe } from '../../kit/pipes/format-phone.pipe';
import { homePageTransition } from '../../kit/transitions/home-page.transition';
import { NumberBlockingService } from './number-blocking.service';
import { NumberDetailsState } from './number-details-state';

/** The wording of a question, and that of the card after its success. */
type Wordings = readonly [question: LinkKey, success: LinkKey];

const DELETION: Wordings = [LinkKey.DELETE_NUMBER, LinkKey.DELETE_NUMBER_SUCCESS];
const BLOCKING: Wordings = [LinkKey.CONFIRM_BLOCK, LinkKey.FINISH_BLOCK];
const UNBLOCKING: Wordings = [LinkKey.CONFIRM_UNBLOCK, LinkKey.FINISH_UNBLOCK];

/** Removes or blocks a number, and takes another one into use. Lives as long as the page of the number. */
@Service({ autoProvided: false })
export class NumberOrdersService {
  /** Whether the page of the number is on screen. */
  readonly isOnView = injectOnView();

  private readonly blocking = inject(NumberBlockingService);
  private readonly details = inject(NumberDetailsState);
  private readonly formatPhone = inject(FormatPhonePipe);
  private readonly ledger = inject(OrderLedgerService);
  private readonly navigation = inject(NavController);
  private readonly questions = inject(QuestionDrawerService);
  private readonly relatedParty = inject(RelatedPartyService);
  private readonly session = inject(SessionService);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);
  private readonly words = inject(OrderWordsService);

  private isUnderWay = false;

  /** Takes the number into use and opens its home page. */
  async openHome(account: SessionAccount): Promise<void> {
    this.session.setSession(account);
    await this.navigation.navigateRoot(Routes.main.pages.home.url, { animation: homePageTransition });
    this.session.changeSessionTrigger$.next(account);
  }

  /** Removes a number from the account if the subscriber says yes, and then leads to the owner's number. */
  remove(id: string, owner: SessionAccount): void {
    const removed$ = new Subject<void>();
    const order = {
      kind: OrderKind.REMOVAL,
      number: id,
      name: this.translate.instant('orders.removal') as string,
      isHarmless: true,
      send: () => this.relatedParty.setPhoneData(PatchOp.REMOVE, { phone: id }).pipe(map(() => ({}))),
    };
    const closed$ = this.ask(DELETION, order, { type: ConfirmationKind.DELETE_NUMBER }, () =>
      removed$.next(),
    );
    // waits for both, as the drawer may be closed before the answer comes
    forkJoin([closed$, removed$.pipe(take(1))]).subscribe(() => {
      if (this.isOnView()) void this.openHome(owner);
    });
  }

  /** Blocks a number, or takes it into use again, if the subscriber says yes. `show` hears what blocks it then. */
  changeBlock(blockers: Blockers, number: string, show: (blockers: Blockers) => void): void {
    const isDeactivation = this.blocking.isBlocked(blockers);
    const { order, changed } = this.blocking.toOrder(blockers, number);
    this.ask(
      isDeactivation ? UNBLOCKING : BLOCKING,
      order,
      { type: ConfirmationKind.BLOCK_NUMBER, isDeactivation },
      () => show(changed),
      'buttons.ok',
    ).subscribe();
  }

  private ask(
    wordings: Wordings,
    order: Order,
    about: Pick<Question, 'type' | 'isDeactivation'>,
    onAccepted: () => void,
    primaryBtn = 'buttons.confirm',
  ): ReturnType<QuestionDrawerService['ask']> {
    const number = this.formatPhone.inText(order.number);
    const [question, success] = wordings.map((key) => {
      const { name, link } = this.wording.getWording(key);
      return { title: fillHtml(name, { number }), description: fillHtml(link, { number }) };
    });
    const buttons = { primaryBtn, secondaryBtn: 'buttons.cancel' };
    const closed$ = this.questions.ask({
      ...about,
      carryOut: (closed$) =>
        this.carryOut(order, closed$).pipe(tap((isAccepted) => isAccepted && onAccepted())),
      isDismissible: true,
      confirmationProperties: [
        { ...question, ...buttons, icon: 'warning_hi_light', isStepper: true },
        { ...success, icon: 'check_hi_light', secondaryBtn: 'buttons.ok', isProcessing: true },
      ],
    });
    // while the order is still under way the page stays covered, or somebody could order again
    return closed$.pipe(tap(() => this.details.isSpinnerEnabled.set(this.isUnderWay)));
  }

  /** Sends the order. The page of the number waits for its end, even if the question was closed before. */
  private carryOut(order: Order, closed$: Observable<unknown> = NEVER): Observable<boolean> {
    return defer(() => {
      this.isUnderWay = true;
      let isClosed = false;
      closed$.pipe(take(1)).subscribe(() => (isClosed = true));
      return this.ledger.place(order).pipe(
        map((end) => {
          if (isClosed) this.words.tell({ ...order, details: order }, end);
          else if (end.state !== 'accepted') this.words.explain(order.kind, end).subscribe();
          return end.state === 'accepted';
        }),
      );
    }).pipe(
      finalize(() => {
        this.isUnderWay = false;
        this.details.isSpinnerEnabled.set(false);
      }),
    );
  }
}
