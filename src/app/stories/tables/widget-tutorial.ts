/*
 * Lists the pictures and wording keys of a tutorial, one list for Android and one for iOS. The
 * order of a list is the order of its steps. Android has four steps and iOS five, so code that
 * walks through them has to take the length from the list it shows.
 */
import { LinkKey } from '../../core/tables/link-key';

export interface WidgetTutorialStep {
  readonly image: string;
  readonly wording: LinkKey;
}

/**
 * A relative path: used as an image address, it is resolved against the base URL of the document.
 */
const folder = './assets/images/widgets-onboarding';

/** How the app's widget gets onto the home screen of each kind of phone. */
export const WIDGET_TUTORIAL_STEPS: Readonly<Record<'android' | 'ios', readonly WidgetTutorialStep[]>> = {
  android: [
    { image: `${folder}/android/step_1.webp`, wording: LinkKey.WIDGET_TUTORIAL_1_STEP_ANDROID },
    { image: `${folder}/android/step_2.webp`, wording: LinkKey.WIDGET_TUTORIAL_2_STEP_ANDROID },
    { image: `${folder}/android/step_3.webp`, wording: LinkKey.WIDGET_TUTORIAL_3_STEP_ANDROID },
    { image: `${folder}/android/step_4.webp`, wording: LinkKey.WIDGET_TUTORIAL_4_STEP_ANDROID },
  ],
  ios: [
    { image: `${folder}/ios/step_1.webp`, wording: LinkKey.WIDGET_TUTORIAL_1_STEP_IOS },
    { image: `${folder}/ios/step_2.webp`, wording: LinkKey.WIDGET_TUTORIAL_2_STEP_IOS },
    { image: `${folder}/ios/step_3.webp`, wording: LinkKey.WIDGET_TUTORIAL_3_STEP_IOS },
    { image: `${folder}/ios/step_4.webp`, wording: LinkKey.WIDGET_TUTORIAL_4_STEP_IOS },
    { image: `${folder}/ios/step_5.webp`, wording: LinkKey.WIDGET_TUTORIAL_5_STEP_IOS },
  ],
};
