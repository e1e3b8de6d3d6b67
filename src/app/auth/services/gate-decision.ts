/** What the gate knows when it decides. */
export interface GateFacts {
  /** Whether the server has a PIN of the owner; null when it could not say. */
  readonly hasPin: boolean | null;
  /** What this phone remembers of it. */
  readonly hadPin: boolean | null;
  /** A finger or face may open the app. */
  readonly isBiometricAllowed: boolean;
  /** The owner has answered the offer to set a PIN. */
  readonly isPinAsked: boolean;
}

export type GateDecision = 'pin-page' | 'biometric-prompt' | 'pin-offer' | 'home';

/** Where the owner goes on from the gate. */
export function decideGate(facts: GateFacts): GateDecision {
  if (facts.hasPin ?? facts.hadPin) {
    return facts.hasPin && facts.isBiometricAllowed ? 'biometric-prompt' : 'pin-page';
  }
  return facts.hasPin === null || facts.isPinAsked ? 'home' : 'pin-offer';
}
