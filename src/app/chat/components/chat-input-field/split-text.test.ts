/*
 * Checks where `splitText` cuts: not at all, at a gap, within a long word, and before an emoji.
 */
import { splitText } from './split-text';

describe('splitText', () => {
  it.each([
    ['Вітаю', ['Вітаю']],
    ['Не працює дома', ['Не працює', 'дома']],
    ['Не працює\n\nвдома', ['Не працює', 'вдома']],
    ['абвгґдеєжзиі', ['абвгґдеєжз', 'иі']],
    ['абвгґдеєж😀', ['абвгґдеєж', '😀']],
  ])('sends "%s" as %j, where ten letters are the most', (text, parts) => {
    expect(splitText(text, 10)).toEqual(parts);
  });
});
