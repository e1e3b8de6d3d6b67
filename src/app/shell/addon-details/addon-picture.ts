/** Which picture goes with which category of add-ons, in lower case. */
const KINDS: Readonly<Record<string, string | undefined>> = {
  calls: 'calls',
  care: 'care',
  content: 'content',
  internet: 'internet',
  money: 'money',
  operationssim: 'sim',
  roaming: 'roaming',
  year_of_service: 'year',
};

/** The picture for an add-on that has none of its own. */
export function defaultPictureOf(category: string | undefined): string {
  const kind = KINDS[category?.toLowerCase() ?? ''];
  return kind ? `/assets/images/add-ons/${kind}.webp` : '/assets/images/others/add-on-default.webp';
}
