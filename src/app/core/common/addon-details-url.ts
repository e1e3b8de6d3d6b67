import { Routes } from '../tables/routes';

const { addons } = Routes.main.pages;

/** The page that shows the add-on with this code; two have a page of their own. */
export function getAddonDetailsUrl(code: string): string {
  if (code === 'PRPDIIASIM') return addons.pages.diia.url;
  if (code === 'TARNELLOTV') return addons.pages.tarnelloTv.url;
  return addons.pages.details.url;
}
