import { ComponentRef, DOCUMENT, Service, inject } from '@angular/core';
import { DynamicComponentService } from '../drawer/dynamic-component.service';
import { firstKitAnimations } from '../motion/first-kit-animations';
import { RkMotionDirective } from '../motion/rk-motion.directive';
import { RkToasterComponent } from './rk-toaster.component';
import { ToasterOptions } from './toaster-options';

const TIME_ON_SCREEN = 8000;

/** Shows one short notice at a time above the bar at the bottom of the screen, over everything else. */
@Service()
export class ToasterService extends DynamicComponentService<RkToasterComponent> {
  private readonly document = inject(DOCUMENT);
  private timer?: ReturnType<typeof setTimeout>;

  /** A new toaster takes the place of the one on screen. Without options nothing happens. */
  init(options: ToasterOptions | null): void {
    if (!options) return;
    clearTimeout(this.timer);
    this.current?.location.nativeElement.remove();
    this.destroyComponentRef();

    const { duration, ...look } = options;
    const { component } = this.createComponentRef(RkToasterComponent, { ...look, isAnimated: true }, [
      RkMotionDirective,
    ]);
    component.setInput('rkMotion', firstKitAnimations.slideFromBottom);
    component.setInput('rkMotionState', 'init');
    const element: HTMLElement = component.location.nativeElement;
    element.addEventListener('click', () => this.destroyComponentRef(component));
    this.document.body.append(element);
    component.changeDetectorRef.detectChanges();
    this.timer = setTimeout(() => this.destroy(), duration || TIME_ON_SCREEN);
  }

  /** Closes the toaster on screen, if there is one. */
  destroy(): void {
    this.destroyComponentRef();
  }

  protected override beforeResult(closed: ComponentRef<RkToasterComponent>): void {
    closed.setInput('rkMotionState', 'destroy');
    closed.changeDetectorRef.detectChanges();
  }
}
