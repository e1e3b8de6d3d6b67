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

/** For browsers without a phone book, so that numbers can be chosen there as well. */
const someContacts: readonly PickedContact[] = [
  { name: ['Анна Коваль'], tel: ['+380 67 222 22 22', '050 111 22 33'] },
  { name: ['Богдан'], tel: ['(063) 444-55-66'] },
  { name: ['Їжакевич Ірина'], tel: ['380973334455'] },
  { name: ['Max Mustermann'], tel: ['+49 30 123456789'] },
  { tel: ['0661234567'] },
];

export const contacts: Contacts = {
  checkPermissions: async () => ({ contacts: 'granted' }),
  requestPermissions: async () => ({ contacts: 'granted' }),
  async getContacts() {
    const browser: NavigatorWithContacts = navigator;
    const picked = (await browser.contacts?.select(['name', 'tel'], { multiple: true })) ?? someContacts;
    return {
      contacts: picked.map(({ name, tel }, index) => ({
        contactId: String(index),
        name: { display: name?.[0] ?? null },
        phones: tel?.map((number) => ({ number })),
      })),
    };
  },
};
