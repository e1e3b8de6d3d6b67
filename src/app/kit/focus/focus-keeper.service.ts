import { DOCUMENT, Injector, Service, afterEveryRender, inject } from '@angular/core';
import { HEADING, focusOn } from './focus-on';

const CONTROL = 'a, button, input, textarea, [tabindex]';
const LIVE = '[aria-live]';
const DRAWER = '[role=dialog]';
/** A page or a drawer. What lies around it is no place to return the focus to. */
const ROOM = `.ion-page, ${DRAWER}`;

/**
 * Browsers drop the focus when its element is removed or locked, as after a yes or "Try again", and keyboard
 * and screen reader users would start again at the top. This keeps the focus in the open drawer until new
 * content comes, and then moves it to the heading of that, or back to where it was.
 */
@Service()
export class FocusKeeperService {
  private readonly document = inject(DOCUMENT);
  private readonly injector = inject(Injector);

  /** The element that was used last, and those around it up to the page or drawer. */
  private path: readonly Element[] = [];
  /** For each drawer, the elements used before it opened: the focus returns to them when it has closed. */
  private readonly openers = new WeakMap<Element, readonly Element[]>();
  /** The headings that the drawer showed when the focus came into it. Only others count as new. */
  private known = new WeakSet<Element>();
  /** The drawer itself has the focus until a new heading comes. */
  private isWaiting = false;
  private isLooking = false;
  /** Screen readers read aloud what appears in these regions: with the focus there they would do so twice. */
  private readonly liveRegions = new WeakSet<Element>();

  start(): void {
    // iPhones do not focus a button that is tapped, so clicks are followed too
    for (const event of ['focusin', 'click']) {
      this.document.addEventListener(event, ({ target }) => this.follow(target), true);
    }
    // an element that fades out is removed after Angular's last render, which the hook below would miss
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
    // a drawer without headings is still loading: the focus moves to the first heading that comes
    if (control === drawer && !headings.length) this.waitIn(drawer);
  }

  private get wayBack(): readonly Element[] {
    const room = this.path.at(-1);
    return [...this.path, ...((room && this.openers.get(room)) ?? [])];
  }

  private get isLost(): boolean {
    return this.path.length > 0 && !isUsable(this.path[0]);
  }

  /** Waits for the next frame: new content has to be drawn first, and may take the focus by itself. */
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
      // a script has closed the on-screen keyboard, and with it taken the focus from the field
      focusOn(room);
    }
  }

  /** Focuses the nearest element that is left, else what had opened the drawer, else the page's heading. */
  private leave(left: readonly Element[], room: Element): void {
    const isGone = left.length < this.path.length;
    const places = [...left, ...(this.openers.get(room) ?? []), this.document.documentElement];
    const isBack = isGone && focusNear(places);
    // a drawer that is just opening locks the page: the path is kept, so that the focus can return later
    if (!isBack && !this.document.querySelector(DRAWER)) this.path = [];
  }

  private goOn(left: readonly Element[], drawer: Element): void {
    // a locked part cannot take the focus: its new heading is looked for when it is unlocked
    if (isUsable(left[0]) && left.some((part) => this.hasNews(part))) return;
    this.waitIn(drawer);
    focusOn(drawer);
  }

  private waitIn(drawer: Element): void {
    this.isWaiting = true;
    for (const region of drawer.querySelectorAll(LIVE)) if (isUsable(region)) this.liveRegions.add(region);
  }

  /** Moves the focus to a new heading in this part. Answers whether there was one. */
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

/** Focuses the first of these elements, or a heading in it, that can take the focus. */
function focusNear(path: readonly Element[]): boolean {
  return path.some((part) => [...part.querySelectorAll(HEADING), part].some(focusOn));
}

function isUsable(element: Element): boolean {
  return element.isConnected && !element.closest('[inert]');
}
