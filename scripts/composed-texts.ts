/** Keys of texts that the app puts together: how they begin, and everything that can follow. */
export const composedTexts: Readonly<Record<string, readonly string[]>> = {};
