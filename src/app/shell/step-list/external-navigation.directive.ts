import { Directive, ElementRef, afterEveryRender, inject, input, output } from '@angular/core';

/**
 * Tells of a tap on a text that has a link of the given class in it: links in the operator's texts have no address,
 * the app knows where they lead. The whole text can be tapped, for a word is too small for a finger.
 */
@Directive({
  selector: '[appExternalNavigation]',
  host: { '(click)': 'report()', '(keydown.enter)': 'report()' },
})
export class ExternalNavigationDirective {
  readonly targetClass = input<string>();
  /** The class of the tapped link. */
  readonly triggerTargetEvent = output<string>();

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    // the links come as markup: only with these attributes can the keyboard and screen readers use them
    afterEveryRender(() => {
      for (const link of this.links) {
        link.setAttribute('role', 'link');
        link.setAttribute('tabindex', '0');
      }
    });
  }

  protected report(): void {
    const targetClass = this.targetClass();
    if (targetClass && this.links.length) this.triggerTargetEvent.emit(targetClass);
  }

  private get links(): readonly Element[] {
    const targetClass = this.targetClass();
    return targetClass ? [...this.host.getElementsByClassName(targetClass)] : [];
  }
}
