const ATOM = '[^<>()[\\]\\\\.,;:@"\\s]+';
const LOCAL_PART = `(?:${ATOM}(?:\\.${ATOM})*|".+")`;
const DOMAIN = '(?:\\[\\d{1,3}(?:\\.\\d{1,3}){3}\\]|(?:[a-z\\d-]+\\.)+[a-z]{2,})';
const ADDRESS = new RegExp(`^${LOCAL_PART}@${DOMAIN}$`, 'i');

/** Whether a letter can be sent there, as far as the address itself tells. */
export function isEmailAddress(text: string): boolean {
  return ADDRESS.test(text);
}
