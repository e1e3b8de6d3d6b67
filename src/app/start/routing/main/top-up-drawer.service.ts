import { DestroyRef, Injector, Service, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationStart, Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import {
  EMPTY,
  Observable,
  catchError,
  defaultIfEmpty,
  defer,
  distinctUntilChanged,
  exhaustMap,
  filter,
  finalize,
  map,
  merge,
  of,
  skip,
  switchMap,
  takeUntil,
  tap,
  timeout,
  timer,
} from 'rxjs';
import { OpenTopUp, RefillService } from '../../../core/account/refill.service';
import { RelatedPartyEntry } from '../../../core/account/related-party';
import { RelatedPartyService } from '../../../core/account/related-party.service';
import { TopUpWorksService } from '../../../core/account/top-up-works.service';
import { SharedService } from '../../../core/bus/shared.service';
import { phoneWithCountryCode } from '../../../core/common/phone-number';
import { OWN_NUMBER } from '../../../core/session/session-account';
import { SessionService } from '../../../core/session/session.service';
import { StorageService } from '../../../core/storage/storage.service';
import { OTHER_NUMBER_CONTACT } from '../../../core/tables/menus';
import { Routes } from '../../../core/tables/routes';
import { StorageKey } from '../../../core/tables/storage-key';
import { ModuleDrawerInjectorService } from '../../../kit/drawer/module-drawer-injector.service';

/** Milliseconds in which the notice about technical works does not show again. */
const REST = 1000;
/** Milliseconds that the drawer waits for the other numbers of the account. */
const NUMBERS_LIMIT = 1500;

/** Opens the top-up whenever a screen asks for it. */
@Service({ autoProvided: false })
export class TopUpDrawerService {
  private readonly destroyRef = inject(DestroyRef);
  private readonly drawers = inject(ModuleDrawerInjectorService);
  private readonly injector = inject(Injector);
  private readonly refill = inject(RefillService);
  private readonly relatedParty = inject(RelatedPartyService);
  private readonly router = inject(Router);
  private readonly session = inject(SessionService);
  private readonly shared = inject(SharedService);
  private readonly storage = inject(StorageService);
  private readonly translate = inject(TranslateService);
  private readonly works = inject(TopUpWorksService);

  start(): void {
    this.refill
      .getTopUpState()
      .pipe(
        // 0 comes from pages that do not know yet how much is missing
        filter(({ cost }) => cost === null || !!cost),
        exhaustMap((request) => this.open(request).pipe(catchError(() => EMPTY))),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe();
    // an amount that was missing on one number must not be suggested for another
    this.session.selectedAccount$
      .pipe(
        map(() => this.session.getSession()),
        distinctUntilChanged(),
        skip(1),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe(() => this.refill.clearTopUpValue());
  }

  private open(request: OpenTopUp): Observable<unknown> {
    if (this.works.isOn) return this.explainWorks();
    this.refill.isOpening.set(true);
    return this.isOrdinary().pipe(
      // without a top-up there will be no payment: whoever waits for one has to know
      tap((isOrdinary) => isOrdinary || this.shared.setPaymentStatus(false)),
      filter(Boolean),
      switchMap(() => this.getNumbers()),
      switchMap((phones) => this.show(request, phones)),
      // the code of the payments could not be loaded
      catchError(() => this.explainWorks()),
      finalize(() => this.refill.isOpening.set(false)),
    );
  }

  /** Asks a subscriber with an unfinished contract what to pay for. False means the contract. */
  private isOrdinary(): Observable<boolean> {
    const card = StorageKey.PRP_TO_POP_RESUMPTION_NOTIFY_CARD;
    const traces = [StorageKey.MIGRATION_RESUMPTION, card, `${this.session.getParentSession()}.${card}`];
    if (!traces.some((key) => this.storage.get(key))) return of(true);
    const { url } = Routes.connections.pages.prpToPopMigration;
    const opened$ = this.router.events.pipe(
      filter((event) => event instanceof NavigationStart && event.url.startsWith(url)),
    );
    return defer(() => import('../../../migration/services/migration-resumption.service')).pipe(
      map(({ MigrationResumptionService }) => this.injector.get(MigrationResumptionService)),
      switchMap((migration) => migration.chooseTopUp()),
      catchError(() => of(true)),
      // the question is closed if the subscriber opens the contract meanwhile
      takeUntil(opened$),
      defaultIfEmpty(false),
    );
  }

  private show(request: OpenTopUp, phones: RelatedPartyEntry[]): Observable<unknown> {
    const { cost: ppmCost, initializer, accountNumber, contact, isPPMTopUp, analyticsProperties } = request;
    this.refill.isOpening.set(false);
    return this.drawers
      .initRefill({
        isDismissible: false,
        isAdaptiveHeightAvailable: false,
        bindings: { phones, ppmCost, initializer, accountNumber, contact, isPPMTopUp, analyticsProperties },
      })
      .pipe(tap(() => this.refill.clearTopUpValue()));
  }

  /** The numbers of the account, or only the one in use if they do not come, then "other number". */
  private getNumbers(): Observable<RelatedPartyEntry[]> {
    const other = { ...OTHER_NUMBER_CONTACT, text: this.translate.instant('buttons.select-another-number') };
    return this.relatedParty.getParentData().pipe(
      map((account) => account?.relatedParty),
      timeout({ first: NUMBERS_LIMIT }),
      catchError(() => of(undefined)),
      map((phones) => [...(phones ?? [this.activeNumber()]), other]),
    );
  }

  private activeNumber(): RelatedPartyEntry {
    const { isParentSession, selectedAccount$ } = this.session;
    const text = isParentSession ? this.translate.instant(OWN_NUMBER) : selectedAccount$.value?.text;
    return { id: phoneWithCountryCode(this.session.getSession()), text };
  }

  private explainWorks(): Observable<unknown> {
    const notice$ = this.works.explain().pipe(
      finalize(() => {
        // the amount must not be suggested for the next top-up
        this.refill.clearTopUpValue();
        this.shared.setPaymentStatus(false);
      }),
    );
    return merge(notice$, timer(REST));
  }
}
