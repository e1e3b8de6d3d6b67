import { Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AutotestId } from '../../../core/tables/autotest-id';
import { EditIcon, InfoCircleIcon } from '../../../kit/icons/common-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';

const ids: Readonly<Record<string, string>> = {
  role: AutotestId.NUMBER_DETAIL_ROLE,
  date: AutotestId.NUMBER_DETAIL_DATE,
};

/** One row about a number. Without a value, and without content of its own, it does not show. */
@Component({
  selector: 'app-detailed-item',
  imports: [RkIconComponent, TranslatePipe],
  template: `
    @if (isShown()) {
      <h3>
        {{ text() | translate }}
        @if (infoIcon(); as icon) {
          <button
            type="button"
            class="info"
            [attr.aria-label]="'buttons.learn-more' | translate"
            (click)="triggerInfo.emit()"
          >
            <rk-icon size="16px" [name]="icon" />
          </button>
        }
      </h3>
      <div class="content"><ng-content /></div>
      @if (value()) {
        <p [id]="id()">{{ value() }} {{ units() ? (units() | translate) : '' }}</p>
      }
      @if (actionIcon()) {
        <button type="button" class="action" (click)="triggerAction.emit()">
          {{ actionText() | translate }}<rk-icon size="16px" [name]="actionIcon()" />
        </button>
      }
    }
  `,
  styleUrl: './detailed-item.component.scss',
  host: { '[class]': 'type()', '[hidden]': '!isShown()' },
})
export class DetailedItemComponent {
  /** Translation keys. */
  readonly text = input.required<string>();
  readonly units = input('');
  readonly actionText = input('');
  readonly value = input<string | null>();
  /** Shows the content of the element in place of a value. */
  readonly hasContent = input(false);
  readonly infoIcon = input<string | null>('');
  readonly actionIcon = input('');
  readonly type = input<'role' | 'sim' | 'plan' | 'puk' | 'ama' | 'date'>();

  readonly triggerInfo = output();
  readonly triggerAction = output();

  protected readonly isShown = computed(() => this.hasContent() || !!this.value());
  protected readonly id = computed(() => ids[this.type() ?? ''] ?? null);

  constructor() {
    inject(IconRegistry).registerIcon([EditIcon, InfoCircleIcon]);
  }
}
