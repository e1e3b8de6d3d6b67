/*
 * Answers the calls of the phone book in a browser. The people come from the first source that has
 * a list: the browser's own contact picker, then the sample contacts of the environment, then an
 * empty list. They are then brought into the shape that the phone's plugin gives.
 */
import { Environment } from '../../../core/common/environment';
import { readJson } from '../../../core/storage/read-json';
import type { Contacts } from '../contacts';

interface PickedContact {
  readonly name?: readonly string[];
  readonly tel?: readonly string[];
}

/** Browsers on phones let people pick contacts for the page. */
interface NavigatorWithContacts extends Navigator {
  readonly contacts?: {
    select(properties: string[], options: { multiple: boolean }): Promise<PickedContact[]>;
  };
}

export const contacts: Contacts = {
  // Nothing is asked here, so the answer is the same where the browser has no picker.
  checkPermissions: async () => ({ contacts: 'granted' }),
  requestPermissions: async () => ({ contacts: 'granted' }),
  async getContacts() {
    const browser: NavigatorWithContacts = navigator;
    // Only a missing list moves on to the next source. An empty pick stays empty, and a picker
    // that fails makes the whole call fail.
    const picked =
      (await browser.contacts?.select(['name', 'tel'], { multiple: true })) ??
      readJson<readonly PickedContact[]>(Environment.sampleContacts) ??
      [];
    // A first pick of name ['Ann'] and tel ['1', '2'] becomes contactId '0', display 'Ann' and two
    // phones. The id is only the position in this answer, so the same person can get another one
    // next time.
    return {
      contacts: picked.map(({ name, tel }, index) => ({
        contactId: String(index),
        name: { display: name?.[0] ?? null },
        phones: tel?.map((number) => ({ number })),
      })),
    };
  },
};
