/** How far the page has to scroll to show the element right under the titles of the tabs. */
export function scrollOffsetOf(element: HTMLElement): number {
  const tabs = element.closest('rk-tabs');
  const page = tabs?.closest('.content');
  if (!page) return 0;
  const titles = tabs?.querySelector('[role=tablist]')?.clientHeight ?? 0;
  const offset = element.getBoundingClientRect().top - page.getBoundingClientRect().top;
  return Math.max(0, Math.round(offset - titles));
}
