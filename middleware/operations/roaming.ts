/*
 * Lists the countries with their roaming prices in the caller's language.
 */
import { countries } from '../content/countries.ts';
import { operation } from '../operation.ts';

/** The prices of calls, messages and data abroad. */
export const roamingOperations = [
  operation({
    method: 'GET',
    path: '/entity/api/functions/MYTL-ROAMING-COUNTRIES',
    profile: 'MYTL-ROAMING-COUNTRIES',
    caller: 'subscriber',
    query: { paymentMethod: /^(PRP|POP)$/, tariffPlanCode: 'text' },
    // The prices are taken by position: data, call, message. A country whose list had another
    // order would show them under the wrong service. The order field counts from 1, so the first
    // country gets 1. Countries without an embassy have no such field at all, rather than an empty
    // one.
    answer: ({ address, language }) => ({
      roamingCountries: countries.map(
        ({ code, name, prices: [data, call, message], addons, embassy }, index) => ({
          name: name[language],
          key: code,
          order: index + 1,
          flagUrl: `${address}/pictures/${code}.svg`,
          serviceCodes: addons,
          link: addons.includes('ROAMWORLD') ? 'roamingDistantCountry' : '',
          internetService: { unit: 1, price: data, text: 'roamingDataPrice' },
          callService: { unit: 1, price: call, text: 'roamingCallPrice' },
          smsService: { unit: 1, price: message, text: 'roamingSmsPrice' },
          ...(embassy && {
            embassy: { phoneNumber: embassy.phoneNumber, location: embassy.location[language] },
          }),
        }),
      ),
    }),
  }),
];
