import { Injector, inject } from '@angular/core';
import { CanActivateFn } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { TokenService } from '../../core/session/token.service';
import { Routes } from '../../core/tables/routes';

/** Guests buy numbers as well. An owner with a PIN enters it before anything of a sale shows. */
export const connectionsGuard: CanActivateFn = async () => {
  const injector = inject(Injector);
  if (!inject(TokenService).isParentTokenExist) return true;
  // loaded only here, as it would make the first screen's files larger
  const { PinPresentationService } = await import('../../core/account/pin-presentation.service');
  if (injector.get(PinPresentationService).isUnlocked) return true;
  void injector.get(NavController).navigateRoot(Routes.biometric.url);
  return false;
};
