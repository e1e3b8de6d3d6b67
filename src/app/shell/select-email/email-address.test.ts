import { isEmailAddress } from './email-address';

it.each([
  ['olena.k@mail.tarnello.example', true],
  ['OLENA@MAIL.EXAMPLE', true],
  ['"olena k"@mail.example', true],
  ['olena@[10.0.0.1]', true],
  ['olena..k@mail.example', false],
  ['olena@mail.e', false],
  ['olena@mail', false],
  ['olena.mail.example', false],
  ['olena k@mail.example', false],
  ['', false],
])('"%s" can get a letter: %s', (text, isAddress) => {
  expect(isEmailAddress(text)).toBe(isAddress);
});
