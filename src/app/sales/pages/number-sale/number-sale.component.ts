/*
 * Lists available numbers, narrows them by category, wanted digits and operator code, and saves
 * the one that is picked. A load starts from one stream in the constructor, fed by the width of
 * the choice, by `searches` and by retries. The methods for filtering therefore set their signals
 * first and then trigger `searches`, as `load()` reads the signals at that moment. The filter for
 * the new code works on the loaded list and needs no request. Saving writes the selected number
 * through the sale service and then returns to the sale page, which decides on the next step.
 */
import { Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { Observable, Subject, finalize, merge, switchMap } from 'rxjs';
import { SpinnerService } from '../../../core/bus/spinner.service';
import { onBackButton } from '../../../core/common/back-button';
import { Environment } from '../../../core/common/environment';
import { goBack } from '../../../core/common/go-back';
import { injectOnView } from '../../../core/common/on-view';
import { injectRetries } from '../../../core/common/retries';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { ToolbarType } from '../../../core/tables/appearance';
import { MwProfile } from '../../../core/tables/mw-profile';
import { Routes } from '../../../core/tables/routes';
import { NewSaleEvent } from '../../../device/analytics/tables/sales-event';
import { KeyboardService } from '../../../device/keyboard.service';
import { RkBubbleComponent } from '../../../kit/bubble/rk-bubble.component';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkCardComponent } from '../../../kit/card/rk-card.component';
import { RkEmptyPageComponent } from '../../../kit/empty-page/rk-empty-page.component';
import { RkSkeletonComponent } from '../../../kit/layout/rk-skeleton.component';
import { RkStickyWrapperComponent } from '../../../kit/layout/rk-sticky-wrapper.component';
import { FormatPhonePipe } from '../../../kit/pipes/format-phone.pipe';
import { RkRadioGroupDirective } from '../../../kit/radio/rk-radio-group.directive';
import { RkRadioComponent } from '../../../kit/radio/rk-radio.component';
import { RkToggleComponent } from '../../../kit/toggle/rk-toggle.component';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { AmountPipe } from '../../../shell/money/amount.pipe';
import { PageComponent } from '../../../shell/page/page.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { ANY_DIGITS, searchQueryOf } from '../../components/wanted-digits/wanted-digits';
import { WantedDigitsComponent } from '../../components/wanted-digits/wanted-digits.component';
import { NumberListService } from '../../services/choose/number-list.service';
import { NumberSalePresentationService } from '../../services/choose/number-sale-presentation.service';
import { NewSalePresentationService } from '../../services/order/new-sale-presentation.service';
import { AvailableNumber, NumberCategoryItem } from '../../tables/available-number';

/** Where the buyer of a new number chooses it. */
@Component({
  selector: 'app-number-sale',
  imports: [
    AmountPipe,
    ContentTechErrorComponent,
    FormatPhonePipe,
    PageComponent,
    RkBubbleComponent,
    RkButtonComponent,
    RkCardComponent,
    RkEmptyPageComponent,
    RkRadioComponent,
    RkRadioGroupDirective,
    RkSkeletonComponent,
    RkStickyWrapperComponent,
    RkToggleComponent,
    ToolbarComponent,
    TranslatePipe,
    WantedDigitsComponent,
  ],
  providers: [NumberListService],
  templateUrl: './number-sale.component.html',
  styleUrl: './number-sale.component.scss',
})
export class NumberSaleComponent {
  private readonly catalog = inject(CatalogConstants);
  private readonly isOnView = injectOnView();
  private readonly keyboard = inject(KeyboardService);
  private readonly navigation = inject(NavController);
  private readonly numbers = inject(NumberSalePresentationService);
  private readonly sale = inject(NewSalePresentationService);
  private readonly spinner = inject(SpinnerService);

  protected readonly list = inject(NumberListService);
  protected readonly toolbar = ToolbarType.ACTIONS;
  protected readonly request = MwProfile.AVAILABLE_MSISDNS;
  /**
   * Twelve empty entries, there just to be counted by a loop while the first list is loading.
   */
  protected readonly placeholders = Array.from({ length: 12 });
  protected readonly hint = computed(() => this.catalog.newNumberSelectionInfo()?.link ?? '');
  protected readonly newCode = Environment.newOperatorCode;
  /**
   * Needs both a configured code and the catalog switch, since without a code there is nothing to
   * filter by.
   */
  protected readonly isCodeFilterShown = computed(
    () => !!this.newCode && this.catalog.isShowToggleForNewCode(),
  );

  /**
   * Undefined means that no category was picked, and the list is then loaded without one.
   */
  protected readonly category = signal<NumberCategoryItem | undefined>(undefined);
  protected readonly wanted = signal(ANY_DIGITS);
  protected readonly isNewCodeOnly = signal(false);
  /**
   * What is tapped at the moment, as opposed to `saved`, which holds what was stored earlier.
   * `save()` sends this one.
   */
  protected readonly selected = signal<AvailableNumber | null>(null);
  /** The number that was chosen earlier in this sale. */
  protected readonly saved = signal<AvailableNumber | null>(null);
  protected readonly isSaving = signal(false);

  /**
   * Filters on the device, so toggling the code does not start a search. With a code of `12`, the
   * id `1234567` stays and `3412567` drops out, because the code has to stand at the beginning.
   * Before the first load the result is as empty as the list itself, not an empty array, so the
   * two can be told apart.
   */
  protected readonly shown = computed(() => {
    const numbers = this.list.list();
    return this.isNewCodeOnly() ? numbers?.filter(({ id }) => id.startsWith(this.newCode)) : numbers;
  });
  /**
   * An empty result caused by the code filter gets its own text, as the same search may well have
   * numbers under other codes.
   */
  protected readonly nothingFound = computed(() =>
    this.isNewCodeOnly() ? this.catalog.newNumberEmptyListNewCode() : this.catalog.newNumberEmptyList(),
  );

  /**
   * Carries no value: it says that the list should be loaded again, and the criteria are read from
   * the signals.
   */
  private readonly searches = new Subject<void>();

  constructor() {
    this.numbers.logEvent(NewSaleEvent.PHONES_OPEN);
    // waits for the settings, which may load after the page
    const telling = effect(() => {
      // Reading the signal here makes the effect run again when the setting arrives. Until then it
      // ends at this line.
      if (!this.catalog.isShowDrawerWithNewCode()) return;
      // Destroyed before the drawer is opened, so later changes of the settings cannot open it a
      // second time. The effect first runs after the constructor has assigned `telling`, so the
      // reference is ready.
      telling.destroy();
      // Signals read while the drawer is being opened must not become dependencies of this effect,
      // hence `untracked`.
      untracked(() => this.numbers.handleDrawerNewSaleCode().subscribe());
    });
    this.numbers
      .getAvailableNumber()
      .pipe(takeUntilDestroyed())
      .subscribe((number) => {
        // the buyer may have tapped another number before the stored one was read
        this.selected.update((tapped) => tapped ?? number);
        // Set even if another number was tapped meanwhile, because the back button depends on it.
        this.saved.set(number);
      });
    // `toObservable` emits the present value first, and that starts the first load without any
    // search. Afterwards it emits when the value changes. `switchMap` gives up a load that is
    // still running, so the latest criteria win over a slow earlier answer.
    const isChoiceWide = computed(() => this.numbers.isPayedNumberAvailable);
    merge(toObservable(isChoiceWide), this.searches, injectRetries())
      .pipe(
        switchMap(() => this.load()),
        takeUntilDestroyed(),
      )
      .subscribe();
    // With a number saved earlier there is a sale to go back to. Without one, the back button acts
    // like closing the page.
    onBackButton(() => (this.saved() ? this.goBack() : this.close()));
  }

  /**
   * A number without a known cost counts as 0, so the template and the analytics event both
   * receive a number.
   */
  protected costOf(number: AvailableNumber): number {
    return this.numbers.costOf(number) ?? 0;
  }

  /**
   * The category has to be set before `searches` fires, as the load starts at once and reads it.
   * The wanted digits stay as they are, so both criteria apply together.
   */
  protected selectCategory(category: NumberCategoryItem): void {
    this.category.set(category);
    this.numbers.logEvent(NewSaleEvent.PHONES_FILTER, { title: category.name });
    this.searches.next();
  }

  protected search(): void {
    this.numbers.logEvent(NewSaleEvent.PHONES_SEARCH);
    this.find();
  }

  /**
   * Does the search without the event, for cases that should not be counted as a search by the
   * user. `search()` adds the event and then comes here.
   */
  protected find(): void {
    this.keyboard.close().subscribe();
    this.searches.next();
  }

  protected save(): void {
    const number = this.selected();
    // Nothing happens without a selection or during a save, so a double tap sends one request. The
    // number is kept in a constant, so a later tap cannot change what is logged after the save.
    if (!number || this.isSaving()) return;
    this.isSaving.set(true);
    this.numbers
      .savePayedAvailableNumber(number)
      .pipe(finalize(() => this.isSaving.set(false)))
      .subscribe(() => {
        this.numbers.logEvent(NewSaleEvent.PHONES_SELECT, { title: this.costOf(number) });
        // Clears the title held by the shared sale service before the sale page opens, which shows
        // that same signal.
        this.sale.pageTitle.set('');
        void this.navigation.navigateRoot(Routes.connections.pages.newSale.url, {
          animationDirection: 'forward',
        });
      });
  }

  /**
   * Skipped while another page is in front, so that a back press meant for that page does not move
   * this one.
   */
  protected goBack(): void {
    if (this.isOnView()) void goBack(this.navigation, Routes.connections.pages.newSale.url);
  }

  protected close(): void {
    this.sale.handleCloseModal().subscribe({ error: () => undefined });
  }

  /**
   * Builds one load from the present category and digits. When `switchMap` drops a running load,
   * its `finalize` switches the spinner off before the next call switches it on again, so the
   * spinner stays on for the newer load.
   */
  private load(): Observable<unknown> {
    // only for later loads, as the first one shows placeholders
    this.spinner.spinner = !!this.list.list();
    return this.list
      .load(this.category(), searchQueryOf(this.wanted()))
      .pipe(finalize(() => (this.spinner.spinner = false)));
  }
}
