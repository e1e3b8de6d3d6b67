import { Service, inject } from '@angular/core';
import { Observable, catchError, map, of } from 'rxjs';
import { RelatedPartyApiService } from '../../core/account/related-party-api.service';
import { RelatedPartyService } from '../../core/account/related-party.service';
import { phoneWithCountryCode, sameNumber } from '../../core/common/phone-number';
import { MINUTE_MS } from '../../core/common/times';
import { OrderFollower } from '../../core/orders/order-follower';
import { SessionService } from '../../core/session/session.service';
import { OpenOrder } from '../../core/tables/orders';
import { BRIDGE } from '../../device/plugins/bridge';
import { WidgetsService } from '../../device/widgets/widgets.service';

/** Finds out by the list of the account whether a number was taken off it, and forgets what the phone knows of it. */
@Service()
export class NumberRemovalFollowerService implements OrderFollower {
  private readonly api = inject(RelatedPartyApiService);
  private readonly platform = inject(BRIDGE).platform;
  private readonly relatedParty = inject(RelatedPartyService);
  private readonly session = inject(SessionService);
  private readonly widgets = inject(WidgetsService);

  readonly patience = 2 * MINUTE_MS;
  readonly rows = [];

  findOut({ number }: OpenOrder): Observable<boolean | null> {
    return this.api
      .read()
      .pipe(map((record) => record && !record.relatedParty?.some(({ id }) => sameNumber(id, number))));
  }

  refresh({ number, owner }: OpenOrder, isDone: boolean | null): void {
    if (!isDone) return;
    const id = phoneWithCountryCode(number);
    // a removed number must not stay in use: the operator answers nothing for it any more
    if (sameNumber(number, this.session.getSession())) this.session.setSession({ id: owner });
    this.relatedParty
      .deletePhoneData({ id })
      .pipe(catchError(() => of(null)))
      .subscribe((record) => record ?? this.relatedParty.initChanges(true));
    if (this.platform === 'ios') this.widgets.changeNumberMA();
    else this.widgets.deleteNumberMA(id);
  }
}
