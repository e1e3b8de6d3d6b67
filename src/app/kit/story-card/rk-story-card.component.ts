import { Component, booleanAttribute, inject, input, linkedSignal } from '@angular/core';
import { GalleryIcon } from '../icons/app-icons';
import { IconRegistry } from '../icons/icon-registry';
import { RkIconComponent } from '../icons/rk-icon.component';
import { isPictureMissing } from '../image/placeholder';
import { RkSkeletonComponent } from '../layout/rk-skeleton.component';

/** A title with more letters is written smaller, or it would cover the whole picture. */
const LONG_TITLE = 40;

/** The cover of a story, in a bright ring until the story is read. Without a title it is still loading. */
@Component({
  selector: 'rk-story-card',
  imports: [RkIconComponent, RkSkeletonComponent],
  template: `
    @if (title()) {
      <div class="ring" [class.unread-card]="!isRead()">
        <div class="cover">
          @if (isMissing()) {
            <rk-icon size="32px" [name]="placeholderIcon()" />
          }
          <img
            alt=""
            draggable="false"
            [hidden]="isMissing()"
            [src]="icon()"
            (error)="onPicture($event)"
            (load)="onPicture($event)"
          />
          <p [class.long]="title().length > longTitle">
            <span>{{ title() }}</span>
          </p>
        </div>
      </div>
    } @else {
      <rk-skeleton />
    }
  `,
  styleUrl: './rk-story-card.component.scss',
  host: { '[class]': 'cardSize()' },
})
export class RkStoryCardComponent {
  readonly title = input('');
  /** Address of the picture. */
  readonly icon = input.required<string>();
  readonly isRead = input(false, { transform: booleanAttribute });
  readonly cardSize = input<'rk-default' | 'rk-medium' | 'rk-large'>('rk-default');
  /** Stands for a picture that cannot be loaded. */
  readonly placeholderIcon = input('gallery');

  protected readonly longTitle = LONG_TITLE;
  protected readonly isMissing = linkedSignal({
    source: () => `${this.title()} ${this.icon()}`,
    computation: () => false,
  });

  constructor() {
    inject(IconRegistry).registerIcon([GalleryIcon]);
  }

  protected onPicture(event: Event): void {
    this.isMissing.set(isPictureMissing(event));
  }
}
