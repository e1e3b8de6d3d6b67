import {
  Injector,
  InjectionToken,
  Service,
  Type,
  ViewContainerRef,
  createNgModule,
  inject,
} from '@angular/core';
import { BehaviorSubject, Observable, Subject, from } from 'rxjs';

/** A feature without a page of its own: its module knows which component is its first. */
export interface OnDemandModule {
  resolveComponent(): Type<unknown>;
}

/** Loads the features that are drawn within other pages; the routing, which knows them, provides it. */
export interface OnDemandFeatures {
  readonly assistant?: () => Promise<Type<OnDemandModule>>;
  readonly chat?: () => Promise<Type<OnDemandModule>>;
  readonly addAccount?: () => Promise<Type<OnDemandModule>>;
  /** The drawer that answers a rating; its input is `currentType`. */
  readonly rateApp?: () => Promise<Type<unknown>>;
  /** The drawer that takes the serial number of a new SIM card; it has the inputs of the confirmation drawer. */
  readonly simSerialStepper?: () => Promise<Type<unknown>>;
}

export const ON_DEMAND_FEATURES = new InjectionToken<OnDemandFeatures>('ON_DEMAND_FEATURES', {
  factory: () => ({}),
});

/** Who adds a number: the home page's panel, or the page of a number. */
export type AddAccountInitializer = 'home' | 'profile';

/** Draws features within containers that other pages lend them, and takes them out again. */
@Service()
export class ModuleInjectorService {
  private readonly features = inject(ON_DEMAND_FEATURES);
  private readonly injector = inject(Injector);

  /** The filled containers, in the order of filling. */
  readonly createdRefs$ = new BehaviorSubject<readonly ViewContainerRef[]>([]);
  readonly addAccountCaller$ = new BehaviorSubject<AddAccountInitializer | null>(null);
  /** Asks the bottom panel to open the menu of the tab with this key. */
  readonly openNavPanel$ = new Subject<string>();

  /** Asks the bottom panel to follow an answer to the rating of the app; its kind is one that `rateApp` knows. */
  readonly injectionDrawer$ = new Subject<string>();

  private chatContainer?: ViewContainerRef;
  /** Grows when all features are closed: one that is still loading then must not appear. */
  private round = 0;

  get createdRefs(): readonly ViewContainerRef[] {
    return this.createdRefs$.value;
  }

  isAvailable(feature: keyof OnDemandFeatures): boolean {
    return this.features[feature] !== undefined;
  }

  handleNuboDashboardModuleInjection(container: ViewContainerRef): Observable<void> {
    return from(this.mountModule(container, this.features.assistant));
  }

  handleChatModuleInjection(container: ViewContainerRef): Observable<void> {
    this.chatContainer = container;
    return from(this.mountModule(container, this.features.chat));
  }

  handleAddAccountModuleInjection(
    container: ViewContainerRef,
    caller: AddAccountInitializer,
  ): Observable<void> {
    this.addAccountCaller$.next(caller);
    return from(this.mountModule(container, this.features.addAccount));
  }

  /** `type` is the kind of answer to the rating. */
  handleRateAppComponentInjection(container: ViewContainerRef, type: string): Observable<void> {
    return from(
      this.mount(container, this.features.rateApp, (component) => {
        const drawer = container.createComponent(component);
        drawer.setInput('currentType', type);
        drawer.changeDetectorRef.detectChanges();
      }),
    );
  }

  handleAllModuleRefsDestruction(): void {
    this.round++;
    for (const container of this.createdRefs) container.clear();
    this.createdRefs$.next([]);
  }

  /** Closes the chat, but not the assistant around it. */
  handleChatModuleDestruction(): void {
    this.chatContainer?.clear();
    this.createdRefs$.next(this.createdRefs.slice(0, -1));
  }

  private mountModule(
    container: ViewContainerRef,
    load?: () => Promise<Type<OnDemandModule>>,
  ): Promise<void> {
    return this.mount(container, load, (type) => {
      const module = createNgModule(type, this.injector);
      const feature = container.createComponent(module.instance.resolveComponent(), { ngModuleRef: module });
      // The feature's own services live as long as it is drawn.
      feature.onDestroy(() => module.destroy());
      feature.changeDetectorRef.detectChanges();
    });
  }

  private async mount<T>(
    container: ViewContainerRef,
    load: (() => Promise<T>) | undefined,
    create: (loaded: T) => void,
  ): Promise<void> {
    if (!load) return;
    const round = this.round;
    container.clear();
    const loaded = await load();
    if (round !== this.round) return;
    container.clear();
    this.createdRefs$.next([...this.createdRefs, container]);
    create(loaded);
  }
}
