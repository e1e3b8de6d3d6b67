import type { Page } from '@playwright/test';

/** Makes the browser show reminders by the clock of the page; answers what they have said until now. */
export async function hearReminders(page: Page): Promise<string[]> {
  const heard: string[] = [];
  await page.exposeFunction('tellReminder', (title: string) => void heard.push(title));
  await page.addInitScript(() => {
    const { tellReminder } = window as unknown as { tellReminder(title: string): Promise<void> };
    class Reminder extends EventTarget {
      static readonly permission = 'granted';
      static readonly requestPermission = () => Promise.resolve('granted');
      constructor(title: string) {
        super();
        void tellReminder(title);
        window.addEventListener('tapped-reminder', () => this.dispatchEvent(new Event('click')));
      }
    }
    Object.assign(window, { Notification: Reminder });
  });
  return heard;
}

/** The reminders that are shown are tapped. */
export const tapReminder = (page: Page) =>
  page.evaluate(() => window.dispatchEvent(new Event('tapped-reminder')));
