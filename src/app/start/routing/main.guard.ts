/*
 * Checks the parent token before the PIN state and, where either check fails, refuses the route
 * and starts a root navigation to the sign-in or the biometric page instead.
 */
import { inject } from '@angular/core';
import { CanActivateFn } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { FirstActivityService } from '../../core/account/first-activity.service';
import { PinPresentationService } from '../../core/account/pin-presentation.service';
import { TokenService } from '../../core/session/token.service';
import { Routes } from '../../core/tables/routes';

/** Lets only subscribers in who have signed in and passed the PIN, if they have one. */
export const mainGuard: CanActivateFn = () => {
  const navigation = inject(NavController);
  if (!inject(TokenService).isParentTokenExist) {
    void navigation.navigateRoot(Routes.auth.pages.signIn.url);
    return false;
  }
  if (!inject(PinPresentationService).isUnlocked) {
    void navigation.navigateRoot(Routes.biometric.url);
    return false;
  }
  // The guard returns true at once, so entry does not wait for the answer to this request.
  inject(FirstActivityService).send().subscribe();
  return true;
};
