/*
 * Reacts to three streams of the error handler: one puts the session back on the parent number,
 * the others open a question drawer about withdrawn access or about some other error. Nothing is
 * followed until start() is called, and its subscriptions end when the service is destroyed. The
 * access flag links the two drawer streams, so that a refusal arriving during the explanation does
 * not open a second drawer. Lost access also clears the known numbers, in memory first and then in
 * the database, before a change is announced.
 */
import { DestroyRef, Service, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavController } from '@ionic/angular/common';
import { TranslateService } from '@ngx-translate/core';
import { Observable, catchError, delay, exhaustMap, filter, finalize, last, of, tap } from 'rxjs';
import { RelatedPartyService } from '../../../core/account/related-party.service';
import { MessengerService } from '../../../core/bus/messenger.service';
import { fillHtml, fillText } from '../../../core/common/placeholders';
import { Question, QuestionDrawerService } from '../../../core/common/question-drawer.service';
import { ErrorHandlerService } from '../../../core/middleware/error-handler.service';
import { SessionService } from '../../../core/session/session.service';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { WordingService } from '../../../core/settings/wording.service';
import { DbService } from '../../../core/storage/db.service';
import { ApiErrorKey } from '../../../core/tables/api-error-key';
import { ModalRole } from '../../../core/tables/modal-role';
import { MwProfile } from '../../../core/tables/mw-profile';
import { Routes } from '../../../core/tables/routes';
import { PushNotificationService } from '../../../device/notifications/push-notification.service';
import { PushActionCode } from '../../../device/notifications/tables/push-action-code';
import { WidgetsService } from '../../../device/widgets/widgets.service';
import { FormatPhonePipe } from '../../../kit/pipes/format-phone.pipe';

const RETURN_DELAY = 400;
const NO_ACCESS: string = ApiErrorKey.UAA_RELATED_PARTY_NO_ACCESS_TO_MY_TARNELLO;
const CLOSABLE = { isDismissible: true, isFill: true };

/** Brings the subscriber back to the own number when another one may no longer be viewed, and says why. */
@Service({ autoProvided: false })
export class OwnerReturnService {
  private readonly constants = inject(CatalogConstants);
  private readonly db = inject(DbService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly errors = inject(ErrorHandlerService);
  private readonly formatPhone = inject(FormatPhonePipe);
  private readonly messenger = inject(MessengerService);
  private readonly navigation = inject(NavController);
  private readonly push = inject(PushNotificationService);
  private readonly questions = inject(QuestionDrawerService);
  private readonly relatedParty = inject(RelatedPartyService);
  private readonly session = inject(SessionService);
  private readonly translate = inject(TranslateService);
  private readonly widgets = inject(WidgetsService);
  private readonly wording = inject(WordingService);

  /** The subscriber is being told that a number is no longer accessible. */
  private isAccessExplained = false;

  start(): void {
    this.follow(
      this.errors.setParentSession$.pipe(
        filter(Boolean),
        delay(RETURN_DELAY),
        tap(() => {
          // The parent id is read after the 400 ms delay, so it is the one valid at that moment.
          // Without an id the session stays as it is, but the signal is still reset. The false
          // sent here comes back through the same stream and is stopped by filter(Boolean), so it
          // starts no loop. The text is a translation key, not a finished label.
          const id = this.session.getParentSession();
          if (id) this.session.setSession({ id, text: 'my-numbers.my-number' });
          this.errors.setParentSession$.next(false);
        }),
      ),
    );
    // Forgetting stands before exhaustMap on purpose of order: if a second number is reported
    // while the first drawer is open, the numbers are cleared again, but no second drawer opens.
    this.follow(
      this.errors.changeSessionModal$.pipe(
        tap(() => this.forgetNumbers()),
        exhaustMap((number) => this.explainWithdrawnAccess(number)),
      ),
    );
    // A no-access key clears the numbers even when the filter then drops it. While the flag is
    // set, such a key ends there, whereas another key goes on to explainError. The exhaustMap here
    // is separate from the one above, so it ignores keys just while a drawer of this stream is
    // open.
    this.follow(
      this.errors.error$.pipe(
        tap((key) => key === NO_ACCESS && this.forgetNumbers()),
        // several requests for the number are refused at the same time, but this is explained only once
        filter((key) => key !== NO_ACCESS || !this.isAccessExplained),
        exhaustMap((key) => this.explainError(key)),
      ),
    );
  }

  private explainWithdrawnAccess(number: string): Observable<unknown> {
    // Set before the drawer is requested, so refusals that arrive meanwhile already see it. The
    // finalize below resets it on completion, on failure and on unsubscribing alike.
    this.isAccessExplained = true;
    // The defaults keep the drawer usable when the catalog has no such entry: title and
    // description are then empty. Here link holds the body text, not an address.
    const { name = '', link = '' } = this.constants.changeSessionModal() ?? {};
    const phone = this.formatPhone.inText(number);
    this.messenger.setMessageView('');
    // The placeholder is wrapped in bold before it is filled, so the formatted phone number ends
    // up inside the bold part.
    return this.ask({
      icon: 'logout_hi_light',
      title: name,
      description: fillHtml(link.replaceAll('{{number}}', '<b>{{number}}</b>'), { number: phone }),
      primaryBtn: 'buttons.send-request-for-adding',
      secondaryBtn: 'buttons.ok',
    }).pipe(
      tap((result) => {
        // The own number is announced whichever way the question was answered. Just a submit goes
        // on to the adding of the number, and a missing result counts as no.
        this.tellOwnNumber();
        if (result?.event === ModalRole.SUBMIT) void this.askToAddAgain();
      }),
      finalize(() => (this.isAccessExplained = false)),
    );
  }

  private explainError(key: string): Observable<unknown> {
    const { name, link } = this.wording.getWording(key);
    return this.ask({
      icon: 'warning_hi_light',
      title: name,
      description: link,
      secondaryBtn: 'buttons.ok',
    }).pipe(tap(() => this.messenger.setMessageView('')));
  }

  private ask(step: Question['confirmationProperties'][number]): ReturnType<QuestionDrawerService['ask']> {
    return this.questions.ask({ confirmationProperties: [step] }, CLOSABLE);
  }

  private tellOwnNumber(): void {
    const number = this.translate.instant('my-numbers.my-number');
    const text = fillText(this.translate.instant('session-changing-notification.profile'), { number });
    this.messenger.setMessageView(text, 'user');
  }

  /** Forgets the known list of numbers, as the account has one less now. */
  private forgetNumbers(): void {
    // The change is announced after the deletion has ended, so that whoever reloads then does not
    // find the old row. A failed deletion becomes false and is announced as well, and so is one
    // that completes without a value, because last() turns that into an error.
    this.relatedParty.resetMemory();
    this.widgets.changeNumberMA();
    const row = `${this.session.getParentSession()}.${MwProfile.RELATED_PARTY}`;
    this.db
      .delete(row)
      .pipe(
        last(),
        catchError(() => of(false)),
      )
      .subscribe(() => this.relatedParty.initChanges(true));
  }

  private async askToAddAgain(): Promise<void> {
    // The action is set after the navigation promise has settled, so it does not run ahead of the
    // move to the home page.
    await this.navigation.navigateRoot(Routes.main.pages.home.url);
    this.push.setActionsSubject({ type: PushActionCode.ADD_ACCOUNT });
  }

  private follow(stream: Observable<unknown>): void {
    stream.pipe(takeUntilDestroyed(this.destroyRef)).subscribe();
  }
}
