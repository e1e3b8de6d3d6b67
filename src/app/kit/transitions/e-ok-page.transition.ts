/*
 * Builds the animation that leads from home to the diagnostics. Parts of home sink or fade away
 * while texts and chevrons of the new page fade in and its icons travel to their rows. The parts
 * hang on one root but keep times of their own, and a part whose element is not found is skipped.
 * A direction other than forward gets the bare page change, with no motion added.
 */
import { Animation, createAnimation } from '@ionic/core/components';
import { PageTransitionOptions, pageChange } from './page-animation';
import { PageElementAnimation, PageElementMotion } from './page-element-animation';

const DURATION = 500;
const EASING = 'cubic-bezier(0, 0, 0.58, 1)';
const TIMING = { duration: 200, delay: 0, timingFunction: 'cubic-bezier(0.52, 0, 0.74, 0)' };

/** Sizes on the diagnostics page, in pixels: from them follows where home had shown the same icons. */
const EOkLayout = {
  ACCORDION_ICON_SIZE: 24,
  VIEW_PADDING: 32,
  EXPANSION_PANEL_HEIGHT: 56,
  SPACE_BETWEEN_ICON: 8,
  FROM_ICON_TO_TOP: 10,
  ACCORDION_TRANSLATE_Y: 45,
} as const;
/** The icons begin smaller than they end. */
const ICON_SCALE = 0.75;

/** From home to the diagnostics: the dashboard sinks and fades, and the icons of the checks fly to their rows. */
export function eOkPageTransition(_base: HTMLElement, options: PageTransitionOptions): Animation {
  const { enteringEl, leavingEl, direction } = options;
  const root = pageChange(options)
    .duration(options.duration ?? DURATION)
    .easing(EASING);
  if (direction !== 'forward') return root;

  // The later spread wins, so a motion can replace the timing and the default of disappearing, but
  // not the element. isAppearing matters for opacity() alone, which is why the parts that only
  // call transform() leave it out.
  const part = (element: Element | null | undefined, motion: Partial<PageElementMotion> = {}) =>
    new PageElementAnimation(createAnimation, root, { ...TIMING, isAppearing: false, ...motion, element });
  const home = (selector: string) => leavingEl?.querySelector(selector);
  const page = (selector: string) => enteringEl.querySelector(selector);
  const pageAll = (selector: string) => [...enteringEl.querySelectorAll(selector)];

  for (const sinking of ['#home-page-content', '#main-navigation-panel']) {
    part(home(sinking), { duration: 250 }).transform('translateY(0)', 'translateY(300%)');
  }
  part(home('app-z-ez-header')).opacity();
  part(home('.dashboard-wrapper')).opacity();
  part(home('app-z-ez-indication'), { duration: 100 }).opacity();

  const appearing = { isAppearing: true, delay: 100, duration: 300 };
  part(page('#toolbar-close-icon'), appearing).opacity();
  part(page('.z-ez-view__title'), appearing).opacity();
  part(page('#z-ez-accordion'), { delay: 100, timingFunction: 'cubic-bezier(0.26, 1, 0.48, 1)' }).transform(
    `translateY(-${EOkLayout.ACCORDION_TRANSLATE_Y}px)`,
    'translateY(0)',
  );
  for (const issues of pageAll('.issues')) part(issues, appearing).opacity();
  for (const title of pageAll('.expansion-panel-header__title')) {
    part(title, { ...appearing, delay: 200, timingFunction: EASING }).opacity();
  }
  for (const chevron of pageAll('.panel-header__icon')) {
    part(chevron, { ...appearing, timingFunction: EASING }).opacity();
  }
  pageAll('.expansion-panel-header__icon').forEach((icon, index, icons) => {
    // The translation stands after the scale and shrinks with it: at 0.75, 100px move the icon by
    // 75px on the screen. This is why placeAtHome divides the measured width and title height by
    // ICON_SCALE.
    part(icon, { duration: 400, timingFunction: 'cubic-bezier(0.76, 0, 0.24, 1)' }).transform(
      `scale(${ICON_SCALE}) ${placeAtHome(enteringEl, index, icons.length)}`,
      'scale(1) translate(0, 0)',
    );
  });
  return root;
}

/** Where home had shown the icon, relative to its row on this page. */
function placeAtHome(page: HTMLElement, index: number, count: number): string {
  // Both sizes are read while the animation is built, so the page must have its layout by then; a
  // missing element counts as 0.
  const width = page.querySelector('.z-ez-view')?.clientWidth ?? 0;
  const titleHeight = page.querySelector('.z-ez-view__title')?.clientHeight ?? 0;
  const after = count - 1 - index;
  // Counted from the right edge, so the last icon lies furthest right. With a width of 392 and
  // three icons, 360 / 0.75 = 480, and x is 480 - 72 - 16 = 392 for the first, 424 for the second
  // and 456 for the last.
  const x =
    (width - EOkLayout.VIEW_PADDING) / ICON_SCALE -
    EOkLayout.ACCORDION_ICON_SIZE * (after + 1) -
    EOkLayout.SPACE_BETWEEN_ICON * after;
  // Lower rows have further to come down from. With a title 60 high, the first icon starts at 45 -
  // 80 = -35 and the fourth at 45 - 80 - 168 - 40 = -243.
  const y =
    EOkLayout.ACCORDION_TRANSLATE_Y -
    titleHeight / ICON_SCALE -
    EOkLayout.EXPANSION_PANEL_HEIGHT * index -
    (EOkLayout.FROM_ICON_TO_TOP * index) / ICON_SCALE;
  return `translate(${x}px, ${y}px)`;
}
