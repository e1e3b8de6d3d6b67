/*
 * Edits the filter list of the tab directly through the signal it is given, so each tap takes
 * effect there at once and not only on submit. The list is turned into bubbles, and each bubble
 * hands its filter back to `toggle` when tapped. Both buttons end in `submit`, which closes the
 * drawer with the list as it then is.
 */
import { Component, WritableSignal, computed, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ModalRole } from '../../../core/tables/modal-role';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { ExpensesEvent } from '../../../device/analytics/tables/products-event';
import { RkBubbleComponent } from '../../../kit/bubble/rk-bubble.component';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { DrawerRef } from '../../../kit/drawer/drawer-ref';
import { ExpensesFilter, dropUnfitting, shownCategories } from '../../services/expense-filters';

/** Content of the drawer that narrows the expenses of a month. */
@Component({
  selector: 'app-expenses-filters',
  imports: [RkBubbleComponent, RkButtonComponent, TranslatePipe],
  template: `
    <h3>{{ 'expenses.choice-filter' | translate }}</h3>
    @if (isContainPaidEvents()) {
      <rk-bubble
        rk-primary
        multiple
        [divider]="false"
        [inputItems]="states()"
        (triggerSelection)="toggle($event.filter)"
      />
    }
    <rk-bubble
      rk-primary
      multiple
      [divider]="false"
      [inputItems]="categories()"
      (triggerSelection)="toggle($event.filter)"
    />
    <rk-button rk-primary (triggerClick)="submit()">{{ 'buttons.filter' | translate }}</rk-button>
    <rk-button rk-tertiary [disabled]="!isSelectedFilters()" (triggerClick)="reset()">{{
      'buttons.save-and-close' | translate
    }}</rk-button>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-16);
      padding: var(--space-16) var(--space-16) calc(var(--sab) + var(--space-16));
    }
    h3 {
      font: var(--type-lead);
    }
  `,
})
export class ExpensesFiltersComponent {
  /** The filters of the tab itself, not a copy: when the drawer opens again, they are as they were left. */
  readonly filters = input.required<WritableSignal<readonly ExpensesFilter[]>>();
  readonly isContainPaidEvents = input(false);

  private readonly analytics = inject(AnalyticsService);
  private readonly drawer = inject(DrawerRef);
  /**
   * Stays true after the first tap, so the second button remains enabled even when that tap
   * switched the last filter off.
   */
  private readonly wasTapped = signal(false);

  protected readonly isSelectedFilters = computed(
    () => this.wasTapped() || this.filters()().some(({ value }) => value),
  );
  /**
   * The first two entries of the list are taken as the states, so the order of the list matters.
   */
  protected readonly states = computed(() => toBubbles(this.filters()().slice(0, 2)));
  protected readonly categories = computed(() => toBubbles(shownCategories(this.filters()())));

  /**
   * Finds the filter by identity, so it has to be the very object from the current list. Only that
   * one is replaced by a copy with the opposite value; `dropUnfitting` then gets the whole new
   * list.
   */
  protected toggle(toggled: ExpensesFilter): void {
    this.wasTapped.set(true);
    this.filters().update((filters) =>
      dropUnfitting(
        filters.map((filter) => (filter === toggled ? { ...filter, value: !filter.value } : filter)),
      ),
    );
  }

  /**
   * The template calls this without an argument and so logs FILTER_SUBMIT, while `reset` passes
   * its own event. The drawer closes with the role SUBMIT in both cases.
   */
  protected submit(event: ExpensesEvent = ExpensesEvent.FILTER_SUBMIT): void {
    this.analytics.logEvent(event);
    this.drawer.dismiss({ event: ModalRole.SUBMIT, data: { filters: this.filters()() } });
  }

  /**
   * The filters must be cleared first, because `submit` reads them from the signal. Two events are
   * logged, FILTER_RESET and then FILTER_CLOSE.
   */
  protected reset(): void {
    this.filters().update((filters) => dropUnfitting(filters.map((filter) => ({ ...filter, value: false }))));
    this.analytics.logEvent(ExpensesEvent.FILTER_RESET);
    this.submit(ExpensesEvent.FILTER_CLOSE);
  }
}

/**
 * Carries the filter object itself along, not a copy, or `toggle` would find no match.
 */
function toBubbles(filters: readonly ExpensesFilter[]) {
  return filters.map((filter) => ({ name: filter.key, isActive: filter.value, filter }));
}
