import { Service, inject } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { TranslateService } from '@ngx-translate/core';
import { Observable, defer, filter, finalize, map, of, switchMap, tap } from 'rxjs';
import { SpinnerService } from '../../core/bus/spinner.service';
import { fetchOnce } from '../../core/common/fetch-once';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { StorageService } from '../../core/storage/storage.service';
import { LinkKey } from '../../core/tables/link-key';
import { OrderValues } from '../../core/tables/product-order';
import { StorageKey } from '../../core/tables/storage-key';
import { DrawerDismissResult } from '../../kit/drawer/drawer-options';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { ContractData, contractDraft } from './contract-draft';
import { keepHarmlessStyles } from './contract-styles';

/**
 * The storage keys of the drafts. A contract for the number, and one for a new number, can be under way at
 * once.
 */
export type ContractKey = StorageKey.PROJECT_OF_CONTRACT | StorageKey.NEW_SALE_PROJECT_OF_CONTRACT;

/** The titles, the same as on the cards that open the contract. */
const TITLES = {
  empty: 'what-u-need.prp-to-pop-migration.project-of-contract.step-1.title',
  filled: 'prp-to-pop-migration.steps.signature.contract-info-card.title',
} as const;

/** Shows the contract to read before it is signed. Its data are deleted at the end of the flow. */
@Service()
export class ProjectOfContractService {
  private readonly catalog = inject(CatalogService);
  private readonly drawers = inject(DrawerService);
  private readonly errors = inject(ErrorToasterService);
  private readonly sanitizer = inject(DomSanitizer);
  private readonly spinner = inject(SpinnerService);
  private readonly storage = inject(StorageService);
  private readonly translate = inject(TranslateService);

  private readonly drawer$ = fetchOnce(() => import('../../shell/terms/terms-and-conditions.component'));

  /** The data for the contract that the order knows. */
  mapData(order: OrderValues, planName?: string): ContractData {
    return {
      cardIdFirstName: order['CARD_ID_FIRST_NAME_UA'],
      cardIdMiddleName: order['CARD_ID_MIDDLE_NAME_UA'],
      cardIdLastName: order['CARD_ID_LAST_NAME_UA'],
      cardIdResidence: order['CARD_ID_RESIDENCE_UA'],
      cardIdIssueDate: order['CARD_ID_ISSUE_DATE'],
      cardIdDocumentNumber: order['CARD_ID_DOCUMENT_NUMBER'],
      cardIdDepartment: order['CARD_ID_DEPARTMENT'],
      cardIdBirthday: order['CARD_ID_BIRTHDAY'],
      cardIdGender: order['CARD_ID_GENDER_UA'],
      cardIdTaxPayerNumber: order['CARD_ID_TAX_PAYER_NUMBER'],
      accountNumber: order['ACCOUNT_NUMBER'],
      financialBarring: order['FINANCIAL_BARRING'],
      emailTo: order['email_to'],
      msisdn: order['MSISDN'] || order['PHONE_NUMBER'],
      planName,
    };
  }

  /** Stores changes of the data. A field without a value is removed. */
  updateData(key: ContractKey, changes: ContractData): void {
    this.storage.set(key, { ...this.dataOf(key), ...changes });
  }

  removeData(key: ContractKey): void {
    this.storage.remove(key);
  }

  /**
   * Whether the contract can be read, as nobody must sign it otherwise. Its text comes only from the
   * operator, and is loaded again if it is missing. A failure is explained.
   */
  whenReadable(): Observable<boolean> {
    return defer(() => (this.template ? of(true) : this.askForTemplate()));
  }

  /** Shows the contract, or without a key an empty form. Emits when it is closed. */
  init(key?: ContractKey): Observable<DrawerDismissResult | undefined> {
    return this.whenReadable().pipe(
      filter(Boolean),
      switchMap(() => this.drawer$),
      switchMap(({ TermsAndConditionsComponent }) => {
        const draft = contractDraft(this.template, key ? this.dataOf(key) : {}, !!key);
        const termsTemplateHtml = keepHarmlessStyles(draft, this.sanitizer);
        return this.drawers.init(TermsAndConditionsComponent, {
          title: this.translate.instant(TITLES[key ? 'filled' : 'empty']),
          isDismissible: true,
          bindings: { termsTemplateHtml, isShowButton: true },
        });
      }),
    );
  }

  private askForTemplate(): Observable<boolean> {
    this.spinner.spinner = true;
    return this.catalog.get({ isLinks: true, expired: 0 }).pipe(
      map(() => !!this.template),
      tap((isThere) => {
        if (!isThere) this.errors.show(this.translate.instant('project-of-contract.missing'));
      }),
      finalize(() => (this.spinner.spinner = false)),
    );
  }

  private get template(): string {
    return this.catalog.links()[LinkKey.PROJECT_OF_CONTRACT]?.link ?? '';
  }

  private dataOf(key: ContractKey): ContractData {
    return this.storage.get<ContractData>(key) ?? {};
  }
}
