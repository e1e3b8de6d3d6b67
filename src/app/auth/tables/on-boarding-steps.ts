import { LinkKey } from '../../core/tables/link-key';

/** A slide of the introduction: its animation, and the wording whose name is the title and whose link is the text. */
export interface OnBoardingStep {
  readonly name: string;
  readonly source: string;
  readonly wording: LinkKey;
  /** Moves the picture up, as its main part is low and the text would hide it. */
  readonly isRaised?: boolean;
}

const folder = '/assets/jsons/on-boarding';

export const ON_BOARDING_PREVIEW = `${folder}/preview.json`;

export const ON_BOARDING_STEPS: readonly OnBoardingStep[] = [
  { name: 'Cards', source: `${folder}/cards.json`, wording: LinkKey.ON_BOARDING_FIRST_STEP },
  {
    name: 'Navigation',
    source: `${folder}/navigation.json`,
    wording: LinkKey.ON_BOARDING_SCND_STEP,
    isRaised: true,
  },
  { name: 'Nubo', source: `${folder}/nubo.json`, wording: LinkKey.ON_BOARDING_THRD_STEP, isRaised: true },
  { name: 'EOK', source: `${folder}/troubles.json`, wording: LinkKey.ON_BOARDING_FOURTH_STEP },
];
