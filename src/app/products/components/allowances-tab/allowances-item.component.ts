/*
 * Turns one allowance bucket into what its row shows. Title, end, colour and directions are all
 * computed from the `counter` input, so a new bucket renews them together; the directions also
 * depend on a setting of the catalogue. The colour ends up as a class on the host element, where
 * the styles can use it.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { formatInKyiv } from '../../../core/common/kyiv-time';
import { CatalogService } from '../../../core/settings/catalog.service';
import { AllowanceBucket, CounterCategory, CounterUnit } from '../../../core/tables/counters';
import { SettingKey } from '../../../core/tables/setting-key';
import { LanguageService } from '../../../device/appearance/language.service';
import { RkBadgeType } from '../../../kit/button/rk-badge-type';
import { RkBadgeComponent } from '../../../kit/button/rk-badge.component';
import { RkIconButtonComponent } from '../../../kit/button/rk-icon-button.component';
import { RkProgressBarComponent } from '../../../kit/progress-bar/rk-progress-bar.component';
import { counterColor } from '../../../shell/counters/counter-colors';
import { ExpirationPipe } from '../../../shell/counters/expiration.pipe';
import { GbToMbPipe } from '../../../shell/counters/gb-to-mb.pipe';
import { IsCounterMaximumPipe } from '../../../shell/counters/is-counter-maximum.pipe';
import { NotUnlimitedPipe } from '../../../shell/counters/not-unlimited.pipe';
import { UnitsFormatterPipe } from '../../../shell/counters/units-formatter.pipe';
import { AnimationOnScrollDirective } from '../../../shell/motion/animation-on-scroll.directive';
import { directionsOf } from '../../services/counter-directions';

/** One counter: what is left of it, of how much, and until when. */
@Component({
  selector: 'app-allowances-item',
  imports: [
    AnimationOnScrollDirective,
    ExpirationPipe,
    GbToMbPipe,
    IsCounterMaximumPipe,
    NotUnlimitedPipe,
    RkBadgeComponent,
    RkIconButtonComponent,
    RkProgressBarComponent,
    TranslatePipe,
    UnitsFormatterPipe,
  ],
  templateUrl: './allowances-item.component.html',
  styleUrl: './allowances-item.component.scss',
  host: { '[class]': 'color()' },
})
export class AllowancesItemComponent {
  readonly counter = input.required<AllowanceBucket>();
  /** Asks to show where the counter is valid. Carries the keys of the texts with countries or networks. */
  readonly showInfo = output<readonly string[]>();

  private readonly catalog = inject(CatalogService);

  /**
   * Called once, at creation, so this is a plain value and not a signal.
   */
  protected readonly isEnglish = inject(LanguageService).isEnglishLanguage();
  protected readonly gigabytes = CounterUnit.GB;
  protected readonly soon = RkBadgeType.NEUTRAL;
  protected readonly color = computed(() => counterColor(this.counter().categoryType));
  /**
   * Internet counters are titled by their name, all others by their description: a minutes bucket
   * with name 'A' and description 'B' shows 'B'.
   */
  protected readonly title = computed(() => {
    const { categoryType, name, description } = this.counter();
    return categoryType === CounterCategory.INTERNET ? name : description;
  });
  /**
   * A bucket without a validity period, or with an open end, passes an empty text to the formatter
   * instead of undefined. The result is in Kyiv time, whatever the time zone of the device.
   */
  protected readonly end = computed(() =>
    formatInKyiv(this.counter().validFor?.endDateTime ?? '', 'dd.MM.yyyy HH:mm'),
  );
  /**
   * The setting is read inside the computation and not kept in a field, so it is looked up again
   * whenever the directions are computed.
   */
  protected readonly directions = computed(() =>
    directionsOf(this.counter(), this.catalog.settings()[SettingKey.COUNTER_DIRECTION]),
  );
}
