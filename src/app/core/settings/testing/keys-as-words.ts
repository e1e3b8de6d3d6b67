import {
  MissingTranslationHandler,
  MissingTranslationHandlerParams,
  provideMissingTranslationHandler,
  provideTranslateService,
} from '@ngx-translate/core';

/** Each wording reads as its key, so that a test knows it again. */
class KeysAsWords implements MissingTranslationHandler {
  handle({ key }: MissingTranslationHandlerParams) {
    return /^links\.(?!.*\.(?:name|link)$)/.test(key) ? { name: `${key}.name`, link: `${key}.link` } : key;
  }
}

export const provideKeysAsWords = () =>
  provideTranslateService({ missingTranslationHandler: provideMissingTranslationHandler(KeysAsWords) });
