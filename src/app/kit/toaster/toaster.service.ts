import { ComponentRef, DOCUMENT, DestroyRef, Service, inject } from '@angular/core';
import { DynamicComponentService } from '../drawer/dynamic-component.service';
import { firstKitAnimations } from '../motion/first-kit-animations';
import { RkMotionDirective } from '../motion/rk-motion.directive';
import { RkToasterComponent } from './rk-toaster.component';
import { ToasterOptions, ToasterType } from './toaster-options';
import { findRoom, isNextTry } from './toaster-room';

const TIME_ON_SCREEN = 8000;
/** How often a toaster looks for a free place, as the page under it may change. */
const LOOK_INTERVAL = 500;
/** A failure stays at least this long: the second tap of a double tap would remove it unread. */
const READING_TIME = 700;

interface Notice {
  readonly component: ComponentRef<RkToasterComponent>;
  readonly options: ToasterOptions;
  readonly since: number;
  readonly timer: ReturnType<typeof setInterval>;
  readonly makeRoom: () => void;
}

/** Shows short notices above the bar at the bottom of the screen, over everything else. */
@Service()
export class ToasterService extends DynamicComponentService<RkToasterComponent> {
  private readonly document = inject(DOCUMENT);
  private notices: readonly Notice[] = [];

  constructor() {
    super();
    this.document.addEventListener('click', ({ target }) => isNextTry(target) && this.dropFailures(), true);
    // a question that opens must not be covered, not even until the next look
    const questions = new MutationObserver(() => this.notices.forEach(({ makeRoom }) => makeRoom()));
    questions.observe(this.document.body, { childList: true });
    inject(DestroyRef).onDestroy(() => {
      questions.disconnect();
      this.notices.forEach(({ timer }) => clearInterval(timer));
    });
  }

  /**
   * A new toaster takes the place of the one on screen. One that was given more time than usual, as it tells of money or
   * an order, keeps its place beside the new one. Without options nothing happens.
   */
  init(options: ToasterOptions | null): void {
    if (!options) return;
    for (const notice of this.notices) {
      if (!isLasting(notice) || notice.options.content === options.content) this.close(notice.component);
    }
    this.clearPlace();
    const { duration, ...look } = options;
    const { component } = this.createComponentRef(RkToasterComponent, { ...look, isAnimated: true }, [
      RkMotionDirective,
    ]);
    component.setInput('rkMotion', firstKitAnimations.slideFromBottom);
    component.setInput('rkMotionState', 'init');
    const element: HTMLElement = component.location.nativeElement;
    element.addEventListener('click', () => this.close(component));
    letTapsThroughOnTheWay(element);
    this.document.body.append(element);
    component.changeDetectorRef.detectChanges();
    component.injector.get(RkMotionDirective).enter();
    const makeRoom = () => element.style.setProperty('--shift', `${findRoom(element)}px`);
    makeRoom();
    let timeLeft = duration || TIME_ON_SCREEN;
    const timer = setInterval(() => {
      makeRoom();
      // time counts only while the app is visible, or whoever looks away misses how the order has ended
      if (this.document.visibilityState === 'visible') timeLeft -= LOOK_INTERVAL;
      if (timeLeft <= 0) this.close(component);
    }, LOOK_INTERVAL);
    this.notices = [...this.notices, { component, options, since: Date.now(), timer, makeRoom }];
  }

  /** Closes the toaster on screen. One about money or an order stays until its time is over. */
  destroy(): void {
    for (const notice of this.notices) if (!isLasting(notice)) this.close(notice.component);
  }

  protected override beforeResult(closed: ComponentRef<RkToasterComponent>): void {
    closed.setInput('rkMotionState', 'destroy');
    closed.changeDetectorRef.detectChanges();
  }

  /** Removes the failure of an earlier try, which would look like the result of the new one. */
  private dropFailures(): void {
    for (const notice of this.notices) {
      const isOld = notice.options.type === ToasterType.ERROR && Date.now() - notice.since > READING_TIME;
      if (isOld && !isLasting(notice)) this.close(notice.component);
    }
  }

  /** Removes a toaster that is still on its way out: the next one takes its place. */
  private clearPlace(): void {
    const shown = this.notices.map(({ component }) => component.location.nativeElement as Element);
    for (const element of this.document.querySelectorAll('rk-toaster.floating')) {
      if (!shown.includes(element)) element.remove();
    }
  }

  private close(component: ComponentRef<RkToasterComponent>): void {
    const closed = this.notices.find((notice) => notice.component === component);
    this.notices = this.notices.filter((notice) => notice !== closed);
    clearInterval(closed?.timer);
    this.destroyComponentRef(component);
  }
}

function isLasting({ options }: Notice): boolean {
  return (options.duration ?? 0) > TIME_ON_SCREEN;
}

/** A toaster that moves to a free place may cross keys in use, and must not catch a tap meant for them. */
function letTapsThroughOnTheWay(toaster: HTMLElement): void {
  const setMoving = (isMoving: boolean) => (toaster.style.pointerEvents = isMoving ? 'none' : '');
  toaster.addEventListener('transitionrun', () => setMoving(true));
  toaster.addEventListener('transitionend', () => setMoving(false));
  toaster.addEventListener('transitioncancel', () => setMoving(false));
}
