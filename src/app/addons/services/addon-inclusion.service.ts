/*
 * Guides the user from an add-on that needs the monthly package to an ordered package. `watchStep`
 * tells what is missing; depending on that step, `activatePackage` asks and orders, or
 * `handlePayment` offers a top-up. Closing the activation question makes `watchStep` work out its
 * step again. A successful activation also stores a reminder and plans a local notification, so
 * that the user comes back for the add-on.
 */
import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Observable, Subject, catchError, combineLatest, defer, map, of, startWith, tap } from 'rxjs';
import { RefillService } from '../../core/account/refill.service';
import { getCacheToNextDayTime } from '../../core/common/kyiv-time';
import { writeAmount } from '../../core/common/numbers';
import { fillHtml } from '../../core/common/placeholders';
import { QuestionDrawerService } from '../../core/common/question-drawer.service';
import { MINUTE_MS } from '../../core/common/times';
import { AskedNumberService } from '../../core/orders/asked-number.service';
import { OrderWordsService } from '../../core/orders/order-words.service';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { StorageService } from '../../core/storage/storage.service';
import { AddonItem } from '../../core/tables/addon-item';
import { ConfirmationStep } from '../../core/tables/confirmation-step';
import { LinkKey } from '../../core/tables/link-key';
import { ModalRole } from '../../core/tables/modal-role';
import { OrderKind } from '../../core/tables/orders';
import { PlanCode } from '../../core/tables/plan';
import { StorageKey } from '../../core/tables/storage-key';
import { TopUpInitializer } from '../../core/tables/top-up-initializer';
import {
  LocalNotificationService,
  ServiceReminder,
} from '../../device/notifications/local-notification.service';
import { NOT_IN_USE, PackageLookService } from '../../diagnostics/services/package-look.service';
import { PpmService } from '../../diagnostics/services/ppm.service';
import { ServicePackageService, isPassed } from '../../diagnostics/services/service-package.service';
import { AcceptanceQuestionService } from './acceptance-question.service';
import { PackageStep, toPackageStep } from './package-step';

/**
 * The wait in minutes before the reminder, on plans that do not renew the package at night.
 */
const REMINDER_MINUTES = 15;
const ICON = 'warning_hi_light';

/** Brings the monthly package back for an add-on that works only with it. */
@Service()
export class AddonInclusionService {
  private readonly acceptance = inject(AcceptanceQuestionService);
  private readonly asked = inject(AskedNumberService);
  private readonly look = inject(PackageLookService);
  private readonly notifications = inject(LocalNotificationService);
  private readonly packages = inject(ServicePackageService);
  private readonly ppm = inject(PpmService);
  private readonly questions = inject(QuestionDrawerService);
  private readonly refill = inject(RefillService);
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);
  private readonly words = inject(OrderWordsService);

  /** The question about the package is closed. */
  private readonly answered$ = new Subject<void>();

  /**
   * What the package needs before the add-on can be ordered; null if nothing. Emits again when the package
   * changes.
   */
  watchStep(): Observable<PackageStep | null> {
    // `startWith` is needed because `combineLatest` stays silent until both sources have emitted;
    // without it no step would come before a question was closed. `orderedAt` is read inside
    // `map`, so each closed question sees its latest value. After an error the stream gives null
    // once and completes.
    return combineLatest([this.ppm.get(), this.answered$.pipe(startWith(undefined))]).pipe(
      map(([info]) => toPackageStep(info, this.packages.orderedAt)),
      // if the package is not known, the order may go: the middleware checks it, too
      catchError(() => of(null)),
    );
  }

  /** Asks whether to activate the package; true once that was ordered. */
  activatePackage(addon: AddonItem): Observable<boolean> {
    // Set while the order is carried out and read when the drawer closes. It stays false if the
    // user cancels or the activation does not pass.
    let isOrdered = false;
    // Read once, so that the order, the search for a change and the check of the view all concern
    // the same number, even if another one is chosen while the drawer is open.
    const number = this.asked.current;
    // Runs when the question is confirmed, not when it is built. `isSuccessTold` is false because
    // the second step of this drawer tells the success itself.
    const activate = (closed$?: Observable<unknown>) =>
      this.packages.activate({ number, isSuccessTold: false, closed$ }).pipe(
        map(isPassed),
        tap((isDone) => {
          isOrdered = isDone;
          if (isDone) this.remind(addon);
        }),
      );
    const offer = { price: this.packages.price, use: NOT_IN_USE };
    // Emits a function instead of telling the change at once: `tell` runs when that function is
    // called. If no change is found, the empty result is passed on as it is.
    const change$ = this.look
      .findChange(number, offer)
      .pipe(map((change) => change && (() => of(void this.look.tell(change)))));
    // Built twice from different wordings: the first asks, the second is shown while the order is
    // processed. The texts of the first also go to `acceptance.numberOf`, which may add lines to
    // the costs.
    const question = this.step(LinkKey.INCLUSIONS_ACT_PPM, addon);
    const success = this.step(LinkKey.INCLUSIONS_ACT_PPM_WAIT, addon);
    // The stream gives its result after the drawer has closed, and `answered$` fires before the
    // caller hears of it. So `watchStep` has already been told when the caller acts on the answer.
    return this.questions
      .ask({
        confirmationProperties: [
          {
            ...question,
            costs: [
              ...this.packages.costs,
              ...this.acceptance.numberOf(number, [question.title ?? '', question.description ?? '']),
            ],
            icon: ICON,
            isStepper: true,
            primaryBtn: 'buttons.activatePPM',
            secondaryBtn: 'buttons.cancel',
          },
          { ...success, icon: 'check_hi_light', secondaryBtn: 'buttons.ok', isProcessing: true },
        ],
        findChange: () => this.words.explainUnknown(OrderKind.PACKAGE, change$),
        carryOut: activate,
        isDismissible: true,
        isWanted: () => this.asked.isOnView(number),
      })
      .pipe(
        // the package was just ordered, and must not be offered again until the plan shows it
        tap(() => this.answered$.next()),
        map(() => isOrdered),
      );
  }

  /** Offers to top up the money that is missing for the package, and names the price of that. */
  handlePayment(addon: AddonItem, cost: number): Observable<void> {
    // The description falls back to an empty text, since `fillHtml` is given it in any case.
    const { title, description = '' } = this.step(LinkKey.INCLUSION_ACT_PPM_TOP_UP, addon);
    // Two amounts are told apart here. With a package price of 100 and 40 missing, the description
    // names 100 and the button 40. If the price is not known or zero, the description names the
    // missing 40 as well.
    const step: ConfirmationStep = {
      title,
      description: fillHtml(description, { cost: writeAmount(this.packages.price || cost) }),
      icon: ICON,
      primaryBtn: this.translate.instant('buttons.top-up-on', { cost: writeAmount(cost) }),
      secondaryBtn: 'buttons.cancel',
    };
    return this.questions.ask({ confirmationProperties: [step], isDismissible: true }).pipe(
      map((result) => {
        // A dismissed or cancelled drawer opens no top-up, but the caller still gets an emission.
        if (result?.event !== ModalRole.SUBMIT) return;
        // this drawer has to close before the top-up can open
        setTimeout(() =>
          this.refill.setTopUpState({ cost, initializer: TopUpInitializer.PPM, isPPMTopUp: true }),
        );
      }),
    );
  }

  /**
   * The `name` of a wording becomes the title, with the add-on's name filled in, and its `link` is
   * used as the description unchanged.
   */
  private step(key: LinkKey, addon: AddonItem): ConfirmationStep {
    const { name, link } = this.wording.getWording(key);
    return { title: fillHtml(name, { addons_name: addon.name }), description: link };
  }

  /**
   * Sets a reminder for the time when the add-on can be ordered. One plan renews its package only at night.
   */
  private remind({ id, name: addonName, templateId }: AddonItem): void {
    // The template's id doubles as the id of the notification, so it has to be a number. An empty
    // text gives 0 and other text gives NaN, and both end here without a reminder.
    const notificationId = Number(templateId);
    if (!notificationId) return;
    const isNightPlan = this.session.getTariffPlan() === PlanCode.MORVEN;
    // Both branches give minutes, which are added to the present time below: 15 plans the
    // notification a quarter of an hour from now.
    const minutes = isNightPlan ? getCacheToNextDayTime(0, 15) : REMINDER_MINUTES;
    const reminder: ServiceReminder = {
      id,
      templateId: notificationId,
      isRead: false,
      isServiceDetail: true,
    };
    // The new reminder is appended, since `set` replaces the whole stored list. It is stored
    // before the notification is requested, and so stays even if that request fails.
    const reminders = this.storage.get<ServiceReminder[]>(StorageKey.SERVICE_NOTIFICATION) ?? [];
    this.storage.set(StorageKey.SERVICE_NOTIFICATION, [...reminders, reminder]);
    const { name, link } = this.wording.getWording(LinkKey.INCLUSION_ACT_REMINDER);
    // A function as the replacement puts the name in literally. As a plain string, a `$&` in the
    // name would be read as a pattern.
    const title = name.replace('{{addons_name}}', () => addonName);
    // `defer` turns an exception thrown by the call into an error of the stream. Without it, the
    // exception would reach the `tap` in `activatePackage` and break the order that has already
    // passed.
    defer(() =>
      this.notifications.generateLocalNotification(
        title,
        link,
        notificationId,
        new Date(Date.now() + minutes * MINUTE_MS),
      ),
    ).subscribe();
  }
}
