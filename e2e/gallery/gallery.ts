import { expect, test as base } from '@playwright/test';

export { expect };

/** Checks of the kit in a real browser, on the pages of the gallery. An error on the page fails them. */
export const test = base.extend({
  baseURL: ({}, use) => use(process.env['GALLERY_URL']),
  page: async ({ page }, use) => {
    const errors: Error[] = [];
    page.on('pageerror', (error) => errors.push(error));
    await use(page);
    expect(errors).toEqual([]);
  },
});
