/** Which step of which story is shown, both from 0. */
export interface StoryPosition {
  readonly storyIndex: number;
  readonly stepIndex: number;
}

export interface StoryMove {
  readonly isPrevious: boolean;
  /** A swipe passes over the steps that are left. */
  readonly isSwipe: boolean;
}

/** Another step of the same story, or the beginning of a story, which may be the same one. */
export type StoryTarget = { readonly step: number } | { readonly story: number };

/** Nowhere after the last story; before the first one is its own beginning. */
export function targetOf(
  { isPrevious, isSwipe }: StoryMove,
  { storyIndex, stepIndex }: StoryPosition,
  stepCounts: readonly number[],
): StoryTarget | null {
  const step = stepIndex + (isPrevious ? -1 : 1);
  if (!isSwipe && step >= 0 && step < stepCounts[storyIndex]) return { step };
  if (isPrevious) return { story: Math.max(0, storyIndex - 1) };
  return storyIndex + 1 < stepCounts.length ? { story: storyIndex + 1 } : null;
}
