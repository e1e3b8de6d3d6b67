/*
 * Offers a reconnection card and recommended add-ons below the plan, and handles links that point
 * to one of them. The add-ons come in as an input, while plan and package status come from the
 * TariffState that the surrounding TariffComponent provides. A link acts in two independent ways:
 * a delayed stream scrolls to the section, and an effect opens the named add-on once both the list
 * and the link are there. The link is cleared when it is used, so that it acts once.
 */
import { Component, ElementRef, computed, effect, inject, input, viewChild } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { delay, filter, merge } from 'rxjs';
import { SharedService } from '../../../core/bus/shared.service';
import { whileOnView } from '../../../core/common/on-view';
import { sortByOrder } from '../../../core/common/readers';
import { ServiceCode } from '../../../core/tables/addon';
import { AddonItem } from '../../../core/tables/addon-item';
import { ThemeService } from '../../../device/appearance/theme.service';
import { DeepLinkPath } from '../../../device/links/tables/deep-link-path';
import { RkDashboardCardComponent } from '../../../kit/dashboard-card/rk-dashboard-card.component';
import { RkLabelComponent } from '../../../kit/label/rk-label.component';
import { RkLinkCardComponent } from '../../../kit/link-card/rk-link-card.component';
import { scrollOffsetOf } from '../../services/scroll-point';
import { TariffState } from '../../services/tariff-state';
import { TariffWaysService } from '../../services/tariff-ways.service';

/** Milliseconds after which everything above has loaded, and a link can scroll to its add-on. */
const SCROLL_DELAY = 1500;
/**
 * Passed along with the scroll target as its duration, separate from the wait of SCROLL_DELAY
 * before it.
 */
const SCROLL_DURATION = 100;

/** Extras for the plan: its package before the old one ends, and recommended add-ons. */
@Component({
  selector: 'app-tariff-boost',
  imports: [RkDashboardCardComponent, RkLabelComponent, RkLinkCardComponent, TranslatePipe],
  template: `
    @if (isShown()) {
      <section #section>
        <h2>{{ 'products.current-plan.boost' | translate }}</h2>
        @if (state.reconnectionCard(); as card) {
          <rk-dashboard-card
            rk-accent
            isAccentGradient
            iconName="plans"
            [content]="card.content ?? ''"
            [buttonText]="card.buttonText"
            [buttonTextSecondary]="card.secondaryButtonText"
            [isButtonDisabled]="card.isButtonDisabled"
            [isWorking]="state.isCardBusy()"
            (triggerClick)="state.handleCard(card, $event)"
          />
        }
        @for (addon of recommended(); track addon.id) {
          <rk-label
            rk-recommended
            [title]="'labels.recommended' | translate"
            [isDisabled]="!state.isPackageOffer() || addon.id !== reconnection"
          >
            <rk-link-card
              [title]="addon.name"
              [src]="isDarkTheme ? addon.imageDark : addon.imageLight"
              [additionalInformation]="addon.price.showPrice"
              (click)="open(addon)"
            />
          </rk-label>
        }
        @if (!addons()) {
          @for (placeholder of [1, 2, 3]; track placeholder) {
            <rk-link-card [title]="null" />
          }
        }
      </section>
    }
  `,
  styles: `
    :host(:empty) {
      display: none;
    }
    section {
      display: grid;
      gap: var(--space-12);
    }
    h2 {
      margin-top: var(--space-12);
      font: var(--type-heading);
    }
  `,
})
export class TariffBoostComponent {
  /** The recommended add-ons; null while they load. */
  readonly addons = input.required<readonly AddonItem[] | null>();

  private readonly shared = inject(SharedService);
  private readonly ways = inject(TariffWaysService);
  private readonly section = viewChild<ElementRef<HTMLElement>>('section');
  /**
   * Undefined until the first value arrives, which `followLink` treats like having no link.
   */
  private readonly redirection = toSignal(this.shared.getRedirectUrlData().pipe(whileOnView()));

  protected readonly state = inject(TariffState);
  protected readonly isDarkTheme = inject(ThemeService).isDarkTheme;
  /**
   * Exposed for the template, which leaves the label enabled for this one add-on only, and only
   * during a package offer.
   */
  protected readonly reconnection = ServiceCode.PRP_PPM;

  /**
   * Drops what may not be activated, then orders the rest by priority. The add-on PRP_PPM stays
   * only while the package is active and no reconnection card is shown; otherwise the same way
   * back would be offered twice or out of place. Null counts as an empty list here, so `isShown`
   * has to tell loading from empty by itself.
   */
  protected readonly recommended = computed(() => {
    const isWayBackElsewhere = !!this.state.reconnectionCard() || !this.state.isPackageActive();
    const addons = (this.addons() ?? []).filter(
      ({ id, productCharacteristics }) =>
        productCharacteristics.isAllowedToActivate && !(isWayBackElsewhere && id === ServiceCode.PRP_PPM),
    );
    return sortByOrder(addons, ({ productCharacteristics }) => productCharacteristics.priority);
  });
  /**
   * Hidden during a plan change, and shown with placeholders while the add-ons are null. An empty
   * list hides the section even if there is a reconnection card. If PRP_PPM is the only add-on and
   * the card has displaced it, `recommended` is empty but `addons` has length 1, so the section
   * stays for the card.
   */
  protected readonly isShown = computed(() => {
    if (this.state.isChanging()) return false;
    const isKnown = this.addons() !== null;
    return (
      !isKnown || !!this.recommended().length || (!!this.addons()?.length && !!this.state.reconnectionCard())
    );
  });

  constructor() {
    // Either a query parameter or a fitting link leads to the scroll. Clearing the link later does
    // not cancel it: `delay` has already scheduled the value, and a null target is filtered out by
    // `isMeant`.
    merge(
      inject(ActivatedRoute).queryParams.pipe(filter((params) => !!params['isScrollToBoostSection'])),
      this.shared.getRedirectUrlData().pipe(filter((target) => this.isMeant(target?.name))),
    )
      .pipe(delay(SCROLL_DELAY), whileOnView(), takeUntilDestroyed())
      .subscribe(() => this.scrollHere());
    // An effect, because the list and the link can arrive in either order; it runs again when one
    // of them changes.
    effect(() => this.followLink());
  }

  /**
   * Used by taps and links alike. The plan's id is undefined if no plan is loaded.
   */
  protected open(addon: AddonItem): void {
    this.ways.openAddon(addon, this.state.plan()?.id, this.state.isPackageOffer());
  }

  /** Scrolls to the add-on that a link has named. */
  private followLink(): void {
    const [addons, target] = [this.addons(), this.redirection()];
    // Waits while the list is loading and leaves links meant for other places alone, without
    // clearing them.
    if (!addons || !target || !this.isMeant(target.name)) return;
    // Cleared before the search, so a link to an add-on that is not in the list is used up as
    // well. The search covers all of `addons`, including those that `recommended` leaves out.
    this.shared.setRedirectUrlData(null);
    const addon = addons.find(({ id }) => id === target.value);
    if (addon) this.open(addon);
  }

  private isMeant(name: string | undefined): boolean {
    return name === DeepLinkPath.TARIFF_SERVICES_DETAILS;
  }

  private scrollHere(): void {
    // Read only now, after the delay: the section is absent while `isShown` is false, and then
    // there is nothing to scroll to.
    const section = this.section()?.nativeElement;
    if (!section) return;
    // The point is published through SharedService; this component does not scroll the page
    // itself.
    this.shared.setScrollToPoint({ x: 0, y: scrollOffsetOf(section), duration: SCROLL_DURATION });
  }
}
