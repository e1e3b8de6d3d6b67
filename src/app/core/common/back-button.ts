import { DestroyRef, inject } from '@angular/core';
import { Platform } from '@ionic/angular/common';
import { injectOnView } from './on-view';

/** Who answers the phone's back key first. Among equals it is the one that came last. */
export const BackButtonPriority = { PAGE: 999, DRAWER: 1000, COVER: 1001, SYSTEM_PAGE: 9999 } as const;

/**
 * Answers the phone's back key for as long as the page lives, while it is the one being shown. An answer of false
 * leaves the key to whoever comes next.
 */
export function onBackButton(answer: () => unknown, priority: number = BackButtonPriority.PAGE): void {
  const isOnView = injectOnView();
  const listening = inject(Platform).backButton.subscribeWithPriority(priority, (askNext) => {
    if (!isOnView() || answer() === false) askNext();
  });
  inject(DestroyRef).onDestroy(() => listening.unsubscribe());
}
