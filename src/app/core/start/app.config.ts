import {
  ApplicationConfig,
  ErrorHandler,
  Injector,
  inject,
  provideAppInitializer,
  provideBrowserGlobalErrorListeners,
} from '@angular/core';
import { RouteReuseStrategy, provideRouter, withPreloading } from '@angular/router';
import { provideIonic } from './ionic';
import { IonicRouteStrategy } from '@ionic/angular/common';
import { provideTranslateLoader, provideTranslateService } from '@ngx-translate/core';
import { FEATURE_TARGETS } from '../../device/links/feature-targets';
import { DRAWER_MODULE_LOADERS } from '../../kit/drawer/module-drawer-injector.service';
import { slidePageTransition } from '../../kit/transitions/slide-page.transition';
import { ON_DEMAND_FEATURES } from '../common/module-injector.service';
import { IS_KEPT_OUT } from '../middleware/owner-calls.service';
import { ORDER_FOLLOWERS } from '../orders/order-follower';
import { AdmissionService } from '../routing/admission.service';
import { AppPreloadingStrategy } from '../routing/app-preloading-strategy';
import { appRoutes } from '../routing/app.routes';
import { drawerModules } from '../routing/drawer-modules';
import { featureTargets } from '../routing/feature-targets';
import { onDemandFeatures } from '../routing/on-demand-features';
import { orderFollowers } from '../routing/order-followers';
import { SECRETS } from '../storage/secrets';
import { CrashReporter } from './crash-reporter';
import { TextLoader } from './text-loader';

export const appConfig: ApplicationConfig = {
  providers: [
    provideBrowserGlobalErrorListeners(),
    provideIonic({
      mode: 'ios',
      animated: !matchMedia('(prefers-reduced-motion: reduce)').matches,
      navAnimation: slidePageTransition,
      swipeBackEnabled: false,
    }),
    { provide: RouteReuseStrategy, useClass: IonicRouteStrategy },
    provideRouter(appRoutes, withPreloading(AppPreloadingStrategy)),
    provideTranslateService({
      loader: provideTranslateLoader(TextLoader),
      retry: { count: 3, delay: (_failure, attempt) => attempt * 500 },
    }),
    provideAppInitializer(() => inject(SECRETS).load()),
    { provide: ON_DEMAND_FEATURES, useValue: onDemandFeatures },
    { provide: FEATURE_TARGETS, useFactory: featureTargets },
    { provide: ORDER_FOLLOWERS, useValue: orderFollowers },
    { provide: DRAWER_MODULE_LOADERS, useValue: drawerModules },
    { provide: ErrorHandler, useExisting: CrashReporter },
    {
      provide: IS_KEPT_OUT,
      // not before it is needed: the gate asks by the very calls whose refusal it judges
      useFactory: () => {
        const injector = inject(Injector);
        return () => injector.get(AdmissionService).isKeptOut();
      },
    },
  ],
};
