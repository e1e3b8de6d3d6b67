/*
 * Frames a component as a sheet with an optional backdrop, and looks after its focus, its name for
 * screen readers, its motion and its closing. The service has to run change detection first, as
 * `show` needs the queries of the view; then it calls `show` and `takeFocus`, and `returnFocus`
 * when this closes as the top drawer. Dismissals go out through the injected `DrawerRef`, so the
 * component is destroyed by the service and not by itself.
 */
import {
  AnimationCallbackEvent,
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
  viewChildren,
} from '@angular/core';
import { focusOn } from '../focus/focus-on';
import { keepEndsOfChildren } from '../motion/leaving';
import { playMotion } from '../motion/motion-player';
import { RkMotionDirective } from '../motion/rk-motion.directive';
import { RkSheetHeaderComponent } from '../sheet-header/rk-sheet-header.component';
import { DrawerAnimations, fadingOut, growing, sinking } from './drawer-animations';
import { DrawerDismissEvent } from './drawer-options';
import { DrawerRef } from './drawer-ref';
import { Bindings, createContent } from './dynamic-component.service';

/** The bottom sheet in which `DrawerService` shows a component. */
@Component({
  selector: 'rk-drawer',
  templateUrl: './rk-drawer.component.html',
  styleUrl: './rk-drawer.component.scss',
  imports: [RkMotionDirective, RkSheetHeaderComponent],
  host: {
    class: 'drawer-container',
    '[class.fill]': 'isFull()',
    '(animate.leave)': 'leave($event)',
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

  /** Changes with every new height of the keyboard: 100 ms of motion into "open", 150 ms into "close". */
  protected readonly kbState = linkedSignal<number, 'open' | 'close'>({
    source: this.keyboardHeight,
    // The first value is "close" and each different height flips it: 0, 300, 340, 0, read in turn,
    // give close, open, close, open. Writing the same height again flips nothing.
    computation: (_height, previous) => (previous?.value === 'close' ? 'open' : 'close'),
  });
  protected readonly animations = DrawerAnimations;
  protected readonly isFull = computed(() => this.isFill() || this.isGrownUp());

  private readonly drawer: DrawerRef = inject(DrawerRef);
  private readonly document = inject(DOCUMENT);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly opener = this.document.activeElement;
  private readonly isGrownUp = signal(false);
  private contentHeight = 0;

  private readonly sheet = viewChild.required<ElementRef<HTMLElement>>('sheet');
  private readonly backdrop = viewChild<ElementRef<HTMLElement>>('backdrop');
  private readonly scroller = viewChild.required<ElementRef<HTMLElement>>('scroller');
  private readonly content = viewChild.required<ElementRef<HTMLElement>>('content');
  private readonly body = viewChild.required('body', { read: ViewContainerRef });
  private readonly motions = viewChildren(RkMotionDirective);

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

  /**
   * The content is drawn before the motions start, so an error in it starts none of them and
   * reaches the service, which removes the element.
   */
  show(component: Type<unknown>, bindings: Bindings): void {
    createContent(this.body(), component, bindings);
    for (const motion of this.motions()) motion.enter();
  }

  takeFocus(): void {
    // Does not wait for the render hook, so that the name is there when the focus arrives. Content
    // that took the focus while it was drawn keeps it.
    this.setName();
    const sheet = this.sheet().nativeElement;
    if (!sheet.contains(this.document.activeElement)) sheet.focus({ preventScroll: true });
  }

  /**
   * The service calls this after unlocking the layer below, as an inert opener could not take the
   * focus. A text field does not get it back: `focusOn` refuses those.
   */
  returnFocus(): void {
    if (this.opener) focusOn(this.opener);
  }

  protected onBackdropDismiss(): void {
    if (this.isBackdropDismissible()) this.drawer.dismiss({ event: DrawerDismissEvent.BACKDROP_DISMISS });
  }

  protected onDismiss(): void {
    this.drawer.dismiss({ event: DrawerDismissEvent.CLOSE_DISMISS });
  }

  /** Angular plays the leaving of the removed element itself, not of what is inside it. */
  protected leave({ animationComplete }: AnimationCallbackEvent): void {
    keepEndsOfChildren(this.host);
    const backdrop = this.backdrop()?.nativeElement;
    void Promise.all([
      playMotion(this.sheet().nativeElement, sinking, 'leave'),
      backdrop && playMotion(backdrop, fadingOut, 'leave'),
    ]).then(animationComplete);
  }

  /** Lets the sheet grow and shrink smoothly with what it shows. */
  private follow(height: number): void {
    this.isGrownUp.set(height >= window.innerHeight);
    const scroller = this.scroller().nativeElement;
    // The first height finds 0 stored and is only noted. A later change from 300 to 480 plays
    // `growing(300, 480)`, so the old height may be overwritten only afterwards.
    if (this.contentHeight) void playMotion(scroller, growing(this.contentHeight, height), 'change');
    this.contentHeight = height;
  }

  /** Names the drawer for screen readers: by its title, else its first heading, else what replaces one. */
  private setName(): void {
    const sheet = this.sheet().nativeElement;
    // Skips what lies within an inert part of the sheet. The lock on lower drawers sits on the
    // host, outside the sheet, so a covered drawer keeps its name.
    const find = (what: string) => sheet.querySelector(`:is(${what}):not(:scope [inert] *)`);
    // Two queries, since a single list would give whichever comes first in the document, even an
    // iframe above the heading.
    const namesake = find('h1, h2, h3, [role=heading]') ?? find('iframe, [role=progressbar]');
    sheet.ariaLabel = (namesake?.ariaLabel ?? (namesake ?? sheet).textContent).trim().slice(0, 100);
  }
}
