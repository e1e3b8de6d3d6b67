import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { Observable, Subject, catchError, defer, finalize, forkJoin, map, of, take, tap } from 'rxjs';
import { RelatedPartyService } from '../../core/account/related-party.service';
import { injectOnView } from '../../core/common/on-view';
import { sameNumber } from '../../core/common/phone-number';
import { fillHtml } from '../../core/common/placeholders';
import { Question, QuestionDrawerService } from '../../core/common/question-drawer.service';
import { SessionAccount } from '../../core/session/session-account';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { PatchOp } from '../../core/tables/customer';
import { LinkKey } from '../../core/tables/link-key';
import { ConfirmationKind } from '../../core/tables/modal-role';
import { Routes } from '../../core/tables/routes';
import { BRIDGE } from '../../device/plugins/bridge';
import { WidgetsService } from '../../device/widgets/widgets.service';
import { Blockers } from '../../eok/tables/blockers';
import { FormatPhonePipe } from '../../kit/pipes/format-phone.pipe';
import { homePageTransition } from '../../kit/transitions/home-page.transition';
import { NumberBlockingService } from './number-blocking.service';
import { NumberDetailsState } from './number-details-state';

type Order = Pick<Question, 'type' | 'isDeactivation'> & Required<Pick<Question, 'carryOut'>>;
/** A question and the card of its success. */
type Wordings = readonly [question: LinkKey, success: LinkKey];

const DELETION: Wordings = [LinkKey.DELETE_NUMBER, LinkKey.DELETE_NUMBER_SUCCESS];
const BLOCKING: Wordings = [LinkKey.CONFIRM_BLOCK, LinkKey.FINISH_BLOCK];
const UNBLOCKING: Wordings = [LinkKey.CONFIRM_UNBLOCK, LinkKey.FINISH_UNBLOCK];

/** What changes a number itself, and who is in use. It lives as long as the page of the number. */
@Service({ autoProvided: false })
export class NumberOrdersService {
  /** Whether the page of the number is shown. */
  readonly isOnView = injectOnView();

  private readonly blocking = inject(NumberBlockingService);
  private readonly details = inject(NumberDetailsState);
  private readonly formatPhone = inject(FormatPhonePipe);
  private readonly navigation = inject(NavController);
  private readonly platform = inject(BRIDGE).platform;
  private readonly questions = inject(QuestionDrawerService);
  private readonly relatedParty = inject(RelatedPartyService);
  private readonly session = inject(SessionService);
  private readonly widgets = inject(WidgetsService);
  private readonly wording = inject(WordingService);

  private isUnderWay = false;

  /** Opens the home page of a number, which is in use from now on. */
  async openHome(account: SessionAccount): Promise<void> {
    this.session.setSession(account);
    await this.navigation.navigateRoot(Routes.main.pages.home.url, { animation: homePageTransition });
    this.session.changeSessionTrigger$.next(account);
  }

  /** Takes a number off the account, if its owner says yes. Its page is over then: the owner's number is next. */
  remove(id: string, owner: SessionAccount): void {
    const removed$ = new Subject<void>();
    const closed$ = this.ask(DELETION, id, {
      type: ConfirmationKind.DELETE_NUMBER,
      carryOut: () =>
        this.relatedParty.setPhoneData(PatchOp.REMOVE, { phone: id }).pipe(
          tap(() => {
            this.forget(id, owner);
            removed$.next();
          }),
          map(() => true),
        ),
    });
    // the drawer may be closed before the answer comes
    forkJoin([closed$, removed$.pipe(take(1))]).subscribe(() => {
      if (this.isOnView()) void this.openHome(owner);
    });
  }

  /** Blocks a number, or takes it into use again, if the subscriber says yes. `show` hears what blocks it then. */
  changeBlock(blockers: Blockers, number: string, show: (blockers: Blockers) => void): void {
    const isBlocked = this.blocking.isBlocked(blockers);
    this.ask(
      isBlocked ? UNBLOCKING : BLOCKING,
      number,
      {
        type: ConfirmationKind.BLOCK_NUMBER,
        isDeactivation: isBlocked,
        carryOut: () =>
          this.blocking.change(blockers, number).pipe(
            tap(show),
            map(() => true),
          ),
      },
      'buttons.ok',
    ).subscribe();
  }

  private ask(
    wordings: Wordings,
    id: string,
    { carryOut, ...order }: Order,
    primaryBtn = 'buttons.confirm',
  ): ReturnType<QuestionDrawerService['ask']> {
    const number = this.formatPhone.transform(id).replaceAll(' ', '\u00a0');
    const [question, success] = wordings.map((key) => {
      const { name, link } = this.wording.getWording(key);
      return { title: fillHtml(name, { number }), description: fillHtml(link, { number }) };
    });
    const buttons = { primaryBtn, secondaryBtn: 'buttons.cancel' };
    const closed$ = this.questions.ask({
      ...order,
      carryOut: (closed$) => this.carryOut(() => carryOut(closed$)),
      isDismissible: true,
      confirmationProperties: [
        { ...question, ...buttons, icon: 'warning_hi_light', isStepper: true },
        { ...success, icon: 'check_hi_light', secondaryBtn: 'buttons.ok', isProcessing: true },
      ],
    });
    // who closes the drawer before the answer comes must not order again
    return closed$.pipe(tap(() => this.details.isSpinnerEnabled.set(this.isUnderWay)));
  }

  private carryOut(order: () => Observable<boolean>): Observable<boolean> {
    return defer(() => {
      this.isUnderWay = true;
      return order();
    }).pipe(
      finalize(() => {
        this.isUnderWay = false;
        this.details.isSpinnerEnabled.set(false);
      }),
    );
  }

  private forget(id: string, owner: SessionAccount): void {
    // nothing may be asked for it any more
    if (sameNumber(id, this.session.getSession())) this.session.setSession(owner);
    this.relatedParty
      .deletePhoneData({ id })
      .pipe(catchError(() => of(null)))
      .subscribe((record) => record ?? this.relatedParty.initChanges(true));
    if (this.platform === 'ios') this.widgets.changeNumberMA();
    else this.widgets.deleteNumberMA(id);
  }
}
