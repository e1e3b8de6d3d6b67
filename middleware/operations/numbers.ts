/*
 * Answers what kinds of number are for sale and which numbers fit a search, reading the stock from
 * the content and the taken ones from operator.newSales.
 */
import { freeNumbers, matches, numberCategories } from '../content/free-numbers.ts';
import { operation } from '../operation.ts';

const channel = { channel: /^ZUZUDUDURI-APP$/ };

/** The numbers that can be bought, and what they cost. */
export const numberOperations = [
  operation({
    method: 'GET',
    path: '/offering/tmf-api/productCatalogManagement/v4/category',
    profile: 'NUMBER-CATEGORIES',
    caller: 'anyone',
    headers: channel,
    answer: ({ language }) =>
      numberCategories.map(({ id, name, price }) => ({ id, name: name[language], price })),
  }),
  operation({
    method: 'GET',
    path: '/resource/api/resourceInventoryManagement/v2/logicalResource',
    profile: 'AVAILABLE-MSISDNS',
    caller: 'anyone',
    headers: channel,
    query: { searchQuery: /^(\*|[\d?]{7})$/, searchType: /^mask$/, category: /^\w*$/ },
    // An empty category leaves all of them in. Whether a number is taken is asked anew for each
    // request, so one taken in a sale drops out of the next search.
    answer: ({ query, operator, journey }) =>
      freeNumbers(journey.name)
        .filter(({ category }) => !query.category || category === query.category)
        .filter(
          (number) => matches(number, query.searchQuery) && !operator.newSales.isNumberTaken(number.id),
        ),
  }),
];
