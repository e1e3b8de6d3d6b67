const ATOM = '[^<>()[\\]\\\\.,;:@"\\s]+';
const LOCAL_PART = `(?:${ATOM}(?:\\.${ATOM})*|".+")`;
const DOMAIN = '(?:\\[\\d{1,3}(?:\\.\\d{1,3}){3}\\]|(?:[a-z\\d-]+\\.)+[a-z]{2,})';
const ADDRESS = new RegExp(`^${LOCAL_PART}@${DOMAIN}$`, 'i');

/** Whether the text has the form of an e-mail address. */
export function isEmailAddress(text: string): boolean {
  return ADDRESS.test(text);
}
