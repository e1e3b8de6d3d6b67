/** What is known when the app decides how its owner gets past the PIN. */
export interface GateFacts {
  /** Whether the server has a PIN of the owner; null when it could not say. */
  readonly hasPin: boolean | null;
  /** Whether this phone remembers that the owner has a PIN. */
  readonly hadPin: boolean | null;
  /** Whether a finger or face may open the app. */
  readonly isBiometricAllowed: boolean;
  /** Whether the owner was already asked to set a PIN. */
  readonly isPinAsked: boolean;
}

export type GateDecision = 'pin-page' | 'biometric-prompt' | 'pin-offer' | 'home';

/** Decides what follows the sign-in: the PIN page, a finger or face, the offer of a PIN, or the home page. */
export function decideGate(facts: GateFacts): GateDecision {
  if (facts.hasPin ?? facts.hadPin) {
    return facts.hasPin && facts.isBiometricAllowed ? 'biometric-prompt' : 'pin-page';
  }
  return facts.hasPin === null || facts.isPinAsked ? 'home' : 'pin-offer';
}
