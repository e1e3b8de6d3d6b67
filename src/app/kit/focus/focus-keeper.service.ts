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
  /** The same of the time before each drawer was opened. */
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
    if (drawer && !this.openers.has(drawer)) this.openers.set(drawer, this.path);
    this.path = pathOf(control);
    this.known = new WeakSet(drawer?.querySelectorAll(HEADING) ?? []);
    this.isWaiting = false;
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
      focusOn(left[0]);
    } else if (isNowhere) {
      // a script has closed the on-screen keyboard
      focusOn(room);
    }
  }

  /** On a page there is always something near, and so there is where a drawer was opened. */
  private leave(left: readonly Element[], room: Element): void {
    const isGone = left.length < this.path.length;
    this.path = [];
    if (isGone) focusNear(left.length ? left : (this.openers.get(room) ?? []));
  }

  private goOn(left: readonly Element[], drawer: Element): void {
    const isNews = (heading: Element) =>
      !this.known.has(heading) && !this.liveRegions.has(heading.closest(LIVE) ?? heading);
    const hasNews = (part: Element) =>
      [...part.querySelectorAll(HEADING)].some((heading) => isNews(heading) && focusOn(heading));
    // what is locked has its heading as soon as it can be used
    if (isUsable(left[0]) && left.some(hasNews)) return;
    this.isWaiting = true;
    focusOn(drawer);
    for (const region of drawer.querySelectorAll(LIVE)) this.liveRegions.add(region);
  }
}

function pathOf(element: Element): readonly Element[] {
  const path = [element];
  for (let part = element; part.parentElement && !part.matches(ROOM); path.push(part))
    part = part.parentElement;
  return path;
}

/** At the first of these that can have the focus, or at a heading in it. */
function focusNear(path: readonly Element[]): void {
  path.some((part) => [...part.querySelectorAll(HEADING), part].some(focusOn));
}

function isUsable(element: Element): boolean {
  return element.isConnected && !element.closest('[inert]');
}
