import { Component, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { ToolbarType } from '../../../core/tables/appearance';
import { MwProfile } from '../../../core/tables/mw-profile';
import { RoamingCountry } from '../../../core/tables/roaming-country';
import { KeyboardService } from '../../../device/keyboard.service';
import { RkEmptyPageComponent } from '../../../kit/empty-page/rk-empty-page.component';
import { SearchIcon } from '../../../kit/icons/app-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkListItemComponent } from '../../../kit/list-item/rk-list-item.component';
import { RkLongListComponent } from '../../../kit/long-list/rk-long-list.component';
import { RkOutlinedInputComponent } from '../../../kit/outlined-input/rk-outlined-input.component';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { PageComponent } from '../../../shell/page/page.component';
import { SkeletonComponent } from '../../../shell/skeleton/skeleton.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { RoamingService } from '../../services/roaming.service';

/** A line of the list: the list can be long, so that all lines have one height and only those in sight exist. */
interface Row {
  readonly id: string;
  /** The translation key of a heading for the next lines. */
  readonly heading?: string;
  readonly country?: RoamingCountry;
}

/** Where does the journey go? */
@Component({
  selector: 'app-destination',
  imports: [
    ContentTechErrorComponent,
    PageComponent,
    RkEmptyPageComponent,
    RkListItemComponent,
    RkLongListComponent,
    RkOutlinedInputComponent,
    SkeletonComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './destination.component.html',
  styleUrl: './destination.component.scss',
})
export class DestinationComponent {
  private readonly roaming = inject(RoamingService);

  protected readonly emptySearch = inject(CatalogConstants).roamingEmptySearch;
  protected readonly keyboardHeight = toSignal(inject(KeyboardService).keyboardHeight$, {
    requireSync: true,
  });
  protected readonly profile = MwProfile.ROAMING_COUNTRIES;
  protected readonly toolbarType = ToolbarType.ACTIONS;
  protected readonly countries = signal<readonly RoamingCountry[] | null>(null);
  protected readonly isFailed = signal(false);
  protected readonly value = signal('');

  private readonly recentCountries = signal<readonly RoamingCountry[]>([]);
  protected readonly rows = computed(() => {
    const start = this.value().toLowerCase();
    const found = this.countries()?.filter(({ name }) => name.toLowerCase().startsWith(start)) ?? [];
    return [
      ...toRows('products.add-ons.roaming.recent-countries', start ? [] : this.recentCountries()),
      ...toRows('products.add-ons.roaming.all-countries', found),
    ];
  });

  constructor() {
    inject(IconRegistry).registerIcon([SearchIcon]);
  }

  ionViewWillEnter(): void {
    this.getCountries();
  }

  protected getCountries(): void {
    this.isFailed.set(false);
    this.roaming.getCountries().subscribe({
      next: (countries) => {
        if (!countries) return this.isFailed.set(!this.countries());
        this.countries.set(countries);
        this.roaming.getRecentCountries(countries).subscribe((recent) => this.recentCountries.set(recent));
      },
      error: () => this.isFailed.set(!this.countries()),
    });
  }

  protected goToCountry(country: RoamingCountry): void {
    this.roaming.setRecentCountry(country, this.recentCountries());
    this.roaming.open(country);
  }
}

function toRows(heading: string, countries: readonly RoamingCountry[]): Row[] {
  if (!countries.length) return [];
  const rows = countries.map((country) => ({ id: `${heading} ${country.key}`, country }));
  return [{ id: heading, heading }, ...rows];
}
