const months = Array.from({ length: 12 }, (_, month) =>
  new Date(2000, month).toLocaleString('en', { month: 'long' }),
);

/** Keys of texts that the app puts together: how they begin, and everything that can follow. */
export const composedTexts: Readonly<Record<string, readonly string[]>> = {
  'kit.action.': ['close_outlined', 'search', 'calls_contacts', 'camera', 'copy'],
  'months.': months,
};
