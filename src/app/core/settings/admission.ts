/** Whether the app may be used at all, as the remote settings say. */
export type Admission = 'allowed' | 'old-version' | 'technical-works';

export interface AdmissionSettings {
  /** Comma-separated list of the supported versions. */
  readonly supportedVersions: unknown;
  /** "true" while the operator's systems are being worked on. */
  readonly technicalWorks: unknown;
}

/** A missing or unreadable setting lets the subscriber in. */
export function admission(version: string, settings: AdmissionSettings): Admission {
  try {
    const isTechnicalWorks = !!JSON.parse(String(settings.technicalWorks));
    const supported = String(settings.supportedVersions).split(',').map(joinedDigits);
    const own = joinedDigits(version);
    if (!supported.includes(own) && own < Math.max(...supported)) return 'old-version';
    return isTechnicalWorks ? 'technical-works' : 'allowed';
  } catch {
    return 'allowed';
  }
}

/** "4.4.8.0" is 4480. */
function joinedDigits(version: string): number {
  return Number(version.replaceAll('.', ''));
}
