import { DOCUMENT, Injector, Service, afterEveryRender, inject } from '@angular/core';
import { HEADING, focusOn } from './focus-on';

const CONTROL = 'a, button, input, textarea, [tabindex]';
const LIVE = '[aria-live]';
const DRAWER = '[role=dialog]';
/** What belongs together ends there. */
const ROOM = `.ion-page, ${DRAWER}`;

/**
 * Browsers drop the focus when what has it goes or is locked, as after a yes, "try again" or the choice of a row: who
 * listens to the screen, or goes by keys, would begin anew at the top. He waits in the open drawer, and goes on at the
 * heading of what comes, or where he was.
 */
@Service()
export class FocusKeeperService {
  private readonly document = inject(DOCUMENT);
  private readonly injector = inject(Injector);

  /** What was used last, and what it lies in. */
  private path: readonly Element[] = [];
  /** The same of the time before each drawer was opened, and before the drawer that it was opened from. */
  private readonly openers = new WeakMap<Element, readonly Element[]>();
  /** What could be read by then. */
  private known = new WeakSet<Element>();
  /** The drawer itself has the focus until there is something better. */
  private isWaiting = false;
  private isLooking = false;
  /** They tell of what comes into them: the focus would say it twice. */
  private readonly liveRegions = new WeakSet<Element>();

  start(): void {
    // iPhones give no focus to a button that is tapped
    for (const event of ['focusin', 'click']) {
      this.document.addEventListener(event, ({ target }) => this.follow(target), true);
    }
    // what fades out is removed after the last drawing
    this.document.addEventListener('focusout', () => this.lookSoon());
    const { injector } = this;
    afterEveryRender({ read: () => (this.isWaiting || this.isLost) && this.lookSoon() }, { injector });
  }

  private follow(target: EventTarget | null): void {
    const control = target instanceof Element && target.closest(CONTROL);
    if (!control || (this.isWaiting && control === this.path.at(-1))) return;
    const drawer = control.closest(DRAWER);
    if (drawer && !this.openers.has(drawer)) this.openers.set(drawer, this.wayBack);
    this.path = pathOf(control);
    const headings = [...(drawer?.querySelectorAll(HEADING) ?? [])].filter(isUsable);
    this.known = new WeakSet(headings);
    this.isWaiting = false;
    // a drawer that still loads has everything to say
    if (control === drawer && !headings.length) this.waitIn(drawer);
  }

  private get wayBack(): readonly Element[] {
    const room = this.path.at(-1);
    return [...this.path, ...((room && this.openers.get(room)) ?? [])];
  }

  private get isLost(): boolean {
    return this.path.length > 0 && !isUsable(this.path[0]);
  }

  /** What is new shows first, and may want the focus itself. */
  private lookSoon(): void {
    if (this.isLooking) return;
    this.isLooking = true;
    requestAnimationFrame(() =>
      setTimeout(() => {
        this.isLooking = false;
        this.look();
      }),
    );
  }

  private look(): void {
    const left = this.path.filter(({ isConnected }) => isConnected);
    const room = this.path.at(-1);
    const { activeElement, body } = this.document;
    const isNowhere = !activeElement || activeElement === body;
    if (!room || (!isNowhere && !left.includes(activeElement))) return;
    if (!room.matches(DRAWER) || !room.isConnected) {
      if (this.isLost) this.leave(left, room);
    } else if (this.isLost) {
      this.goOn(left, room);
    } else if (this.isWaiting) {
      if (left[0] !== room || !this.hasNews(room)) focusOn(left[0]);
    } else if (isNowhere) {
      // a script has closed the on-screen keyboard
      focusOn(room);
    }
  }

  /** On a page there is always something near, or there is where a drawer was opened, or another page by now. */
  private leave(left: readonly Element[], room: Element): void {
    const isGone = left.length < this.path.length;
    const places = [...left, ...(this.openers.get(room) ?? []), this.document.documentElement];
    const isBack = isGone && focusNear(places);
    // under a drawer that is just opening nothing can have the focus: it is to know the way back
    if (!isBack && !this.document.querySelector(DRAWER)) this.path = [];
  }

  private goOn(left: readonly Element[], drawer: Element): void {
    // what is locked has its heading as soon as it can be used
    if (isUsable(left[0]) && left.some((part) => this.hasNews(part))) return;
    this.waitIn(drawer);
    focusOn(drawer);
  }

  private waitIn(drawer: Element): void {
    this.isWaiting = true;
    for (const region of drawer.querySelectorAll(LIVE)) if (isUsable(region)) this.liveRegions.add(region);
  }

  /** Whether there is a new heading in it, which has the focus then. */
  private hasNews(part: Element): boolean {
    const isNews = (heading: Element) =>
      !this.known.has(heading) && !this.liveRegions.has(heading.closest(LIVE) ?? heading);
    return [...part.querySelectorAll(HEADING)].some((heading) => isNews(heading) && focusOn(heading));
  }
}

function pathOf(element: Element): readonly Element[] {
  const path = [element];
  for (let part = element; part.parentElement && !part.matches(ROOM); path.push(part))
    part = part.parentElement;
  return path;
}

/** At the first of these that can have the focus, or at a heading in it. */
function focusNear(path: readonly Element[]): boolean {
  return path.some((part) => [...part.querySelectorAll(HEADING), part].some(focusOn));
}

function isUsable(element: Element): boolean {
  return element.isConnected && !element.closest('[inert]');
}
