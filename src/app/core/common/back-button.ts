import { DestroyRef, inject } from '@angular/core';
import { Platform } from '@ionic/angular/common';
import { injectOnView } from './on-view';

/** The highest number answers the phone's back key first; among equal ones, whoever came last. */
export const BackButtonPriority = { PAGE: 999, DRAWER: 1000, COVER: 1001, SYSTEM_PAGE: 9999 } as const;

/**
 * Answers the phone's back key while the page is on view. An answer of false leaves the key to the next one.
 */
export function onBackButton(answer: () => unknown, priority: number = BackButtonPriority.PAGE): void {
  const isOnView = injectOnView();
  const listening = inject(Platform).backButton.subscribeWithPriority(priority, (askNext) => {
    if (!isOnView() || answer() === false) askNext();
  });
  inject(DestroyRef).onDestroy(() => listening.unsubscribe());
}
