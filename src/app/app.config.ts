/*
 * Gathers the providers the app is bootstrapped with: Ionic, routing, translations, secrets and
 * error handling. Several tokens are filled here with tables from the start folder, so that core,
 * device and kit code can use features without importing them.
 */
import {
  ApplicationConfig,
  ErrorHandler,
  Injector,
  inject,
  provideAppInitializer,
  provideBrowserGlobalErrorListeners,
} from '@angular/core';
import { RouteReuseStrategy, provideRouter, withPreloading } from '@angular/router';
import { provideIonic } from './start/ionic';
import { IonicRouteStrategy } from '@ionic/angular/common';
import { provideTranslateLoader, provideTranslateService } from '@ngx-translate/core';
import { FEATURE_TARGETS } from './device/links/feature-targets';
import { DRAWER_MODULE_LOADERS } from './kit/drawer/module-drawer-injector.service';
import { slidePageTransition } from './kit/transitions/slide-page.transition';
import { ON_DEMAND_FEATURES } from './core/common/module-injector.service';
import { IS_KEPT_OUT } from './core/middleware/owner-calls.service';
import { ORDER_FOLLOWERS } from './core/orders/order-follower';
import { AdmissionService } from './core/settings/admission.service';
import { AppPreloadingStrategy } from './start/routing/app-preloading-strategy';
import { appRoutes } from './app.routes';
import { drawerModules } from './start/routing/drawer-modules';
import { featureTargets } from './start/routing/feature-targets';
import { onDemandFeatures } from './start/routing/on-demand-features';
import { orderFollowers } from './start/routing/order-followers';
import { SECRETS } from './core/storage/secrets';
import { CrashReporter } from './start/crash-reporter';
import { TextLoader } from './start/text-loader';

/**
 * The reduced motion setting is read once, when this object is created, so a later change takes
 * effect at the next start. Texts that fail to load are retried up to three times, with a wait
 * that grows by 500 ms per attempt: attempt 2 waits 1000 ms. The initializer makes Angular wait
 * for the secrets before the root component is created. useExisting makes the error handler the
 * same instance that others get by injecting CrashReporter.
 */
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
      // created with the first call, as `AdmissionService` itself sends requests, which need this token
      useFactory: () => {
        // inject() works while the factory runs but not in the returned function, so the injector
        // is kept for later. The answer is asked for afresh on each call.
        const injector = inject(Injector);
        return () => injector.get(AdmissionService).isKeptOut();
      },
    },
  ],
};
