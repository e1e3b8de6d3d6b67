import {
  ApplicationRef,
  Component,
  ElementRef,
  OnDestroy,
  afterNextRender,
  inject,
  input,
  output,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { onBackButton } from '../../core/common/back-button';
import { RkIconButtonComponent } from '../../kit/button/rk-icon-button.component';
import { IconRegistry } from '../../kit/icons/icon-registry';
import { CloseIcon } from '../../kit/icons/kit-icons';

/** How somebody leaves: by the cross, or by the back key or Escape. */
export type SheetExit = 'cross' | 'key';

/** What the assistant and the support chat show in the risen bottom panel, and the ways out of it. */
@Component({
  selector: 'app-assistant-sheet',
  imports: [RkIconButtonComponent, TranslatePipe],
  template: `
    <rk-icon-button
      rk-basic
      [iconName]="closeIcon"
      [aria-label]="'buttons.close' | translate"
      (triggerClick)="closeTrigger.emit('cross')"
    />
    <ng-content />
  `,
  styleUrl: './assistant-sheet.component.scss',
  host: {
    role: 'dialog',
    tabindex: '-1',
    '[attr.aria-label]': 'label()',
    '(keydown.escape)': 'closeTrigger.emit("key")',
  },
})
export class AssistantSheetComponent implements OnDestroy {
  readonly label = input.required<string>();
  readonly closeTrigger = output<SheetExit>();

  protected readonly closeIcon = CloseIcon.name;

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /** The app's injector: the sheet's own one no longer works when the sheet is being destroyed. */
  private readonly injector = inject(ApplicationRef).injector;
  private readonly opener = document.activeElement;

  constructor() {
    inject(IconRegistry).registerIcon([CloseIcon]);
    afterNextRender(() => this.host.focus({ preventScroll: true }));
    onBackButton(() => this.closeTrigger.emit('key'));
  }

  ngOnDestroy(): void {
    const { injector, opener } = this;
    // the button that opened the sheet can take the focus only when the panel shows it again
    afterNextRender(() => opener instanceof HTMLElement && opener.focus({ preventScroll: true }), {
      injector,
    });
  }
}
