import {
  Component,
  DestroyRef,
  ElementRef,
  afterNextRender,
  computed,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';

/** Where the bar stands; what is left out is 0 or false. */
export interface StickyWrapperPositionConfig {
  /** Pixels under the content of the bar, such as the height of the on-screen keyboard. */
  readonly bottomSafeArea?: number;
  /** Pixels at both sides, in the absolute placement only. */
  readonly horizontalContentOffset?: number;
  /** At the bottom of the nearest positioned container, such as a drawer, instead of the screen. */
  readonly isAbsolute?: boolean;
  readonly isBorderTopStatic?: boolean;
}

// browsers never report an element as wholly visible if its height is no whole number of pixels
const WHOLLY_VISIBLE = 0.98;

/**
 * The bar at the bottom of a screen that holds its main buttons:
 * `<rk-sticky-wrapper><p content>…</p><rk-button actions rk-primary>…</rk-button></rk-sticky-wrapper>`.
 * It keeps room for itself at the end of the page, and shows a line while the page runs under it.
 */
@Component({
  selector: 'rk-sticky-wrapper',
  template: `
    <div
      #bar
      [class.lined]="isLined()"
      [style.--safe.px]="stickyWrapperPositionConfig().bottomSafeArea"
      [style.--side.px]="stickyWrapperPositionConfig().horizontalContentOffset"
    >
      <ng-content select="[content]" />
      <ng-content select="[actions]" />
    </div>
  `,
  styleUrl: './rk-sticky-wrapper.component.scss',
  host: {
    '[class.absolute]': 'isAbsolute()',
    '[style.height.px]': 'isAbsolute() ? null : height()',
  },
})
export class RkStickyWrapperComponent {
  readonly stickyWrapperPositionConfig = input<StickyWrapperPositionConfig>({});

  protected readonly isAbsolute = computed(() => !!this.stickyWrapperPositionConfig().isAbsolute);
  protected readonly isLined = computed(
    () => this.stickyWrapperPositionConfig().isBorderTopStatic || (!this.isAbsolute() && this.isPageUnder()),
  );
  protected readonly height = signal(0);

  private readonly isPageUnder = signal(false);
  private readonly bar = viewChild.required<ElementRef<HTMLElement>>('bar');

  constructor() {
    const room = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const bar = this.bar().nativeElement;
      const size = new ResizeObserver(() => this.height.set(bar.offsetHeight));
      size.observe(bar);
      const end = new IntersectionObserver(
        (entries) => this.isPageUnder.set(!entries.at(-1)?.isIntersecting),
        { threshold: WHOLLY_VISIBLE },
      );
      end.observe(room);
      destroyRef.onDestroy(() => {
        size.disconnect();
        end.disconnect();
      });
    });
  }
}
