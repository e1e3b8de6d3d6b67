/** What the assistant speaks of by himself; the values are those that the analytics know. */
export enum VoiceType {
  RATE_APP = 'rate-app',
  UPDATE_APP = 'update-app',
  DIIA = 'diia',
  E_SIM = 'e-sim',
  PRP_TO_POP_MIGRATION = 'prpToPopMigration',
  WIDGET_TUTORIAL = 'widgetTutorial',
}

/** Milliseconds that the home page waits before it shows these bubbles. */
export const VoiceDelay = { UPDATE_APP: 1500, RATE_APP: 2000 } as const;

export interface VoiceRequest {
  readonly type: VoiceType;
  /** The bubble stands on this element. */
  readonly insertInto: HTMLElement;
}
