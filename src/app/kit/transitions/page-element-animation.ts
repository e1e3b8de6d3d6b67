/*
 * Turns each motion of a page element into a child animation of a shared root, so calls for
 * several properties can be chained with the timing given once. Nothing plays here: the children
 * run with the root.
 */
import { Animation } from '@ionic/core/components';

export interface PageElementMotion {
  readonly element: Element | null | undefined;
  readonly duration: number;
  readonly delay: number;
  readonly timingFunction: string;
  /**
   * Read by opacity() alone: true fades from 0 to 1, false from 1 to 0.
   */
  readonly isAppearing: boolean;
}

/** Adds the motions of one element of a page to the animation of the whole transition. */
export class PageElementAnimation {
  constructor(
    private readonly createAnimation: () => Animation,
    private readonly root: Animation,
    private readonly motion: PageElementMotion,
  ) {}

  opacity(): this {
    return this.motion.isAppearing ? this.add('opacity', '0', '1') : this.add('opacity', '1', '0');
  }

  transform(from: string, to: string): this {
    return this.add('transform', from, to);
  }

  private add(property: string, from: string, to: string): this {
    const { element, duration, delay, timingFunction } = this.motion;
    // Without an element nothing is added but the chain goes on, so callers can pass what
    // querySelector returns unchecked.
    if (element) {
      this.root.addAnimation(
        this.createAnimation()
          .addElement(element)
          .duration(duration)
          .delay(delay)
          .easing(timingFunction)
          .fromTo(property, from, to),
      );
    }
    return this;
  }
}
