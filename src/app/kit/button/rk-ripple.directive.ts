import { booleanAttribute, Directive, ElementRef, inject, input } from '@angular/core';

const INK_OPACITY = 0.2;

/** Spreads a drop of ink from the place that was tapped. */
@Directive({
  selector: '[rkRipple]',
  host: {
    // nothing here may create a layer of its own: with 200 of them a list would not scroll smoothly
    style: 'position: relative; overflow: hidden; isolation: isolate',
    '(click)': 'spread($event)',
  },
})
export class RkRippleDirective {
  readonly rippleColor = input<string>();
  readonly disableRipple = input(false, { transform: booleanAttribute });

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private ink?: HTMLElement;

  protected spread({ clientX, clientY }: MouseEvent): void {
    if (this.disableRipple()) return;
    const { left, top, width, height } = this.host.getBoundingClientRect();
    const ink = (this.ink ??= this.createInk(Math.max(width, height)));
    ink.classList.remove('animate');
    this.host.append(ink);
    const radius = parseFloat(ink.style.width) / 2;
    ink.style.left = `${clientX - left - radius}px`;
    ink.style.top = `${clientY - top - radius}px`;
    ink.style.background = this.inkColor();
    ink.classList.add('animate');
  }

  private createInk(size: number): HTMLElement {
    const ink = document.createElement('span');
    ink.className = 'ink';
    ink.style.width = ink.style.height = `${size}px`;
    // a parent that leaves the screen would take the end of this animation for the end of its own
    ink.addEventListener('animationend', (event) => event.stopPropagation());
    // with the class left on, the ripple would play again whenever its page comes back
    const dry = () => {
      if (!ink.getAnimations().length) ink.classList.remove('animate');
    };
    ink.addEventListener('animationend', dry);
    ink.addEventListener('animationcancel', dry);
    return ink;
  }

  private inkColor(): string {
    const color = this.rippleColor() || getComputedStyle(this.host).color || 'rgb(0, 0, 0)';
    return color.replace('rgb(', 'rgba(').replace(')', `, ${INK_OPACITY})`);
  }
}
