/** By the category of the add-on, in lower case. */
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

/** What stands for an add-on whose own picture is missing. */
export function defaultPictureOf(category: string | undefined): string {
  const kind = KINDS[category?.toLowerCase() ?? ''];
  return kind ? `/assets/images/add-ons/${kind}.webp` : '/assets/images/others/add-on-default.webp';
}
