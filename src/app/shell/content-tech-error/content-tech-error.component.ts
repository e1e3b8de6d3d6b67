import { Component, DestroyRef, OnInit, computed, inject, input, model, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SECOND_MS } from '../../core/common/times';
import { ContentTechScreenService } from '../../core/middleware/content-tech-screen.service';
import { WordingService } from '../../core/settings/wording.service';
import { StorageService } from '../../core/storage/storage.service';
import { LinkKey } from '../../core/tables/link-key';
import { RefreshIcon } from '../../kit/icons/app-icons';
import { IconRegistry } from '../../kit/icons/icon-registry';
import { RkIconComponent } from '../../kit/icons/rk-icon.component';
import { RkImageComponent } from '../../kit/image/rk-image.component';
import { TechScreenType } from './tech-screen-type';

/** The tries of one load that failed again and again, as they are kept in the storage. */
interface TechScreenRefreshRecord {
  readonly count: number;
  /** For how many milliseconds the button is locked if the load fails again. */
  readonly timeout: number;
}

const SHORT_LOCK = 5 * SECOND_MS;
const LONG_LOCK = 60 * SECOND_MS;
/** After that many tries the lock is a long one. */
const QUICK_TRIES = 2;

/**
 * Stands in place of content that could not be loaded, and lets the subscriber try again, though not too often:
 * `<app-content-tech-error [requestName]="MwProfile.SERVICES" [(techError)]="isFailed" />`.
 */
@Component({
  selector: 'app-content-tech-error',
  imports: [RkIconComponent, RkImageComponent, TranslatePipe],
  templateUrl: './content-tech-error.component.html',
  styleUrl: './content-tech-error.component.scss',
  host: { role: 'status', '[class]': 'typeTechScreen()' },
})
export class ContentTechErrorComponent implements OnInit {
  readonly typeTechScreen = input(TechScreenType.CONTENT);
  /** The load that failed: its profile, or another name of it. */
  readonly requestName = input.required<string>();
  /** The screen shows the block while this is true. */
  readonly techError = model(true);

  private readonly destroyRef = inject(DestroyRef);
  private readonly storage = inject(StorageService);
  private readonly techScreen = inject(ContentTechScreenService);
  private readonly wording = inject(WordingService);

  /** Screen readers read the error aloud when a new try has failed too. */
  protected isTriedAgain = false;
  protected readonly texts = computed(() => this.wording.getWording(LinkKey.INTEGRATION_POINT_ERROR_MAIN));
  protected readonly image = computed(() =>
    this.typeTechScreen() === TechScreenType.FULL ? 'warning_hi_dark' : 'warning_hi_light',
  );
  /** Seconds until the button can be used; 0 when it can. */
  protected readonly secondsLeft = signal(0);

  constructor() {
    inject(IconRegistry).registerIcon([RefreshIcon]);
  }

  ngOnInit(): void {
    const record = this.record;
    this.isTriedAgain = !!record?.count;
    if (record?.count) this.lock(record);
  }

  protected refresh(): void {
    const count = (this.record?.count ?? 0) + 1;
    this.storage.set(this.key, { count, timeout: count > QUICK_TRIES ? LONG_LOCK : SHORT_LOCK });
    this.techScreen.areFiguresMissing.set(false);
    // hides this error before the load starts: one that fails at once has to show it again
    this.techError.set(false);
    this.techScreen.setHandleRefresh(true);
  }

  private lock({ count, timeout }: TechScreenRefreshRecord): void {
    this.secondsLeft.set(timeout / SECOND_MS);
    const countdown = setInterval(() => this.secondsLeft.update((seconds) => seconds - 1), SECOND_MS);
    this.destroyRef.onDestroy(() => clearInterval(countdown));
    // a timer of its own: the lock has to end even if the component is gone by then
    setTimeout(() => {
      clearInterval(countdown);
      this.secondsLeft.set(0);
      if (count > QUICK_TRIES) this.storage.remove(this.key);
    }, timeout);
  }

  private get record(): TechScreenRefreshRecord | null {
    return this.storage.get(this.key);
  }

  private get key(): string {
    return `techScreen.${this.requestName()}`;
  }
}
