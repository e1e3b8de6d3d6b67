import { DrawerDismissResult } from '../../kit/drawer/drawer-options';
import { GroupRecord } from '../../kit/group-item/rk-group-item.component';

export const PhoneDirectoryGroup = {
  /** The numbers of the account. */
  PHONES: 'phones',
  /** The phone book. */
  CONTACTS: 'contacts',
} as const;
export type PhoneDirectoryGroup = (typeof PhoneDirectoryGroup)[keyof typeof PhoneDirectoryGroup];

/** Who asks for a number. */
export const PhoneDirectoryInitializer = {
  /** A chosen number is shown once more before it is taken. */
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
  /** What is said of a typed number, which stands where a text has "{number}". */
  readonly emptyPageConfig: {
    readonly icon: string;
    readonly chooseNumberText: string;
    readonly notFullNumberEnteredText: string;
    readonly notFoundNumberText: string;
  };
  /** Asks whether the chosen number is the right one; its description has a place for "{name} {phone}". */
  readonly selectedNumberStateConfig?: {
    readonly icon: string;
    readonly description: string;
    readonly primaryButtonText: string;
    readonly secondaryButtonText: string;
  };
  readonly isPhonesGroupExist: boolean;
  /** Offers the active number, too. */
  readonly isCurrentSessionInPhones: boolean;
  readonly initializer: DirectoryInitializer;
}

/** A number that can be chosen. */
export interface DirectoryListItem extends GroupRecord {
  readonly phone: string;
  /** Absent for a typed number. */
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
