import { DrawerDismissResult } from '../../kit/drawer/drawer-options';
import { GroupRecord } from '../../kit/group-item/rk-group-item.component';

export const PhoneDirectoryGroup = {
  /** The numbers of the account. */
  PHONES: 'phones',
  /** The phone book. */
  CONTACTS: 'contacts',
} as const;
export type PhoneDirectoryGroup = (typeof PhoneDirectoryGroup)[keyof typeof PhoneDirectoryGroup];

/** Which flow asks for a number. */
export const PhoneDirectoryInitializer = {
  /** Here the subscriber has to confirm the chosen number. */
  RECOMMENDATION: 'RECOMMENDATION',
  MONEY_TRANSFER: 'MONEY_TRANSFER',
} as const;
export type PhoneDirectoryInitializer =
  (typeof PhoneDirectoryInitializer)[keyof typeof PhoneDirectoryInitializer];

/** The offer for which a number is chosen, for the analytics. */
export interface DirectoryInitializer {
  readonly type: PhoneDirectoryInitializer;
  readonly title?: string;
  readonly id?: string;
}

/** Texts are translation keys or wordings. */
export interface PhoneDirectoryConfig {
  readonly title: string;
  readonly searchBarPlaceholder: string;
  /** Text of the button that takes a typed number. */
  readonly submitButtonText: string;
  /** What the drawer says once a number was typed. The number replaces "{number}" in the texts. */
  readonly emptyPageConfig: {
    readonly icon: string;
    readonly chooseNumberText: string;
    readonly notFullNumberEnteredText: string;
    readonly notFoundNumberText: string;
  };
  /** Asks whether the chosen number is the right one. Its description has a place for "{name} {phone}". */
  readonly selectedNumberStateConfig?: {
    readonly icon: string;
    readonly description: string;
    readonly primaryButtonText: string;
    readonly secondaryButtonText: string;
  };
  readonly isPhonesGroupExist: boolean;
  /** Whether the number in use can be chosen too. */
  readonly isCurrentSessionInPhones: boolean;
  readonly initializer: DirectoryInitializer;
}

/** A number that can be chosen. */
export interface DirectoryListItem extends GroupRecord {
  readonly phone: string;
  /** Where the number was found; absent if it was typed. */
  readonly group?: PhoneDirectoryGroup;
}

export interface DirectoryGroup {
  readonly name: PhoneDirectoryGroup;
  readonly title: string;
  /** Null when the app may not read the phone book. */
  readonly listItems: readonly DirectoryListItem[] | null;
}

/** The chosen number as "0" and nine digits; empty when none was chosen. */
export interface ChosenNumber extends DrawerDismissResult<string> {
  readonly data: string;
}
