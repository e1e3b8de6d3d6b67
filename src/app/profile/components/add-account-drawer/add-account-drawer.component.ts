import { Component, DestroyRef, ViewContainerRef, afterNextRender, inject, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, skipWhile } from 'rxjs';
import { ModuleInjectorService } from '../../../core/common/module-injector.service';
import { DrawerRef } from '../../../kit/drawer/drawer-ref';

/** Body of the drawer in which another number joins the account. It closes when that has ended. */
@Component({
  selector: 'app-add-account-drawer',
  template: '<ng-container #container />',
  styles: `
    :host {
      display: block;
      min-height: 240px;
      padding-bottom: var(--sab);
    }
  `,
})
export class AddAccountDrawerComponent {
  private readonly destroyRef = inject(DestroyRef);
  private readonly drawer: DrawerRef = inject(DrawerRef);
  private readonly modules = inject(ModuleInjectorService);

  private readonly container = viewChild.required('container', { read: ViewContainerRef });

  constructor() {
    afterNextRender(() => this.open());
    // also ends the steps if the drawer is closed while they are still loading
    this.destroyRef.onDestroy(() => this.modules.handleAllModuleRefsDestruction());
  }

  private open(): void {
    const container = this.container();
    this.modules.createdRefs$
      .pipe(
        // the list is empty until the steps have opened, which must not close the drawer
        skipWhile((features) => !features.includes(container)),
        filter((features) => !features.length),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe(() => this.drawer.dismiss());
    this.modules
      .handleAddAccountModuleInjection(container, 'profile')
      .subscribe({ error: () => this.drawer.dismiss() });
  }
}
