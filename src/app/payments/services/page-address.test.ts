import { toPageAddress } from './page-address';

it.each([
  ['https://bank.example/3ds?id=1', true],
  ['http://127.0.0.1:4000/page', true],
  ['javascript:alert(1)', false],
  ['data:text/html,<script>1</script>', false],
  ['//bank.example', false],
  ['/primary/main', false],
  ['https://', false],
  [undefined, false],
])('only a page of the web is shown in a frame: %s', (address, isShown) => {
  expect(toPageAddress(address)).toBe(isShown ? address : null);
});
