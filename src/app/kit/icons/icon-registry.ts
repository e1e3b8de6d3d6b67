import { Service } from '@angular/core';
import { Observable, Subject } from 'rxjs';
import { IconDefinition } from './icon-definition';

/** The drawings that `rk-icon` can show. Components register the icons that they draw. */
@Service()
export class IconRegistry {
  private readonly icons = new Map<string, string>();
  private readonly registered = new Subject<string[]>();

  /** Names that each registration has added. */
  readonly registeredIconNames$: Observable<string[]> = this.registered.asObservable();

  /** The first drawing of a name stays; later ones are ignored. */
  registerIcon(definitions: readonly (IconDefinition | null | undefined)[]): void {
    const added: string[] = [];
    for (const definition of definitions) {
      if (!definition || this.icons.has(definition.name)) continue;
      this.icons.set(definition.name, definition.data);
      added.push(definition.name);
    }
    if (added.length > 0) this.registered.next(added);
  }

  getIcon(name: string): string | undefined {
    return this.icons.get(name);
  }

  hasIcon(name: string): boolean {
    return this.icons.has(name);
  }
}
