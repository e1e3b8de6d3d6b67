import { EnvironmentInjector, InjectionToken, Service, Type, createNgModule, inject } from '@angular/core';
import { AsyncSubject, Observable, defer, filter, switchMap } from 'rxjs';
import { DrawerDismissResult, DrawerOptions } from './drawer-options';
import { DrawerService } from './drawer.service';

/** An area of the app that is loaded on demand and gives the component to show in a drawer. */
export interface DrawerModule {
  getComponent(): Type<unknown>;
}

/** Loads the areas that are shown in drawers. The kit knows none of them: the routing provides this. */
export interface DrawerModuleLoaders {
  readonly refill?: () => Promise<Type<DrawerModule>>;
  readonly storyWindow?: () => Promise<Type<DrawerModule>>;
}

export const DRAWER_MODULE_LOADERS = new InjectionToken<DrawerModuleLoaders>('drawer module loaders');

/** Opens the drawers whose content is loaded on demand: the top-up and the story player. */
@Service()
export class ModuleDrawerInjectorService {
  private readonly drawers = inject(DrawerService);
  private readonly injector = inject(EnvironmentInjector);

  initRefill<Data = unknown>(options: DrawerOptions): Observable<DrawerDismissResult<Data> | undefined> {
    return this.open('refill', options);
  }

  /** `isWanted` is asked once the player has loaded: the subscriber may have left the page by then. */
  initStoryWindow<Data = unknown>(
    isWanted: () => boolean,
  ): Observable<DrawerDismissResult<Data> | undefined> {
    return this.open('storyWindow', { isFill: true }, isWanted);
  }

  /** Loads at once, so that the drawer can open without delay; opens when someone listens. */
  private open<Data>(
    name: keyof DrawerModuleLoaders,
    options: DrawerOptions,
    isWanted = (): boolean => true,
  ): Observable<DrawerDismissResult<Data> | undefined> {
    const loaded = new AsyncSubject<Type<DrawerModule>>();
    defer(() => {
      const load = this.injector.get(DRAWER_MODULE_LOADERS)[name];
      if (!load) throw new Error(`no drawer module "${name}"`);
      return load();
    }).subscribe(loaded);
    return loaded.pipe(
      filter(() => isWanted()),
      switchMap((module) => {
        const component = createNgModule(module, this.injector).instance.getComponent();
        return this.drawers.init<Data>(component, options);
      }),
    );
  }
}
