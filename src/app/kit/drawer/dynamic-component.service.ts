import {
  ApplicationRef,
  ComponentRef,
  Injector,
  Type,
  ViewContainerRef,
  createComponent,
  inject,
  reflectComponentType,
} from '@angular/core';
import { Observable, Subject } from 'rxjs';
import { DrawerRef } from './drawer-ref';

export type Bindings = Readonly<Record<string, unknown>>;

/** A component on screen, and what it answers when it is closed: one result, possibly none. */
export interface Shown<Frame, Result> {
  readonly component: ComponentRef<Frame>;
  readonly result: Observable<Result | undefined>;
}

/** Base of the services that show components outside the pages, the newest on top. */
export abstract class DynamicComponentService<Frame, Result = void> {
  private readonly application = inject(ApplicationRef);
  private readonly stack: (Shown<Frame, Result> & {
    readonly handle: DrawerRef<Result>;
    readonly result: Subject<Result | undefined>;
  })[] = [];

  protected get current(): ComponentRef<Frame> | undefined {
    return this.stack.at(-1)?.component;
  }

  /** The back key of the phone, or Escape. */
  goBack(): void {
    const answer = this.stack.at(-1)?.handle.onBack;
    if (answer) answer();
    else this.destroyComponentRef();
  }

  /** The caller places the element in the document. */
  protected createComponentRef(
    type: Type<Frame>,
    inputs: Bindings = {},
    directives: Type<unknown>[] = [],
  ): Shown<Frame, Result> {
    const handle: DrawerRef<Result> = { dismiss: (result) => this.destroyComponentRef(component, result) };
    const component = createComponent(type, {
      directives,
      environmentInjector: this.application.injector,
      elementInjector: Injector.create({ providers: [{ provide: DrawerRef, useValue: handle }] }),
    });
    const shown = { component, handle, result: new Subject<Result | undefined>() };
    assignInputs(component, inputs);
    this.application.attachView(component.hostView);
    this.stack.push(shown);
    return shown;
  }

  /** Tells the opener the result while the component is still on screen, so that it can open the next one. */
  protected destroyComponentRef(
    component: ComponentRef<Frame> | undefined = this.current,
    result?: Result,
  ): void {
    const index = this.stack.findIndex((shown) => shown.component === component);
    if (index === -1) return;
    const isOnTop = component === this.current;
    const [closed] = this.stack.splice(index, 1);
    if (isOnTop) this.beforeResult(closed.component);
    closed.result.next(result);
    closed.result.complete();
    closed.component.destroy();
  }

  /** Runs when the top component has left the stack and its opener knows nothing of it yet. */
  protected beforeResult(_closed: ComponentRef<Frame>): void {}
}

/** Creates the content of a frame and draws it, so that a failure reaches who asked for it. */
export function createContent(place: ViewContainerRef, type: Type<unknown>, inputs: Bindings): void {
  const content = place.createComponent(type);
  assignInputs(content, inputs);
  content.changeDetectorRef.detectChanges();
}

/** Writes inputs as a template would. What the component does not declare becomes a plain property. */
function assignInputs(component: ComponentRef<unknown>, values: Bindings): void {
  const declared = reflectComponentType(component.componentType)?.inputs.map((input) => input.templateName);
  for (const [name, value] of Object.entries(values)) {
    if (declared?.includes(name)) component.setInput(name, value);
    else Reflect.set(Object(component.instance), name, value);
  }
}
