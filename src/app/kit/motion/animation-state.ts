/** Names of states and phases that screens drive their motions by. */
export enum AnimationState {
  INITIAL = 'initial',
  FINAL = 'final',
  IN = 'in',
  OUT = 'out',
  START = 'start',
  DONE = 'done',
  VOID = 'void',
  MOVE = 'move',
}

/** Elements whose phase is reported. */
export enum AnimatedElement {
  LOGO_FOR_TRANSLATE,
}

export enum AnimationDuration {
  DURATION_300 = 300,
}
