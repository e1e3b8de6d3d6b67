import { inject } from '@angular/core';
import { CanActivateFn } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { PinPresentationService } from '../account/pin-presentation.service';
import { TokenService } from '../session/token.service';
import { Routes } from '../tables/routes';

/** Guests buy numbers as well. An owner with a PIN enters it before anything of a sale shows. */
export const connectionsGuard: CanActivateFn = () => {
  if (!inject(TokenService).isParentTokenExist || inject(PinPresentationService).isUnlocked) return true;
  void inject(NavController).navigateRoot(Routes.biometric.url);
  return false;
};
