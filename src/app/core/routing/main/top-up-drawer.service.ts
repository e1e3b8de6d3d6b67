import { DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import { Observable, catchError, exhaustMap, filter, map, of, switchMap, tap, timer } from 'rxjs';
import { ModuleDrawerInjectorService } from '../../../kit/drawer/module-drawer-injector.service';
import { OpenTopUp, RefillService } from '../../account/refill.service';
import { RelatedPartyEntry } from '../../account/related-party';
import { RelatedPartyService } from '../../account/related-party.service';
import { QuestionDrawerService } from '../../common/question-drawer.service';
import { CatalogConstants } from '../../settings/catalog-constants';
import { OTHER_NUMBER_CONTACT } from '../../tables/menus';
import { SettingValue } from '../../tables/setting-key';

/** A second tap must not open a second drawer. */
const REST = 1000;

/** Opens the top-up whenever a screen asks for it. */
@Injectable()
export class TopUpDrawerService {
  private readonly constants = inject(CatalogConstants);
  private readonly destroyRef = inject(DestroyRef);
  private readonly drawers = inject(ModuleDrawerInjectorService);
  private readonly questions = inject(QuestionDrawerService);
  private readonly refill = inject(RefillService);
  private readonly relatedParty = inject(RelatedPartyService);
  private readonly translate = inject(TranslateService);

  start(): void {
    this.refill
      .getTopUpState()
      .pipe(
        filter(({ cost }) => cost !== 0),
        exhaustMap((request) => {
          this.open(request)
            .pipe(takeUntilDestroyed(this.destroyRef))
            .subscribe({ error: () => undefined });
          return timer(REST);
        }),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe();
  }

  private open(request: OpenTopUp): Observable<unknown> {
    if (this.constants.topUpTechScreen() === SettingValue.TRUE) return this.explainWorks();
    return this.getNumbers().pipe(
      switchMap((phones) => this.show(request, phones)),
      // without the payments there is nothing to open
      catchError(() => this.explainWorks()),
    );
  }

  private show(request: OpenTopUp, phones: RelatedPartyEntry[]): Observable<unknown> {
    const { cost: ppmCost, initializer, accountNumber, contact, isPPMTopUp, analyticsProperties } = request;
    return this.drawers
      .initRefill({
        isDismissible: false,
        isAdaptiveHeightAvailable: false,
        bindings: { phones, ppmCost, initializer, accountNumber, contact, isPPMTopUp, analyticsProperties },
      })
      .pipe(tap(() => this.refill.clearTopUpValue()));
  }

  /** The account's numbers, and "other number" as the last one. */
  private getNumbers(): Observable<RelatedPartyEntry[]> {
    const other = { ...OTHER_NUMBER_CONTACT, text: this.translate.instant('buttons.select-another-number') };
    return this.relatedParty.getParentData().pipe(
      map((account) => [...(account?.relatedParty ?? []), other]),
      catchError(() => of([other])),
    );
  }

  private explainWorks(): Observable<unknown> {
    const { name, link } = this.constants.topUpTechScreenModal() ?? {};
    return this.questions.ask(
      {
        confirmationProperties: [
          { icon: 'tech_work_hi_light', title: name, description: link, secondaryBtn: 'buttons.ok' },
        ],
      },
      { isDismissible: true },
    );
  }
}
