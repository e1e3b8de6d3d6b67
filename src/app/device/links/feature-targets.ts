import { InjectionToken } from '@angular/core';
import { FeatureTarget } from './target';

/** The ways into features that a link may lead to; the routing, which knows the features, provides them. */
export const FEATURE_TARGETS = new InjectionToken<
  Readonly<Partial<Record<FeatureTarget, (value: string) => Promise<unknown>>>>
>('FEATURE_TARGETS', { factory: () => ({}) });
