import {
  ApplicationRef,
  Component,
  ComponentRef,
  createComponent,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  isSignal,
  OutputRef,
  reflectComponentType,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { RkClickableDirective } from '../../src/app/kit/base/rk-clickable.directive';
import { IconRegistry } from '../../src/app/kit/icons/icon-registry';
import { KitIcons } from '../../src/app/kit/icons/kit-icons';
import { Piece, pieces } from '../pieces';

interface Control {
  readonly name: string;
  readonly kind: 'checkbox' | 'number' | 'text' | 'json';
  readonly value: unknown;
}

const tagOf = ({ component }: Piece) => reflectComponentType(component)?.selector.match(/^[\w-]+/)?.[0] ?? '';

/** One component at a time, with a control for each of its inputs, its variants and what it reports. */
@Component({
  selector: 'gallery-workbench',
  template: `
    <label>
      component
      <select (change)="choose($event)">
        @for (piece of pieces; track piece) {
          <option [selected]="piece === chosen()">{{ tagOf(piece) }}</option>
        }
      </select>
    </label>
    <div #stage class="stage"></div>
    <output>{{ reports().join('; ') }}</output>
    @for (name of variants(); track name) {
      <label
        ><input type="checkbox" [checked]="worn().includes(name)" (change)="wear(name)" />{{ name }}</label
      >
    }
    <div class="controls">
      @for (control of controls(); track control.name) {
        <label [attr.for]="control.name">{{ control.name }}</label>
        @if (control.kind === 'json') {
          <textarea
            rows="3"
            [id]="control.name"
            [value]="control.value"
            (change)="set(control, $event)"
          ></textarea>
        } @else {
          <input
            [id]="control.name"
            [type]="control.kind"
            [value]="control.value ?? ''"
            [checked]="control.value === true"
            (input)="set(control, $event)"
          />
        }
      }
    </div>
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-12);
    }
    .stage {
      position: relative;
      padding: var(--space-24) 0;
    }
    label {
      font: var(--type-small);
    }
    .controls {
      display: grid;
      grid-template-columns: auto minmax(0, 1fr);
      align-items: center;
      justify-items: start;
      gap: var(--space-8) var(--space-12);
    }
    input,
    select,
    textarea {
      max-width: 100%;
      padding: var(--space-4) var(--space-8);
      border: 1px solid var(--color-line-strong);
      border-radius: var(--radius-small);
      background: var(--color-surface);
    }
  `,
})
export class WorkbenchPage {
  protected readonly pieces = pieces;
  protected readonly tagOf = tagOf;
  protected readonly chosen = signal(pieces[0]);
  protected readonly variants = signal<readonly string[]>([]);
  protected readonly worn = signal<readonly string[]>([]);
  protected readonly controls = signal<readonly Control[]>([]);
  protected readonly reports = signal<readonly string[]>([]);

  private readonly application = inject(ApplicationRef);
  private readonly stage = viewChild.required<ElementRef<HTMLElement>>('stage');
  private shown?: ComponentRef<unknown>;

  constructor() {
    inject(IconRegistry).registerIcon(Object.values(KitIcons));
    effect(() => {
      const named = reflectComponentType(this.chosen().component)?.selector.match(/rk-\w+(?=\])/g) ?? [];
      const variants = [...new Set([...named, ...(this.chosen().variants ?? [])])];
      this.variants.set(variants);
      this.worn.set(variants.slice(0, 1));
    });
    effect(() => {
      const worn = this.worn();
      untracked(() => this.show(this.chosen(), worn));
    });
    inject(DestroyRef).onDestroy(() => this.shown?.destroy());
  }

  protected choose({ target }: Event): void {
    if (target instanceof HTMLSelectElement) this.chosen.set(pieces[target.selectedIndex]);
  }

  protected wear(name: string): void {
    this.worn.update((worn) =>
      worn.includes(name) ? worn.filter((other) => other !== name) : [...worn, name],
    );
  }

  protected set({ name, kind }: Control, { target }: Event): void {
    if (target instanceof HTMLTextAreaElement) this.shown?.setInput(name, JSON.parse(target.value));
    if (!(target instanceof HTMLInputElement)) return;
    const values = { checkbox: target.checked, number: target.valueAsNumber, text: target.value, json: null };
    this.shown?.setInput(name, values[kind]);
  }

  /** Creates the component anew, as it reads its variants only once. */
  private show(piece: Piece, worn: readonly string[]): void {
    this.shown?.destroy();
    this.reports.set([]);
    const hostElement = document.createElement(tagOf(piece));
    worn.forEach((name) => hostElement.setAttribute(name, ''));
    if (piece.height) hostElement.style.height = `${piece.height}px`;
    this.stage().nativeElement.append(hostElement);
    const shown = createComponent(piece.component, {
      hostElement,
      environmentInjector: this.application.injector,
      projectableNodes: reflectComponentType(piece.component)?.ngContentSelectors.map((place) =>
        place === '*' && piece.content ? [document.createTextNode(piece.content)] : [],
      ),
    });
    for (const [name, value] of Object.entries(piece.inputs ?? {})) shown.setInput(name, value);
    this.application.attachView(shown.hostView);
    this.shown = shown;
    this.controls.set(controlsOf(shown, piece));
    this.listen(shown);
  }

  private listen(shown: ComponentRef<unknown>): void {
    const clickable = shown.injector.get(RkClickableDirective, null);
    clickable?.triggerClick.subscribe(() => this.report('triggerClick'));
    for (const { propName } of reflectComponentType(shown.componentType)?.outputs ?? []) {
      const output: OutputRef<unknown> = Reflect.get(Object(shown.instance), propName);
      output.subscribe((value) => this.report(propName, value));
    }
  }

  private report(name: string, value?: unknown): void {
    const text = value instanceof Event ? value.type : JSON.stringify(value);
    this.reports.update((reports) => [...reports, [name, text?.slice(0, 60)].join(' ')].slice(-6));
  }
}

function controlsOf({ instance, componentType }: ComponentRef<unknown>, { inputs = {} }: Piece): Control[] {
  const declared = (reflectComponentType(componentType)?.inputs ?? []).map(({ propName, templateName }) => {
    const value: unknown = Reflect.get(Object(instance), propName);
    return [templateName, isSignal(value) ? value() : value] as const;
  });
  return Object.entries({ ...inputs, ...Object.fromEntries(declared) }).map(([name, value]) => {
    if (typeof value === 'object' && value) return { name, kind: 'json', value: JSON.stringify(value) };
    const kinds: Partial<Record<string, Control['kind']>> = { boolean: 'checkbox', number: 'number' };
    return { name, kind: kinds[typeof value] ?? 'text', value };
  });
}
