/*
 * Fills its place with a plain block, hidden from screen readers, over which an inner element
 * moves a shine. The host clips that element, which is 20 pixels wider on both sides.
 */
import { booleanAttribute, Component, input } from '@angular/core';

/** Holds the place of what is still loading. Its caller gives it its size. */
@Component({
  selector: 'rk-skeleton',
  template: `
    @if (isAnimated()) {
      <div></div>
    }
  `,
  styles: `
    :host {
      display: inline-block;
      position: relative;
      width: 100%;
      min-height: 1px;
      overflow: hidden;
      border-radius: 1px;
      background: var(--color-skeleton);
      transform: translateZ(0); /* a layer of its own: the shine repaints nothing around it */
    }
    div {
      position: absolute;
      inset: 0 -20px;
      background: linear-gradient(90deg, transparent, var(--color-shine), transparent);
      animation: shine 1s linear infinite;
    }
    @keyframes shine {
      from {
        transform: translateX(-50%);
      }
      to {
        transform: translateX(100%);
      }
    }
    @media (prefers-reduced-motion: reduce) {
      div {
        display: none;
      }
    }
  `,
  host: { 'aria-hidden': 'true' },
})
export class RkSkeletonComponent {
  /**
   * When false, the shining element is not created at all. With reduced motion it is hidden by the
   * styles, whatever is set here.
   */
  readonly isAnimated = input(true, { transform: booleanAttribute });
}
