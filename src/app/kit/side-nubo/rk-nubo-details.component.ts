/*
 * Shows Nubo on a small stage above a template handed in by the opener. He is first drawn at the
 * start position and sent to the end position after that render, which sets off the flight. The
 * drawer is tied to the opener's life through a destroy callback, because the shown template comes
 * from there.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  DestroyRef,
  OnInit,
  TemplateRef,
  afterNextRender,
  inject,
  input,
  signal,
} from '@angular/core';
import { DrawerRef } from '../drawer/drawer-ref';
import { RkMotionDirective } from '../motion/rk-motion.directive';
import { NuboSkinName } from '../nubo/nubo-skin';
import { RkNuboComponent } from '../nubo/rk-nubo.component';
import { NuboMoveState, sideNuboAnimations } from './side-nubo-animations';

/** Content of the details drawer: Nubo flies to its top, over what the opener wants to tell. */
@Component({
  selector: 'rk-nubo-details',
  imports: [NgTemplateOutlet, RkMotionDirective, RkNuboComponent],
  template: `
    <div class="stage">
      <rk-nubo [skinName]="skinName()" [rkMotion]="fly" [rkMotionState]="animationState()" />
    </div>
    <ng-container [ngTemplateOutlet]="detailsTemplate() ?? null" />
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      min-height: 100%;
    }
    .stage {
      position: relative;
      display: flex;
      flex: none;
      justify-content: center;
      height: 89px;
    }
    /* Nubo is drawn higher than his box: this puts his feet, not the box, on the lower edge */
    rk-nubo {
      position: absolute;
      bottom: -19px;
      width: 114px;
      height: 114px;
    }
  `,
})
export class RkNuboDetailsComponent implements OnInit {
  readonly skinName = input<string>(NuboSkinName.DEFAULT);
  /**
   * Without a template the outlet gets null and draws nothing below the stage.
   */
  readonly detailsTemplate = input<TemplateRef<unknown>>();
  /** The component that opened the drawer. When it is destroyed, the drawer closes. */
  readonly opener = input<DestroyRef>();

  protected readonly fly = sideNuboAnimations.moveNuboToTopCenter;
  /**
   * END has no styles among the states of the motion, so the place where Nubo comes to rest is the
   * one in the component's own styles.
   */
  protected readonly animationState = signal(NuboMoveState.START);

  private readonly drawer = inject(DrawerRef);

  constructor() {
    // START has to be rendered once before the change; set any earlier, there would be no 'start
    // => end' step to animate.
    afterNextRender(() => this.animationState.set(NuboMoveState.END));
  }

  ngOnInit(): void {
    // Inputs have no values yet in the constructor, so the opener is read here. It is read once,
    // and an opener set later would not be watched.
    this.opener()?.onDestroy(() => this.drawer.dismiss());
  }
}
