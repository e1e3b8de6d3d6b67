import { CdkDrag, CdkDragDrop, CdkDropList, moveItemInArray } from '@angular/cdk/drag-drop';
import {
  Component,
  DOCUMENT,
  DestroyRef,
  ElementRef,
  Injector,
  afterNextRender,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
  viewChildren,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { onBackButton } from '../../../core/common/back-button';
import { CounterZoneGroup } from '../../../core/tables/counters';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { CountersEvent } from '../../../device/analytics/tables/home-event';
import { RkIconButtonComponent } from '../../../kit/button/rk-icon-button.component';
import { RkCardComponent } from '../../../kit/card/rk-card.component';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { CheckIcon, CloseIcon } from '../../../kit/icons/kit-icons';
import { AppAnimations } from '../../../kit/motion/app-animations';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { CountersOrderService } from '../../services/counters-order.service';
import { CountersDetailsComponent } from '../counters-details/counters-details.component';
import { popUp, slideFromTop } from './sorting-animations';

/** Covers the page with one card for each zone, to be dragged into the order in which the home page shows them. */
@Component({
  selector: 'app-counters-sorting',
  imports: [
    CdkDrag,
    CdkDropList,
    CountersDetailsComponent,
    RkCardComponent,
    RkIconButtonComponent,
    RkMotionDirective,
    TranslatePipe,
  ],
  templateUrl: './counters-sorting.component.html',
  styleUrl: './counters-sorting.component.scss',
})
export class CountersSortingComponent {
  readonly counters = input<readonly CounterZoneGroup[]>([]);
  readonly title = input('');
  readonly triggerClose = output();
  readonly triggerSave = output();

  private readonly analytics = inject(AnalyticsService);
  private readonly injector = inject(Injector);
  private readonly order = inject(CountersOrderService);

  protected readonly fade = AppAnimations.opacityTrigger;
  protected readonly slideFromTop = slideFromTop;
  protected readonly popUp = popUp;
  protected readonly sorted = linkedSignal(() => [...this.counters()]);
  /** What a screen reader hears after a move. */
  protected readonly movedTo = signal<{ zone: string; place: number } | null>(null);

  private readonly dialog = viewChild.required<ElementRef<HTMLDialogElement>>('dialog');
  private readonly handles = viewChildren<ElementRef<HTMLElement>>('handle');

  constructor() {
    inject(IconRegistry).registerIcon([CheckIcon, CloseIcon]);
    const opener = inject(DOCUMENT).activeElement;
    inject(DestroyRef).onDestroy(() => opener instanceof HTMLElement && opener.focus());
    afterNextRender(() => this.dialog().nativeElement.showModal());
    onBackButton(() => this.onClose());
  }

  protected onDrop({
    previousIndex,
    currentIndex,
  }: Pick<CdkDragDrop<unknown>, 'previousIndex' | 'currentIndex'>): void {
    const zones = [...this.sorted()];
    moveItemInArray(zones, previousIndex, currentIndex);
    this.sorted.set(zones);
  }

  /** For who moves the cards with keys or by a screen reader. */
  protected moveBy(event: Event, index: number, places: number): void {
    event.preventDefault();
    const place = index + places;
    if (place < 0 || place >= this.sorted().length) return;
    this.onDrop({ previousIndex: index, currentIndex: place });
    this.movedTo.set({ zone: this.sorted()[place].zone, place: place + 1 });
    // a moved element loses the focus
    afterNextRender(() => this.handles()[place].nativeElement.focus(), { injector: this.injector });
  }

  protected onSave(): void {
    const zones = this.sorted().map(({ zone }) => zone);
    this.order.save(zones);
    this.analytics.logEvent(CountersEvent.SORT_SAVE);
    this.analytics.logEvent(CountersEvent.SORT_FIRST_EDIT + zones[0]);
    this.triggerSave.emit();
    this.triggerClose.emit();
  }

  protected onClose(): void {
    this.analytics.logEvent(CountersEvent.SORT_CLOSE);
    this.triggerClose.emit();
  }
}
