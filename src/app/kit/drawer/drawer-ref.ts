import { DrawerDismissResult } from './drawer-options';

/** Handle of one drawer or voice bubble. What is shown in it injects this and closes itself by it. */
export abstract class DrawerRef<Result = DrawerDismissResult> {
  /** Closes it and hands the result, possibly none, to its opener. Later calls do nothing. */
  abstract dismiss(result?: Result): void;

  /** Set by a component that answers the back key itself, as with one step back. Else the drawer closes. */
  onBack?: () => void;
}
