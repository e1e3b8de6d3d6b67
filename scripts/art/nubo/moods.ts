import { nubo } from './nubo.ts';
import type { Pose } from './pose.ts';
import { skins } from './skins.ts';

const length = 60;

/** A still face. It is complete by the tenth frame. */
const mood = (pose: Partial<Pose>): string =>
  nubo({ skin: skins[1], length, scenes: [{ frames: [0, length], moves: [[0, 1, pose]] }] });

/** Nubo's faces for the end of a quiz. */
export const moods = {
  'images/nubo/blink.png': mood({ leftArch: 100, mouth: 'smirk', tilt: -6, blush: 90 }),
  'images/nubo/happy.png': mood({ leftArch: 100, rightArch: 100, mouth: 'laugh', tongue: 100, blush: 90 }),
};
