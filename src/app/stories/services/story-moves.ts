/** Which step of which story is shown, both from 0. */
export interface StoryPosition {
  readonly storyIndex: number;
  readonly stepIndex: number;
}

export interface StoryMove {
  readonly isPrevious: boolean;
  /** A swipe leads to another story, whatever steps are left in this one. */
  readonly isSwipe: boolean;
}

/** Another step of the same story, or the first step of any story. */
export type StoryTarget = { readonly step: number } | { readonly story: number };

/** Where a move leads: to nothing after the last story, and before the first one to its beginning. */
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
