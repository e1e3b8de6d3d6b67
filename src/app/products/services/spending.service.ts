/*
 * Reads and writes the history of e-mail attempts and the last choices made for them, straight
 * from and to the storage without a copy in memory. The lists are kept apart by a key that the
 * caller gives, so the same key has to be used for reading and writing.
 */
import { Service, inject } from '@angular/core';
import { StorageService } from '../../core/storage/storage.service';
import { EmailReportStorageKey, ReportKind } from '../../core/tables/report';
import { EmailAttempt, InvoiceAttempt } from '../tables/email-report';

/** Remembers what was sent by e-mail, and how. Deleted at a sign-out. */
@Service()
export class SpendingService {
  private readonly storage = inject(StorageService);

  getEmailAttemptList(key: string): readonly EmailAttempt[] | null {
    return this.storage.get(`${key}.${EmailReportStorageKey.EMAIL_ATTEMPTS_LIST}`);
  }

  /**
   * Replaces the stored list, so a caller that adds an attempt has to pass the earlier ones too.
   */
  setEmailAttemptList(key: string, attempts: readonly EmailAttempt[]): void {
    this.storage.set(`${key}.${EmailReportStorageKey.EMAIL_ATTEMPTS_LIST}`, attempts);
  }

  /**
   * Gives an empty list if nothing is stored, whereas the list of e-mail attempts can be null.
   */
  getEmailInvoiceList(key: string): readonly InvoiceAttempt[] {
    return this.storage.get(`${key}.${EmailReportStorageKey.EMAIL_INVOICE_LIST}`) ?? [];
  }

  setEmailInvoiceList(key: string, attempts: readonly InvoiceAttempt[]): void {
    this.storage.set(`${key}.${EmailReportStorageKey.EMAIL_INVOICE_LIST}`, attempts);
  }

  /**
   * Stored without a caller's key, so one address is shared by all of them.
   */
  getLastInvoiceEmail(): string | null {
    return this.storage.get(EmailReportStorageKey.LAST_INVOICE_EMAIL);
  }

  setLastInvoiceEmail(email: string): void {
    this.storage.set(EmailReportStorageKey.LAST_INVOICE_EMAIL, email);
  }

  /** Which document an owner with a contract wants to get: the bill or the report. */
  getFormatSendEmail(): ReportKind | null {
    return this.storage.get(EmailReportStorageKey.FORMAT_MAIL);
  }

  setFormatSendEmail(kind: ReportKind): void {
    this.storage.set(EmailReportStorageKey.FORMAT_MAIL, kind);
  }
}
