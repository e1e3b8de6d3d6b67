import { DestroyRef, Service, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { EmptyError, Observable, take, throwIfEmpty } from 'rxjs';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { AutoPaymentDrawerService } from './auto-payment-drawer.service';

/** Lets the wizard do one thing at a time: taps in between are not heard, and what fails says so. */
@Service({ autoProvided: false })
export class AutoPaymentWorkService {
  private readonly destroyRef = inject(DestroyRef);
  private readonly drawer = inject(AutoPaymentDrawerService);
  private readonly errors = inject(ErrorToasterService);
  private readonly wording = inject(WordingService);

  private isBusy = false;

  /** Runs a request that changes nothing. It ends with the drawer. */
  ask<T>(
    question$: Observable<T>,
    onAnswer: (answer: T) => void,
    onFailure = (failure: unknown) => this.explain(failure),
  ): void {
    this.run(question$.pipe(takeUntilDestroyed(this.destroyRef)), onAnswer, onFailure);
  }

  /**
   * Runs an order, which goes on when the drawer is closed. Its failures are explained by the order itself.
   */
  order<T>(order$: Observable<T>, onDone?: (answer: T) => void): void {
    // empty if an order of an earlier drawer is still under way
    this.run(order$.pipe(throwIfEmpty()), onDone, (failure) => {
      if (failure instanceof EmptyError) this.explain(failure);
    });
  }

  private run<T>(
    work$: Observable<T>,
    onAnswer: ((answer: T) => void) | undefined,
    onFailure: (failure: unknown) => void,
  ): void {
    if (this.isBusy) return;
    this.setBusy(true);
    let isUnderWay = true;
    const end = () => {
      if (isUnderWay) this.setBusy(false);
      isUnderWay = false;
    };
    work$.pipe(take(1)).subscribe({
      next: (answer) => {
        // first, as the answer may start more work
        end();
        onAnswer?.(answer);
      },
      error: (failure: unknown) => {
        end();
        onFailure(failure);
      },
      complete: end,
    });
  }

  private setBusy(isBusy: boolean): void {
    this.isBusy = isBusy;
    // after that the spinner belongs to the next drawer
    if (!this.destroyRef.destroyed) this.drawer.setSpinnerVisibility(isBusy);
  }

  private explain(failure: unknown): void {
    this.errors.explain(failure, this.wording.findText(LinkKey.PAYMENT_DEFAULT_ERROR));
  }
}
