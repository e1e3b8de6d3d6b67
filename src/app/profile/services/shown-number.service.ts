import { Service, inject } from '@angular/core';
import { Observable, map, of, switchMap, take } from 'rxjs';
import { PersonalAccountService } from '../../core/account/personal-account.service';
import { RelatedPartyRecord } from '../../core/account/related-party';
import { RelatedPartyService } from '../../core/account/related-party.service';
import { getFormatPhone, sameNumber } from '../../core/common/phone-number';
import { SessionAccount } from '../../core/session/session-account';
import { SessionService } from '../../core/session/session.service';
import { StorageService } from '../../core/storage/storage.service';
import { AccessType } from '../../core/tables/related-party';
import { StorageKey } from '../../core/tables/storage-key';

/** The number that the page shows. One of a personal account has a role, `accountNumber`, `offset` and its SIM card. */
export interface ShownNumber extends SessionAccount {
  readonly role: string;
  readonly iccId?: string;
  readonly tariffPlan?: string;
  /** On which page of the account's list the number stands. */
  readonly offset?: number;
}

/** The parameters of the address. Only who opens a number of a personal account gives `msisdn`. */
export interface NumberDetailsParams {
  readonly phone?: string;
  readonly accountNumber?: string;
  readonly msisdn?: string;
  readonly offset?: string;
}

interface FoundNumber {
  readonly account: ShownNumber;
  /** The owner's numbers, the own one first. Null for a number of a personal account. */
  readonly phones: RelatedPartyRecord | null;
}

/** Finds the number that an address names; fails when the owner has no such number. */
@Service()
export class ShownNumberService {
  private readonly personalAccounts = inject(PersonalAccountService);
  private readonly relatedParty = inject(RelatedPartyService);
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);

  findLinked({ phone }: NumberDetailsParams): Observable<FoundNumber> {
    return this.relatedParty.getParentData().pipe(
      take(1),
      map((phones) => {
        const entry =
          phones && this.relatedParty.getPhoneData(phones, phone ?? this.session.getSession() ?? '');
        if (!entry) throw new Error('The number is not one of the account');
        return { account: { ...entry, role: entry.role ?? '' }, phones };
      }),
    );
  }

  /** Finds a number of a personal account: on the page where it was last, else in the whole list. */
  findInAccount(params: NumberDetailsParams): Observable<FoundNumber> {
    const accountNumber = params.accountNumber || (this.session.accountNumber ?? '');
    const number = getFormatPhone(params.msisdn ?? this.session.getSession());
    const offset = Number(params.offset ?? this.storage.get(StorageKey.ACCOUNT_DB_OFFSET)) || 0;
    const find = (from: number, search?: string) =>
      this.personalAccounts.getPhonesByPA(accountNumber, from, search).pipe(
        take(1),
        map((phones) => phones.find(({ msisdn }) => sameNumber(msisdn, number))),
      );
    return find(offset).pipe(
      switchMap((phone) => (phone ? of(phone) : find(0, number))),
      map((phone) => {
        if (!phone) throw new Error('The number is not one of the personal account');
        // moved, not copied: where both names exist, `relDescr` would hide the one that is changed here
        const { relDescr: text, ...listed } = phone;
        return { account: { ...listed, text, role: AccessType.PA, accountNumber }, phones: null };
      }),
    );
  }
}
