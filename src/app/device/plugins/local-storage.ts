import { InjectionToken, inject } from '@angular/core';
import { WINDOW } from './window';

export const LOCAL_STORAGE = new InjectionToken('LOCAL_STORAGE', {
  factory: () => inject(WINDOW).localStorage,
});
