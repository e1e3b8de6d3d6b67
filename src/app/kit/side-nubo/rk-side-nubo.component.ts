/*
 * Moves a bar with Nubo through its states: beside the screen, peeking in, whole, and shrunk
 * before the details. Timers and taps both drive it, and they share the state signal, the pending
 * auto-close and a flag for the first entry. A tap on the peeking bar brings it in, and a tap on
 * the whole bar opens the drawer if there are details. When the drawer closes, the bar goes back
 * to peeking. Timers and drawer subscription end with the component.
 */
import {
  Component,
  DestroyRef,
  TemplateRef,
  afterNextRender,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Observable, Subscription, switchMap, timer } from 'rxjs';
import { DrawerDismissEvent, DrawerDismissResult } from '../drawer/drawer-options';
import { DrawerService } from '../drawer/drawer.service';
import { RkMotionDirective } from '../motion/rk-motion.directive';
import { NuboAnimationState } from '../nubo/nubo-animation-state';
import { NuboSkinName } from '../nubo/nubo-skin';
import { NuboAnimationOptions, RkNuboComponent } from '../nubo/rk-nubo.component';
import { RkNuboDetailsComponent } from './rk-nubo-details.component';
import { SideNuboState, sideNuboAnimations } from './side-nubo-animations';

/** Milliseconds in which the bar shrinks to a strip, before its drawer covers it. */
const BEFORE_DETAILS_DELAY = 150;

/** Nubo peeks in at the right edge with a short message, and shows details in a drawer when he is tapped. */
@Component({
  selector: 'rk-side-nubo',
  imports: [RkMotionDirective, RkNuboComponent],
  template: `
    <button
      type="button"
      [class.strip]="animationState() === beforeDetails"
      [rkMotion]="slide"
      [rkMotionState]="animationState()"
      (click)="onTap()"
    >
      <rk-nubo [skinName]="skinName()" [animationOptions]="animationOptions()" />
      <span [innerHTML]="description()"></span>
    </button>
  `,
  styleUrl: './rk-side-nubo.component.scss',
})
export class RkSideNuboComponent {
  readonly skinName = input<string>(NuboSkinName.DEFAULT);
  /** Markup, shown without anything that could run code. */
  readonly description = input('');
  /**
   * This and the delay below are read once, when the bar peeks in; later changes do not reach the
   * running animation.
   */
  readonly emotionName = input(NuboAnimationState.WINKING);
  readonly emotionDelay = input(1000);
  /** Milliseconds until the bar comes in by itself. */
  readonly fillStateDelay = input(2500);
  /** Milliseconds until it goes back by itself. */
  readonly autoCloseDelay = input(5000);
  readonly detailsTemplate = input<TemplateRef<unknown>>();

  readonly triggerFullState = output();
  readonly triggerAutoFullState = output();
  readonly triggerAutoClose = output();
  readonly triggerDetails = output();
  readonly triggerCloseDetails = output();

  protected readonly slide = sideNuboAnimations.slideNuboFromRight;
  /**
   * A field, because a template cannot reach an imported enum. The slide has no transform for this
   * state, so the strip class is what marks it.
   */
  protected readonly beforeDetails = SideNuboState.BEFORE_DETAILS;
  protected readonly animationState = signal(SideNuboState.INIT);
  /**
   * Null until the bar peeks in, so the emotion does not start while Nubo is still off screen.
   */
  protected readonly animationOptions = signal<NuboAnimationOptions | null>(null);

  private readonly drawers = inject(DrawerService);
  private readonly destroyRef = inject(DestroyRef);
  /**
   * Turns false at the first entry, by tap or by timer, and is never set back. This is why the bar
   * comes in by itself at most once.
   */
  private isFirstFullStateAhead = true;
  /**
   * True from the tap on, not just from the opening of the drawer, so it also covers the 150 ms in
   * between.
   */
  private isDetailsOpened = false;
  /**
   * The count begun by the latest entry. It is kept so that a tap can stop it.
   */
  private autoClose?: Subscription;

  constructor() {
    // The bar must be rendered in its INIT place first, or it would have nowhere to slide in from.
    afterNextRender(() => this.peekIn());
  }

  protected onTap(): void {
    // Comes before the branches, so an old count cannot send the bar back during a new full state.
    // A whole bar without details gets no new count here and therefore stays.
    this.autoClose?.unsubscribe();
    // The flag also lets a tap bring the bar in before it has begun to peek. In BEFORE_DETAILS
    // neither branch applies, so a hasty third tap opens no second drawer.
    if (this.isFirstFullStateAhead || this.animationState() === SideNuboState.PIECE) {
      this.enterFullState();
      this.triggerFullState.emit();
    } else if (this.animationState() === SideNuboState.FULL) {
      this.openDetails();
    }
  }

  private peekIn(): void {
    this.animationState.set(SideNuboState.PIECE);
    this.animationOptions.set({ state: this.emotionName(), startDelay: this.emotionDelay() });
    this.after(this.fillStateDelay()).subscribe(() => {
      // The timer is not stopped by a tap; it runs out and finds here that the tap was first.
      if (!this.isFirstFullStateAhead) return;
      this.enterFullState();
      this.triggerAutoFullState.emit();
    });
  }

  /**
   * Used by tap and timer alike. Each caller emits its own output, so the parent can tell the two
   * apart.
   */
  private enterFullState(): void {
    this.isFirstFullStateAhead = false;
    this.animationState.set(SideNuboState.FULL);
    // Every entry counts anew: with the default delay, a bar that comes in at 2500 ms goes back at
    // 7500 ms.
    this.autoClose = this.after(this.autoCloseDelay()).subscribe(() => {
      if (this.isDetailsOpened) return;
      this.animationState.set(SideNuboState.PIECE);
      this.triggerAutoClose.emit();
    });
  }

  private openDetails(): void {
    // Read once, so the drawer gets the template that was there at the tap, even if the input
    // changes during the delay.
    const detailsTemplate = this.detailsTemplate();
    if (!detailsTemplate) return;
    this.animationState.set(SideNuboState.BEFORE_DETAILS);
    this.isDetailsOpened = true;
    this.triggerDetails.emit();
    // takeUntilDestroyed stands last in the pipe so that it ends the wait for the drawer's result
    // too; the one inside after() covers just the timer. The drawer itself is dismissed by the
    // details component, which gets this component's DestroyRef as its opener.
    this.after(BEFORE_DETAILS_DELAY)
      .pipe(
        switchMap(() =>
          this.drawers.init(RkNuboDetailsComponent, {
            isDismissible: true,
            isBackdropHidden: true,
            isFill: true,
            bindings: { skinName: this.skinName(), detailsTemplate, opener: this.destroyRef },
          }),
        ),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe((result) => this.afterDetails(result));
  }

  /**
   * The bar returns to peeking whatever the result, and a later tap can bring it in again. The
   * closing is reported for CLOSE_DISMISS alone; another event or no result stays silent.
   */
  private afterDetails(result?: DrawerDismissResult): void {
    this.autoClose?.unsubscribe();
    this.animationState.set(SideNuboState.PIECE);
    this.isDetailsOpened = false;
    if (result?.event === DrawerDismissEvent.CLOSE_DISMISS) this.triggerCloseDetails.emit();
  }

  /**
   * The DestroyRef is passed on because this runs outside an injection context, where
   * takeUntilDestroyed could not find one itself.
   */
  private after(delay: number): Observable<unknown> {
    return timer(delay).pipe(takeUntilDestroyed(this.destroyRef));
  }
}
