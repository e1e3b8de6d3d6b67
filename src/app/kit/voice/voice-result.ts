export enum RkVoiceEvent {
  BACKDROP_DISMISS,
}

/** How a bubble was closed: the text of the button, as it was shown, or a tap beside the bubble. */
export interface RkVoiceResult {
  readonly event: string | RkVoiceEvent;
}
