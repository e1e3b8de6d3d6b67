import { Service, inject } from '@angular/core';
import { Observable, catchError, map, of, switchMap, tap, timeout } from 'rxjs';
import { PlanProduct } from '../../core/account/plan';
import { PlanQualification } from '../../core/account/plan-mapper.service';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { FreshnessService } from '../../core/common/freshness.service';
import { phoneWithCountryCode } from '../../core/common/phone-number';
import { HTTP_PATHS } from '../../core/middleware/http-paths';
import { TransporterService } from '../../core/middleware/transporter.service';
import { DbService } from '../../core/storage/db.service';
import { PLAN_ROWS, rowOf, rowsOf } from '../../core/tables/cached-rows';
import { ChannelId, HttpMethod } from '../../core/tables/http';
import { MwProfile } from '../../core/tables/mw-profile';
import { ServiceOrderField } from '../../core/tables/service-order';
import { mergeCurrentAndNewPlans } from './merge-plans';

/** Milliseconds that the phone has to store the new plan. The order is accepted even if it fails to. */
const NOTE_PATIENCE = 10_000;
const SALE_POINT = { name: 'SALE_POINT_CODE', value: 'JDI' };

/** The order of another plan, and what the app shows from then on. */
@Service()
export class PlanOrderService {
  private readonly db = inject(DbService);
  private readonly freshness = inject(FreshnessService);
  private readonly rows = inject(CachedRowWriterService);
  private readonly transporter = inject(TransporterService);

  /** Answers with the id by which the middleware can be asked about the change. */
  send(number: string, planCode: string): Observable<{ readonly id?: string | number } | null> {
    const request = {
      url: HTTP_PATHS.SERVICE_ACTIVATION,
      headers: { profile: MwProfile.CHANGE_PLAN, Channel: ChannelId.CHANNEL_ID },
      xDevMode: true,
      phone: number,
      body: {
        relatedParty: [
          { id: phoneWithCountryCode(number), '@referredType': ServiceOrderField.REFERRED_TYPE },
        ],
        serviceCharacteristic: [{ name: ServiceOrderField.CHANGE_PLAN_CODE, value: planCode }, SALE_POINT],
        serviceSpecification: { id: MwProfile.CHANGE_PLAN },
        state: ServiceOrderField.ADD,
      },
    };
    return this.transporter.of<{ id?: string | number }>(HttpMethod.POST, request);
  }

  /** Stores the new plan, so that every screen shows it at once. A failure here must not fail the order. */
  showNewPlan(number: string, planCode: string): Observable<unknown> {
    const currentRow = rowOf(number, MwProfile.CURRENT_PLAN);
    return this.db.find<PlanQualification[]>(`${number}.${MwProfile.SWAP_AVAILABLE_PLANS}`).pipe(
      switchMap((offered) =>
        this.rows.change<PlanProduct>(
          currentRow,
          (current) => {
            const merged = mergeCurrentAndNewPlans(planCode, current, offered?.data ?? []);
            if (!merged) throw new Error('The new plan is not known');
            return merged;
          },
          this.freshness.minutes(),
        ),
      ),
      tap((plan) => this.db.insert(newPlanRow(number), plan).subscribe({ error: () => undefined })),
      timeout(NOTE_PATIENCE),
      catchError(() => of(this.rows.distrust(...rowsOf(number, PLAN_ROWS)))),
    );
  }

  /** The ordered plan as it was stored: it is no longer among the plans on offer. */
  findNewPlan(number: string, planCode: string): Observable<PlanProduct | null> {
    return this.db
      .find<PlanProduct>(newPlanRow(number))
      .pipe(map((row) => (row?.data?.id === planCode ? row.data : null)));
  }
}

function newPlanRow(number: string): string {
  return `${rowOf(number, MwProfile.CURRENT_PLAN)}.new`;
}
