import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  TemplateRef,
  booleanAttribute,
  computed,
  contentChild,
  inject,
  input,
  output,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { MwProfile } from '../../../core/tables/mw-profile';
import { KeyboardService } from '../../../device/keyboard.service';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkLongListComponent } from '../../../kit/long-list/rk-long-list.component';
import { AppAnimations } from '../../../kit/motion/app-animations';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { AccountItemSkeletonComponent } from '../account-item-skeleton/account-item-skeleton.component';

interface Row {
  readonly id: string;
}

/** The last row while there are more pages. When it comes into sight, the next page is loaded. */
const NEXT_PAGE: Row = { id: 'next page' };

/**
 * A list that comes page by page: placeholders until the first one is there, and what to do when one did not come.
 * `<app-account-list [items]="…" (more)="load()"><ng-template let-item>…</ng-template></app-account-list>`
 */
@Component({
  selector: 'app-account-list',
  imports: [
    AccountItemSkeletonComponent,
    ContentTechErrorComponent,
    IonSpinner,
    NgTemplateOutlet,
    RkButtonComponent,
    RkLongListComponent,
    RkMotionDirective,
    TranslatePipe,
  ],
  templateUrl: './account-list.component.html',
  styleUrl: './account-list.component.scss',
})
export class AccountListComponent<T extends Row> {
  /** Null until the first page has come. */
  readonly items = input.required<readonly T[] | null>();
  readonly itemHeight = input.required<number>();
  readonly placeholders = input.required<number>();
  /** The rows are accounts. Else they are numbers. */
  readonly isBilling = input(false, { transform: booleanAttribute });
  readonly hasMore = input(false, { transform: booleanAttribute });
  /** The last page could not be loaded. */
  readonly isFailed = input(false, { transform: booleanAttribute });

  /** Asks for the next page, or again for the one that has failed. */
  readonly more = output();

  protected readonly row = contentChild.required<TemplateRef<{ $implicit: T }>>(TemplateRef);
  protected readonly fade = AppAnimations.confirmationSpinner;
  protected readonly keyboardHeight = toSignal(inject(KeyboardService).keyboardHeight$, {
    requireSync: true,
  });
  protected readonly nextPage = NEXT_PAGE;
  protected readonly profile = computed(() =>
    this.isBilling() ? MwProfile.BILLING_LIST : MwProfile.PHONES_BY_PA,
  );
  protected readonly skeletons = computed(() => Array.from({ length: this.placeholders() }, (_, row) => row));
  protected readonly rows = computed<readonly Row[]>(() => [
    ...(this.items() ?? []),
    ...(this.hasMore() ? [NEXT_PAGE] : []),
  ]);

  protected onEnd(): void {
    if (this.hasMore() && !this.isFailed()) this.more.emit();
  }
}
