import {
  AnimationCallbackEvent,
  Component,
  DestroyRef,
  ElementRef,
  Type,
  ViewContainerRef,
  afterNextRender,
  inject,
  viewChild,
  viewChildren,
} from '@angular/core';
import { DrawerRef } from '../drawer/drawer-ref';
import { Bindings, createContent } from '../drawer/dynamic-component.service';
import { keepEndsOfChildren, leaveInside } from '../motion/leaving';
import { RkMotionDirective } from '../motion/rk-motion.directive';
import { VoiceAnimations } from './voice-animations';
import { RkVoiceEvent, RkVoiceResult } from './voice-result';

/** Milliseconds in which a new bubble takes no taps: one already on its way was meant for the page. */
const REST = 350;

/** A speech bubble over the darkened page, in which `RkVoiceService` shows a component. */
@Component({
  selector: 'rk-voice',
  imports: [RkMotionDirective],
  template: `
    <div class="backdrop" aria-hidden="true" [rkMotion]="motion.darken" (click)="onBackdropDismiss()"></div>
    <section
      #bubble
      role="dialog"
      aria-modal="true"
      tabindex="-1"
      [rkMotion]="motion.slideFromBottom"
      (keydown.escape)="onBackdropDismiss()"
    >
      <ng-container #body />
    </section>
  `,
  styleUrl: './rk-voice.component.scss',
  host: { '(animate.leave)': 'leave($event)' },
})
export class RkVoiceComponent {
  protected readonly motion = VoiceAnimations;

  private readonly voice = inject<DrawerRef<RkVoiceResult>>(DrawerRef);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly body = viewChild.required('body', { read: ViewContainerRef });
  private readonly bubble = viewChild.required<ElementRef<HTMLElement>>('bubble');
  private readonly motions = viewChildren(RkMotionDirective);

  private readonly destroyRef = inject(DestroyRef);

  constructor() {
    afterNextRender(() => {
      const rest = setTimeout(() => this.takeOver(), REST);
      this.destroyRef.onDestroy(() => clearTimeout(rest));
    });
  }

  show(component: Type<unknown>, bindings: Bindings): void {
    createContent(this.body(), component, bindings);
    for (const motion of this.motions()) motion.enter();
  }

  protected onBackdropDismiss(): void {
    this.voice.dismiss({ event: RkVoiceEvent.BACKDROP_DISMISS });
  }

  /** Angular plays the leaving of the removed element itself, not of what is inside it. */
  protected leave({ animationComplete }: AnimationCallbackEvent): void {
    keepEndsOfChildren(this.host);
    void leaveInside(this.host).then(animationComplete);
  }

  /** Keeps the focus in the bubble, and gives it back when the bubble closes. */
  private takeOver(): void {
    const place = this.host.parentElement;
    const page = [...(place?.parentElement?.children ?? [])].filter(
      (element) => element !== place && !element.hasAttribute('inert'),
    );
    const opener = document.activeElement;
    page.forEach((element) => element.setAttribute('inert', ''));
    this.destroyRef.onDestroy(() => {
      page.forEach((element) => element.removeAttribute('inert'));
      if (opener instanceof HTMLElement) opener.focus({ preventScroll: true });
    });
    const bubble = this.bubble().nativeElement;
    const heading = bubble.querySelector('h2');
    bubble.ariaLabel = (heading ?? bubble).textContent.trim();
    bubble.focus({ preventScroll: true });
  }
}
