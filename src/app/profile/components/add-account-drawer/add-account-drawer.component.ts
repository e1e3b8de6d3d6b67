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
    // also when it was still loading
    this.destroyRef.onDestroy(() => this.modules.handleAllModuleRefsDestruction());
  }

  private open(): void {
    const container = this.container();
    this.modules.createdRefs$
      .pipe(
        // before it has opened, the list may well be empty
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
