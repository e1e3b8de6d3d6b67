import {
  Component,
  DOCUMENT,
  DestroyRef,
  ElementRef,
  Type,
  ViewContainerRef,
  afterEveryRender,
  afterNextRender,
  computed,
  inject,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { DrawerDismissEvent } from './drawer-options';
import { DrawerRef } from './drawer-ref';
import { Bindings, assignInputs } from './dynamic-component.service';

const HEIGHT_CHANGE: KeyframeAnimationOptions = { duration: 150, easing: 'cubic-bezier(0.42, 0, 1, 1)' };

/** The bottom sheet in which `DrawerService` shows a component. */
@Component({
  selector: 'rk-drawer',
  templateUrl: './rk-drawer.component.html',
  styleUrl: './rk-drawer.component.scss',
  host: {
    class: 'drawer-container',
    '[class.fill]': 'isFull()',
    'animate.leave': 'leaving',
  },
})
export class RkDrawerComponent {
  readonly title = input<string>();
  readonly isDismissible = input(false);
  readonly isBackdropDismissible = input(true);
  readonly isBackdropHidden = input(false);
  readonly isAdaptiveHeightAvailable = input(false);
  readonly isFill = input(false);
  readonly keyboardHeight = input(0);

  /** Turns with every new height, so that each one is animated: 100 ms into "open", 150 ms into "close". */
  protected readonly kbState = linkedSignal<number, 'open' | 'close'>({
    source: this.keyboardHeight,
    computation: (_height, previous) => (previous?.value === 'close' ? 'open' : 'close'),
  });
  protected readonly isFull = computed(() => this.isFill() || this.isGrownUp());

  private readonly drawer: DrawerRef = inject(DrawerRef);
  private readonly document = inject(DOCUMENT);
  private readonly opener = this.document.activeElement;
  private readonly isGrownUp = signal(false);
  private height = 0;

  private readonly sheet = viewChild.required<ElementRef<HTMLElement>>('sheet');
  private readonly header = viewChild<ElementRef<HTMLElement>>('header');
  private readonly content = viewChild.required<ElementRef<HTMLElement>>('content');
  private readonly body = viewChild.required('body', { read: ViewContainerRef });

  constructor() {
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      if (!this.isAdaptiveHeightAvailable()) return;
      const observer = new ResizeObserver(([entry]) => this.follow(entry.contentRect.height));
      observer.observe(this.content().nativeElement);
      destroyRef.onDestroy(() => observer.disconnect());
    });
    afterEveryRender({ write: () => this.setName() });
  }

  show(component: Type<unknown>, bindings: Bindings): void {
    const shown = this.body().createComponent(component);
    assignInputs(shown, bindings);
    shown.changeDetectorRef.detectChanges();
  }

  takeFocus(): void {
    const sheet = this.sheet().nativeElement;
    if (!sheet.contains(this.document.activeElement)) sheet.focus({ preventScroll: true });
  }

  returnFocus(): void {
    // a text field would bring the on-screen keyboard up again
    if (this.opener instanceof HTMLElement && !this.opener.matches('input, textarea')) {
      this.opener.focus({ preventScroll: true });
    }
  }

  protected onBackdropDismiss(): void {
    if (this.isBackdropDismissible()) this.drawer.dismiss({ event: DrawerDismissEvent.BACKDROP_DISMISS });
  }

  protected onDismiss(): void {
    this.drawer.dismiss({ event: DrawerDismissEvent.CLOSE_DISMISS });
  }

  /** Eases the sheet from its last height to the one that its content asks for. */
  private follow(contentHeight: number): void {
    const available = window.innerHeight;
    this.isGrownUp.set(contentHeight >= available);
    const height = this.isGrownUp()
      ? available
      : contentHeight + (this.header()?.nativeElement.offsetHeight ?? 0);
    if (this.height && this.height !== height) {
      this.sheet().nativeElement.animate(
        [{ height: `${this.height}px` }, { height: `${height}px` }],
        HEIGHT_CHANGE,
      );
    }
    this.height = height;
  }

  /** Screen readers announce the drawer by its title, or by the first heading of what it shows. */
  private setName(): void {
    const sheet = this.sheet().nativeElement;
    const heading = sheet.querySelector('h1, h2, h3, [role=heading]');
    sheet.ariaLabel = (heading ?? sheet).textContent.trim().slice(0, 100);
  }
}
