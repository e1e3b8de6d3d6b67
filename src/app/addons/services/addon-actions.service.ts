import { Service, inject, signal } from '@angular/core';
import {
  EMPTY,
  Observable,
  catchError,
  defer,
  filter,
  finalize,
  map,
  switchMap,
  take,
  takeUntil,
  tap,
} from 'rxjs';
import { RefillService } from '../../core/account/refill.service';
import { SharedService } from '../../core/bus/shared.service';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { WordingService } from '../../core/settings/wording.service';
import { OperationServiceGroup } from '../../core/tables/addon';
import { AddonItem } from '../../core/tables/addon-item';
import { LinkKey } from '../../core/tables/link-key';
import { AddonChange } from '../tables/addon-change';
import { AddonConditionsService } from './addon-conditions.service';
import { AddonDetailsService } from './addon-details.service';
import { AddonOrderService } from './addon-order.service';
import { AddonUltraService } from './addon-ultra.service';

/** The add-on was ordered and the drawer has closed, or its state has changed. */
export type AddonOutcome = 'ordered' | 'changed';

/** What the buttons on the page of an add-on do. Each page provides its own, beside its `AddonConditionsService`. */
@Service({ autoProvided: false })
export class AddonActionsService {
  private readonly conditions = inject(AddonConditionsService);
  private readonly details = inject(AddonDetailsService);
  private readonly errors = inject(ErrorToasterService);
  private readonly orders = inject(AddonOrderService);
  private readonly refill = inject(RefillService);
  private readonly shared = inject(SharedService);
  private readonly ultra = inject(AddonUltraService);
  private readonly wording = inject(WordingService);

  /** An order is under way, from its question to its end. */
  readonly isWaiting = signal(false);

  submit(): Observable<AddonOutcome> {
    const addon = this.details.addon();
    const additions = this.conditions.additions();
    if (!addon || !additions || this.conditions.isBlocked()) return EMPTY;
    return this.follow(
      this.orders.submit(addon, additions, this.conditions.readiness().packageStep).pipe(
        tap(() => {
          const isTransfer = additions.specificService === OperationServiceGroup.MONEY_TRANSFER;
          if (isTransfer) this.conditions.checkMoney();
        }),
      ),
    );
  }

  /** Does what the button of the notice says. */
  acceptNotice(): Observable<AddonOutcome> {
    const addon = this.details.addon();
    if (!addon) return EMPTY;
    switch (this.conditions.noticeButton()) {
      case 'buttons.top-up':
        return this.topUp(addon);
      case 'buttons.activate':
        return this.change({ addon, isUltraActivation: true });
      case 'buttons.reactivate-service':
        return this.change({ addon, isReactivation: true });
      default:
        return EMPTY;
    }
  }

  private change(change: AddonChange): Observable<AddonOutcome> {
    return this.follow(this.orders.change(change, this.conditions.additions() ?? {}));
  }

  private follow(order: Observable<boolean>): Observable<AddonOutcome> {
    return defer(() => {
      if (this.isWaiting()) return EMPTY;
      this.isWaiting.set(true);
      return order.pipe(finalize(() => this.isWaiting.set(false)));
    }).pipe(
      filter(Boolean),
      map(() => 'ordered' as const),
      catchError((failure: unknown) => {
        this.errors.explain(failure, this.wording.getWording(LinkKey.MW_SERVER_ERROR).link);
        return EMPTY;
      }),
    );
  }

  /** Opens a top-up. A suspended add-on comes back by itself once it is paid for. */
  private topUp({ id, ultra }: AddonItem): Observable<AddonOutcome> {
    return defer(() => {
      this.refill.setTopUpState({ cost: this.conditions.notice()?.cost });
      if (!ultra) return EMPTY;
      return this.shared.getPaymentStatus().pipe(
        take(1),
        // not if another top-up is opened meanwhile
        takeUntil(this.refill.getTopUpState()),
      );
    }).pipe(
      filter(Boolean),
      switchMap(() => this.ultra.updateDB(id)),
      filter(Boolean),
      map(() => 'changed' as const),
    );
  }
}
