import { DrawerDismissResult } from './drawer-options';

/** Handle of one drawer or voice bubble. What is shown in it injects this and closes itself by it. */
export abstract class DrawerRef<Result = DrawerDismissResult> {
  /** Closes it and hands the result, possibly none, to its opener. Later calls do nothing. */
  abstract dismiss(result?: Result): void;

  /** What is shown may answer the back key itself: one step back, or a question before all is lost. Else it closes. */
  onBack?: () => void;
}
