import { escapeHtml } from '../../core/common/placeholders';

/** What stands in a contract; what is not known yet stays empty. */
export interface ContractData {
  readonly cardIdFirstName?: string;
  readonly cardIdMiddleName?: string;
  readonly cardIdLastName?: string;
  readonly cardIdResidence?: string;
  readonly cardIdIssueDate?: string;
  readonly cardIdDocumentNumber?: string;
  readonly cardIdDepartment?: string;
  readonly cardIdBirthday?: string;
  readonly cardIdGender?: string;
  readonly cardIdTaxPayerNumber?: string;
  readonly accountNumber?: string;
  readonly financialBarring?: string;
  readonly emailTo?: string;
  readonly msisdn?: string;
  readonly planName?: string;
  readonly iccid?: string;
}

const isMan = ({ cardIdGender = '' }: ContractData) => cardIdGender.toLowerCase() === 'ч';

const places: Readonly<Record<string, (data: ContractData) => string | undefined>> = {
  '{account-number}': (data) => data.accountNumber,
  '{surname}': (data) => data.cardIdLastName,
  '{name}': (data) => data.cardIdFirstName,
  '{third-name}': (data) => data.cardIdMiddleName,
  '{passport-number}': (data) => data.cardIdDocumentNumber,
  '{passport-giver}': (data) => data.cardIdDepartment,
  '{passport-date}': (data) => data.cardIdIssueDate,
  '{birthdate}': (data) => data.cardIdBirthday,
  '{taxpayer-number}': (data) => data.cardIdTaxPayerNumber,
  '{phone}': ({ msisdn = '' }) => `+${msisdn}`,
  '{plan}': (data) => data.planName,
  '{address}': (data) => data.cardIdResidence,
  '{email}': (data) => data.emailTo,
  '{iccid}': (data) => data.iccid,
  '{client-initials}': ({ cardIdFirstName = '', cardIdLastName = '' }) =>
    `${cardIdFirstName} ${cardIdLastName.toUpperCase()}`,
  '{sex-man}': (data) => (isMan(data) ? 'X' : ''),
  '{sex-woman}': (data) => (isMan(data) ? '' : 'X'),
};

/**
 * Puts the data into the operator's template, or leaves all places empty for a form. Markup in the data is
 * shown as text. Parts whose number is missing get a class that hides them.
 */
export function contractDraft(template: string, data: ContractData, isFilled: boolean): string {
  const filled = Object.entries(places).reduce(
    (text, [place, valueOf]) => text.replace(place, () => (isFilled ? escapeHtml(valueOf(data) ?? '') : '')),
    template,
  );
  const withAccount = data.accountNumber ? filled : filled.replace('ACCOUNT_NUMBER_FIELD', 'hidden');
  return data.iccid ? withAccount : withAccount.replace('ICCID_FIELD', 'hidden');
}
