import { KitAnimations } from './kit-animations';
import { Easing, shift } from './motion-steps';
import { motionTrigger } from './motion-trigger';

/** Motions that the support chat and the history lists share. */
export const SharedAnimations = {
  windowTranslate: KitAnimations.windowTranslate,

  scrollButtonScale: motionTrigger({
    changes: {
      enter: () => ({ steps: [shift('scale(0)', 'scale(1)', { duration: 333, easing: Easing.STANDARD })] }),
      leave: () => ({ steps: [shift('scale(1)', 'scale(0)', { duration: 150, easing: Easing.STANDARD })] }),
    },
  }),
};
