/** Messages, or parts of them, that the crash reporter drops: they name no fault that anyone could mend. */
export const IGNORED_ERRORS: readonly string[] = [
  'Uncaught (in promise) Error',
  'Handled unknown error',
  "Cannot read properties of undefined (reading 'error')",
  "Cannot read property 'error' of undefined",
  'Object captured as exception with keys: error, status',
  'Object captured as exception with keys: error, headers, status, url',
  '.find is not a function',
  'NG02200',
];
