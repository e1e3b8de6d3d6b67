import {
  afterNextRender,
  Component,
  DestroyRef,
  ElementRef,
  inject,
  input,
  signal,
  viewChildren,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DrawerDismissEvent } from '../drawer/drawer-options';
import { DrawerRef } from '../drawer/drawer-ref';

/** One line of a wheel. Any other fields of the record come back with the choice. */
export interface PickerOption {
  /** May hold markup. */
  readonly text: string;
}

export interface PickerColumn<Option extends PickerOption = PickerOption> {
  /** Key of the column in the result, and a part of its element id. */
  readonly name: string;
  readonly options: readonly Option[];
  readonly selectedOptionIndex?: number;
}

/** The chosen option of every column, by the column's name. */
export type PickerChoice<Option extends PickerOption = PickerOption> = Readonly<
  Record<string, { readonly option: Option | undefined }>
>;

const ROW_HEIGHT = 40;
/** Milliseconds that a wheel has to rest on an option before that counts as chosen. */
const REST = 250;

/** Wheels to choose from, for a drawer. Confirming closes the drawer with a `PickerChoice`. */
@Component({
  selector: 'rk-wheel-picker',
  imports: [TranslatePipe],
  host: { '[style.--row-height.px]': 'rowHeight' },
  templateUrl: './rk-wheel-picker.component.html',
  styleUrl: './rk-wheel-picker.component.scss',
})
export class RkWheelPickerComponent {
  readonly columns = input<readonly PickerColumn[]>([]);
  readonly buttonCancelText = input('');
  readonly buttonConfirmText = input('');

  protected readonly rowHeight = ROW_HEIGHT;
  /** Index of the chosen option of every column; -1 for none. */
  protected readonly choices = signal<readonly number[]>([]);

  private readonly wheels = viewChildren<ElementRef<HTMLElement>>('wheel');
  private readonly drawer = inject(DrawerRef, { optional: true });
  /** The option on the centre line of every column. */
  private centred: number[] = [];
  private restTimer?: ReturnType<typeof setTimeout>;

  constructor() {
    afterNextRender(() => this.start());
    inject(DestroyRef).onDestroy(() => clearTimeout(this.restTimer));
  }

  protected onScroll(column: number): void {
    const option = Math.round(this.wheels()[column].nativeElement.scrollTop / ROW_HEIGHT);
    if (option !== this.centred[column]) this.cross(column, option);
  }

  protected onKey(event: KeyboardEvent, column: number): void {
    const last = this.columns()[column].options.length - 1;
    const current = this.centred[column];
    const option = { ArrowUp: current - 1, ArrowDown: current + 1, Home: 0, End: last }[event.key];
    if (option === undefined) return;
    event.preventDefault();
    this.centerPickerItemInView(column, Math.min(Math.max(option, 0), last));
  }

  protected centerPickerItemInView(column: number, option: number, behavior: ScrollBehavior = 'auto'): void {
    this.wheels()[column].nativeElement.scrollTo({ top: option * ROW_HEIGHT, behavior });
  }

  protected confirm(): void {
    const chosen = this.columns().map(({ name, options }, column) => {
      return [name, { option: options[this.choices()[column]] }] as const;
    });
    this.drawer?.dismiss({ event: DrawerDismissEvent.CLOSE_DISMISS, data: Object.fromEntries(chosen) });
  }

  protected cancel(): void {
    this.drawer?.dismiss({ event: DrawerDismissEvent.CLOSE_DISMISS });
  }

  private start(): void {
    const starts = this.columns().map(({ selectedOptionIndex = 0 }) => selectedOptionIndex);
    this.choices.set(starts);
    this.centred = starts.map((start) => Math.max(start, 0));
    starts.forEach((start, column) => {
      // an unknown choice leaves the wheel at its first option, which counts once it has rested there
      if (start < 0) this.cross(column, 0);
      else this.centerPickerItemInView(column, start);
    });
  }

  /** All wheels share one timer: turning one drops a choice on another that has not rested long enough. */
  private cross(column: number, option: number): void {
    this.centred[column] = option;
    clearTimeout(this.restTimer);
    this.restTimer = setTimeout(() => {
      this.choices.update((choices) => choices.with(column, option));
    }, REST);
  }
}
