/*
 * Compares a filled and an empty draft of one small template with the exact markup expected.
 */
import { ContractData, contractDraft } from './contract-draft';

describe('contractDraft', () => {
  const template =
    '<p class="ACCOUNT_NUMBER_FIELD">{account-number}</p>{surname}|{surname}|{email}|{sex-man}|{sex-woman}|{phone}';

  // As a plain replacement string, '$&' would insert the matched place itself; here it has to
  // appear as typed, with its ampersand escaped.
  it.each<[string, ContractData, boolean, string]>([
    [
      'what somebody typed as text',
      { cardIdLastName: '$&', emailTo: '"<img src=x>"@a.ua', cardIdGender: 'Ч', msisdn: '380671234567' },
      true,
      '<p class="hidden"></p>$&amp;|{surname}|&quot;&lt;img src=x&gt;&quot;@a.ua|X||+380671234567',
    ],
    [
      'an empty form for who is known already',
      { accountNumber: '42', cardIdLastName: 'Коваль' },
      false,
      '<p class="ACCOUNT_NUMBER_FIELD"></p>|{surname}||||',
    ],
  ])('shows %s', (_what, data, isFilled, shown) => {
    expect(contractDraft(template, data, isFilled)).toBe(shown);
  });
});
