import { Service, inject } from '@angular/core';
import { Observable, switchMap } from 'rxjs';
import { fetchOnce } from '../../core/common/fetch-once';
import { WordingService } from '../../core/settings/wording.service';
import { StorageService } from '../../core/storage/storage.service';
import { LinkKey } from '../../core/tables/link-key';
import { OrderValues } from '../../core/tables/product-order';
import { StorageKey } from '../../core/tables/storage-key';
import { DrawerDismissResult } from '../../kit/drawer/drawer-options';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { ContractData, contractDraft } from './contract-draft';

/** A number's contract and that of a new number can be under way at once: each has a draft of its own. */
export type ContractKey = StorageKey.PROJECT_OF_CONTRACT | StorageKey.NEW_SALE_PROJECT_OF_CONTRACT;

/** The contract that somebody is about to sign, to be read before. Its data goes when the flow ends. */
@Service()
export class ProjectOfContractService {
  private readonly drawers = inject(DrawerService);
  private readonly storage = inject(StorageService);
  private readonly wording = inject(WordingService);

  private readonly drawer$ = fetchOnce(() => import('../../shell/terms/terms-and-conditions.component'));

  /** What the order knows of the person and the number. */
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

  /** A field that is given without a value is forgotten. */
  updateData(key: ContractKey, changes: ContractData): void {
    this.storage.set(key, { ...this.dataOf(key), ...changes });
  }

  removeData(key: ContractKey): void {
    this.storage.remove(key);
  }

  /** Shows the contract, without a key as an empty form; answers when it is closed. */
  init(key?: ContractKey): Observable<DrawerDismissResult | undefined> {
    return this.drawer$.pipe(
      switchMap(({ TermsAndConditionsComponent }) => {
        const template = this.wording.getWording(LinkKey.PROJECT_OF_CONTRACT).link;
        const termsTemplateHtml = contractDraft(template, key ? this.dataOf(key) : {}, !!key);
        return this.drawers.init(TermsAndConditionsComponent, {
          isDismissible: true,
          bindings: { termsTemplateHtml, isShowButton: true },
        });
      }),
    );
  }

  private dataOf(key: ContractKey): ContractData {
    return this.storage.get<ContractData>(key) ?? {};
  }
}
