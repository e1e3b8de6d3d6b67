import { isValidJSONString, toCamelCase } from './texts';

describe('texts', () => {
  it.each([
    ['EVENT_NAME', 'eventName'],
    ['STEP_2_DONE', 'step2Done'],
  ])('writes %s as %s', (text, result) => expect(toCamelCase(text)).toBe(result));

  it.each([
    ['{"a":1}', true],
    ['<html>', false],
    ['', false],
    [undefined, true],
  ])('%j is JSON: %s', (text, valid) => expect(isValidJSONString(text)).toBe(valid));
});
