/*
 * Checks the editing and the search query as plain text, without a component. An editing case
 * gives the text before, then the text and caret that the edit has left, then the expected result.
 * read and write translate between the "|" notation and a text with a caret, so one string
 * compares both.
 */
import { ANY_DIGITS, editWantedDigits, searchQueryOf } from './wanted-digits';

/** The line in the text stands for the caret. */
const read = (text: string) => ({ text: text.replace('|', ''), caret: text.indexOf('|') });
/**
 * The reverse of read: "123 4X XX" with the caret at 5 becomes "123 4|X XX".
 */
const write = ({ text, caret }: { text: string; caret: number }) =>
  `${text.slice(0, caret)}|${text.slice(caret)}`;

describe('the digits that somebody wants in a number', () => {
  // In "a deleted gap" 5 characters follow the caret, so the edit ends at 9 - 5 = 4. It covers
  // place 3 alone, which is a space and stays, so only the caret moves.
  it.each([
    ['the first digit', ANY_DIGITS, '1|XXX XX XX', '1|XX XX XX'],
    ['a digit over the gap', '123 XX XX', '1234| XX XX', '123 4|X XX'],
    ['a digit in place of another', '123 XX XX', '15|23 XX XX', '15|3 XX XX'],
    ['the same digit again', '11X XX XX', '1|11X XX XX', '1|1X XX XX'],
    ['a digit behind the last place', '12X XX XX', '12X XX XX3|', '123| XX XX'],
    ['a digit too many', '123 45 67', '123 45 678|', '123 45 67|'],
    ['a letter', '12X XX XX', '12a|X XX XX', '12|X XX XX'],
    ['several digits at once', ANY_DIGITS, '12-34|XXX XX XX', '123 4|X XX'],
    ['more digits than there are places', '12X XX XX', '1299999999|X XX XX', '129 99 99|'],
    ['a deleted digit', '123 4X XX', '123 |X XX', '123 |XX XX'],
    ['a deleted gap', '123 XX XX', '123|XX XX', '123| XX XX'],
    ['a deleted free place', '12X XX XX', '12| XX XX', '12|X XX XX'],
    ['a deleted text', '123 45 67', '|', '|XXX XX XX'],
  ])('takes %s', (_what, before, after, expected) => {
    expect(write(editWantedDigits(before, read(after)))).toBe(expected);
  });

  it.each([
    [ANY_DIGITS, '*'],
    ['12X XX X9', '12????9'],
    ['123 45 67', '1234567'],
  ])('looks for %s as %s', (text, query) => {
    expect(searchQueryOf(text)).toBe(query);
  });
});
