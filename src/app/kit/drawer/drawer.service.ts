import { ComponentRef, DOCUMENT, Service, Type, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Observable, fromEvent } from 'rxjs';
import { DrawerDismissResult, DrawerOptions } from './drawer-options';
import { DynamicComponentService } from './dynamic-component.service';
import { RkDrawerComponent } from './rk-drawer.component';

/**
 * What an open drawer locks: pages and other drawers, but not the app's root, as its cover spinner lies above
 * drawers and has to catch taps.
 */
const BEHIND = 'ion-app, body > :not(:has(> ion-app), rk-toaster, script, style)';

/** Shows any component as a bottom sheet over the page. Drawers stack; only the top one can be reached. */
@Service()
export class DrawerService extends DynamicComponentService<RkDrawerComponent, DrawerDismissResult> {
  private readonly document = inject(DOCUMENT);
  private areAside = false;

  constructor() {
    super();
    fromEvent<KeyboardEvent>(this.document, 'keydown')
      .pipe(takeUntilDestroyed())
      .subscribe((event) => {
        if (event.key === 'Escape' && !event.defaultPrevented) this.goBack();
      });
  }

  /** Opens at once. The stream delivers the result when the drawer closes, possibly none, and ends. */
  init<Data = unknown>(
    component: Type<unknown>,
    options: DrawerOptions = {},
  ): Observable<DrawerDismissResult<Data> | undefined> {
    const { bindings = {}, isBackdropDismissible = true, ...look } = options;
    const drawer = this.createComponentRef(RkDrawerComponent, { ...look, isBackdropDismissible });
    const element: HTMLElement = drawer.component.location.nativeElement;
    this.document.body.append(element);
    try {
      drawer.component.changeDetectorRef.detectChanges();
      drawer.component.instance.show(component, bindings);
    } catch (error) {
      element.remove();
      this.destroyComponentRef(drawer.component);
      throw error;
    }
    this.lockBehind();
    drawer.component.instance.takeFocus();
    // only the shown component and its opener know the type of the result
    return drawer.result as Observable<DrawerDismissResult<Data> | undefined>;
  }

  /** Closes the top drawer. What is shown in a drawer closes itself by its `DrawerRef`. */
  dismiss(result?: DrawerDismissResult): void {
    this.destroyComponentRef(this.current, result);
  }

  /** Closes every drawer. Needed when the page under them is gone. */
  dismissAll(): void {
    this.document.querySelectorAll('rk-drawer').forEach(() => this.dismiss());
  }

  /** Lifts the top drawer above the on-screen keyboard; 0 when it is hidden. */
  setKeyboardHeight(height: number): void {
    this.current?.setInput('keyboardHeight', height);
  }

  /** Lets what lies behind the drawers be used while these are hidden, as when the camera needs the whole screen. */
  setAside(areAside: boolean): void {
    this.areAside = areAside;
    this.lockBehind();
  }

  protected override beforeResult(closed: ComponentRef<RkDrawerComponent>): void {
    this.lockBehind();
    this.setKeyboardHeight(0);
    closed.instance.returnFocus();
  }

  /** What lies under the top drawer takes no taps and no keys, and screen readers pass it by. */
  private lockBehind(): void {
    const top: Element | undefined = this.areAside ? undefined : this.current?.location.nativeElement;
    for (const element of this.document.querySelectorAll(BEHIND)) {
      element.toggleAttribute('inert', top !== undefined && element !== top);
    }
  }
}
