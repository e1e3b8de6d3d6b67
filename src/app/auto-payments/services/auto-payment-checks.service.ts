import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, forkJoin, map, of, take, tap, timeout } from 'rxjs';
import { AddonsPresentationService } from '../../addons/services/addons-presentation.service';
import { ServiceMarker } from '../../core/tables/addon';
import { LinkKey } from '../../core/tables/link-key';
import { PpmService } from '../../diagnostics/services/ppm.service';
import { PpmInfo, PpmIssueId } from '../../diagnostics/tables/ppm';
import { AutoPaymentDataService } from '../../payments/services/auto-payment-data.service';
import {
  AutoPaymentAmountType,
  AutoPaymentModalType as Kind,
  AutoPaymentParam,
} from '../../payments/tables/auto-payment';
import { AutoPaymentApiService } from './auto-payment-api.service';
import { AutoPaymentDrawerService } from './auto-payment-drawer.service';

const LIMITS = { ALL: 10, FIXED: 9, RATE_PLAN: 1 } as const;
/** States without a package in use. The plan then has no day on which it is paid for. */
const STATES_WITHOUT_PACKAGE: readonly (PpmIssueId | null)[] = [
  PpmIssueId.PPM_ACTIVATION_AVAILABLE,
  PpmIssueId.NEED_TOP_UP_BEFORE_MANUAL_ACTIVATION,
];
/** Milliseconds for which the rules wait to be marked. After that they show without a mark. */
const PATIENCE = 3000;

/** What keeps a number from getting another automatic top-up. Each check shows the reason in the wizard's drawer. */
@Service()
export class AutoPaymentChecksService {
  private readonly addons = inject(AddonsPresentationService);
  private readonly api = inject(AutoPaymentApiService);
  private readonly data = inject(AutoPaymentDataService);
  private readonly drawer = inject(AutoPaymentDrawerService);
  private readonly packages = inject(PpmService);

  /** The packages by number, as the wizard can be busy with another number than the page. */
  private readonly packageInfos = new Map<string, PpmInfo>();

  /** The monthly package of the number to top up, as it was checked last. */
  get packageInfo(): PpmInfo | null {
    return this.packageInfos.get(this.number) ?? null;
  }

  /** Whether another rule is allowed, with `fromAmountType` one of the chosen kind. */
  checkLimits(fromAmountType = false): Observable<boolean> {
    return this.api.getAutoPayment().pipe(
      map((params) => this.findLimit(params ?? [], fromAmountType)),
      map((limit) => {
        if (!limit) return true;
        const isForActive = this.data.isSessionPhone(this.data.receiver);
        this.drawer.showConfirmation(isForActive ? limit : Kind.RULES_LIMIT_MA_PHONE_NUMBER);
        return false;
      }),
    );
  }

  checkPPD(): Observable<boolean> {
    return this.isWithoutPackage(this.number).pipe(
      map((isWithout) => this.settle(!isWithout || !this.data.isRatePlan, Kind.PPD)),
    );
  }

  checkGBA(): Observable<boolean> {
    return defer(() => (this.data.isRatePlan ? this.hasYearOfService(this.number) : of(false))).pipe(
      map((hasYear) => this.settle(!hasYear, Kind.GBA)),
    );
  }

  /** The wording that says why the plan of the active number cannot be paid for now; never fails. */
  findRestriction(): Observable<LinkKey | null> {
    const { session, isPRP } = this.data;
    return forkJoin([
      this.isWithoutPackage(session),
      isPRP ? this.hasYearOfService(session) : of(false),
    ]).pipe(
      timeout(PATIENCE),
      map(([isWithoutPackage, hasYear]) => {
        if (isWithoutPackage) return LinkKey.AUTO_PAYMENT_ACTIVE_PPD;
        return hasYear ? LinkKey.AUTO_PAYMENT_ACTIVE_GBA : null;
      }),
      catchError(() => of(null)),
    );
  }

  private findLimit(params: readonly AutoPaymentParam[], fromAmountType: boolean): Kind | null {
    if (!this.data.isPRP) return params.length ? Kind.RULES_LIMIT_DIRECT_DEBIT : null;
    const rules = findOwnSetup(params, this.data.receiver)?.rules ?? [];
    const count = (type: AutoPaymentAmountType) =>
      rules.filter(({ amount }) => amount?.amountType === type).length;
    const [fixed, byPlan] = [count(AutoPaymentAmountType.FIXED), count(AutoPaymentAmountType.RATE_PLAN)];
    if (fixed + byPlan >= LIMITS.ALL) return Kind.RULES_LIMIT_DIRECT_DEBIT;
    if (!fromAmountType) return null;
    if (this.data.isRatePlan) return byPlan >= LIMITS.RATE_PLAN ? Kind.RULES_LIMIT_REGULAR_RATE_PLAN : null;
    return fixed >= LIMITS.FIXED ? Kind.RULES_LIMIT_REGULAR_FIXED : null;
  }

  private settle(isAllowed: boolean, kind: Kind): boolean {
    if (!isAllowed) this.drawer.showConfirmation(kind);
    return isAllowed;
  }

  private isWithoutPackage(number: string): Observable<boolean> {
    return this.packages.get(number).pipe(
      take(1),
      tap((info) => this.packageInfos.set(number, info)),
      map(({ id }) => STATES_WITHOUT_PACKAGE.includes(id)),
    );
  }

  private hasYearOfService(number: string): Observable<boolean> {
    return this.addons.getServices(number).pipe(
      take(1),
      map((services) => !!this.addons.findServiceByType(services, ServiceMarker.YEAR_OF_SERVICE)),
    );
  }

  private get number(): string {
    return this.data.receiver || this.data.session;
  }
}

/** What the owner has set up for the number; others who top it up pay from their own cards. */
export function findOwnSetup(
  params: readonly AutoPaymentParam[],
  receiver: string,
): AutoPaymentParam | undefined {
  return params.find(
    ({ receiverMsisdn, portalAccount }) => receiverMsisdn === receiver && portalAccount?.isOwner !== false,
  );
}
