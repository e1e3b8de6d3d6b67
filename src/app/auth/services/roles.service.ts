/*
 * Reads the roles of corporate numbers, shows them in a drawer and carries out what was picked
 * there. The list and the role read last are kept in the instance: the drawer shows the kept list,
 * so getRoles() has to deliver before it opens, and the e-mail quotes the kept role. The type
 * given by the caller decides what a pick leads to: an e-mail, a PATCH followed by a change of the
 * stored row, or just the answer. For a call there is no list, only a question card.
 */
import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Observable, defer, map, of, switchMap } from 'rxjs';
import { getRoleIndex } from '../../core/account/role-index';
import { afterDone } from '../../core/common/after-done';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { Environment } from '../../core/common/environment';
import { fetchOnce } from '../../core/common/fetch-once';
import { FreshnessService } from '../../core/common/freshness.service';
import { Characteristic, characteristicToObject, sortByKey } from '../../core/common/lists';
import { QuestionDrawerService } from '../../core/common/question-drawer.service';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { HTTP_PATHS } from '../../core/middleware/http-paths';
import { TransporterService } from '../../core/middleware/transporter.service';
import { SessionService } from '../../core/session/session.service';
import { PatchOp } from '../../core/tables/customer';
import { ContentType, HttpMethod } from '../../core/tables/http';
import { ModalRole } from '../../core/tables/modal-role';
import { MwProfile } from '../../core/tables/mw-profile';
import { RefreshKey } from '../../core/tables/storage-key';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { FormatPhonePipe } from '../../kit/pipes/format-phone.pipe';
import { AccessLevel, ChosenRole, RoleDrawerParams, RoleEntry, UserRole } from '../tables/role';
import { EmailService } from './email.service';

/**
 * The name holds the code of the role, such as "role 5". The readable "Name 5" is in the
 * characteristic called value. toUserRole() and store() translate between the two.
 */
interface RoleRecord {
  readonly id: string;
  readonly name: string;
  readonly characteristic?: Characteristic<string>[];
}

/** The roles of corporate numbers: who has which, and how to get another one. */
@Service()
export class RolesService {
  private readonly callNumber = inject(CallNumberService);
  private readonly drawers = inject(DrawerService);
  private readonly email = inject(EmailService);
  private readonly formatPhone = inject(FormatPhonePipe);
  private readonly freshness = inject(FreshnessService);
  private readonly questions = inject(QuestionDrawerService);
  private readonly rows = inject(CachedRowWriterService);
  private readonly session = inject(SessionService);
  private readonly translate = inject(TranslateService);
  private readonly transporter = inject(TransporterService);

  readonly getRoleIndex = getRoleIndex;

  private readonly drawer$ = fetchOnce(() => import('../components/roles/roles.component'));

  /**
   * Empty until getRoles() has delivered; a drawer opened before that has no roles to show.
   */
  private roles: readonly RoleEntry[] = [];
  /** The role that was read last, and the number it belongs to. */
  private userRole?: UserRole;
  private roleOwner: string | null = null;

  /** All roles that exist, the highest first. */
  getRoles(): Observable<readonly RoleEntry[]> {
    const request = {
      url: `${Environment.rkUrl}/entity/api/functions/MYTL-ROLES`,
      headers: { profile: MwProfile.ROLES },
      isParentRequest: true,
    };
    // An answer without roles, null included, leaves the last list in place and delivers it again.
    return this.transporter
      .of<{ roles?: RoleEntry[] }>(HttpMethod.GET, request, this.cache(MwProfile.ROLES))
      .pipe(map((answer) => (this.roles = answer?.roles ? sortByKey(answer.roles, 'order') : this.roles)));
  }

  /** The role of the owner, or of the number that the page shows. */
  getRoleByMSISDN(isParentRequest = false): Observable<UserRole | undefined> {
    const request = {
      url: `${HTTP_PATHS.CUSTOMER}/self`,
      headers: { profile: MwProfile.USER_ROLE },
      isParentRequest,
      xDevMode: true,
    };
    // The number is settled on subscription, together with the request, and travels with the
    // answer. If it were read only when the answer comes, a role could be kept under a number
    // chosen meanwhile.
    return defer(() => {
      const number = this.callNumber.of(request);
      return this.transporter
        .of<RoleRecord>(HttpMethod.GET, request, { ...this.cache(MwProfile.USER_ROLE), canBeEmpty: true })
        .pipe(map((record) => this.keepRole(record, number)));
    });
  }

  /** Shows the roles, or how to get another one. Answers the role that was changed or asked for. */
  handleRoleInformationModal(
    params: RoleDrawerParams = {},
    phone?: string,
  ): Observable<ChosenRole | undefined> {
    if (params.type === AccessLevel.CALL) return this.offerCall(phone);
    return defer(() => {
      // settled before the drawer opens, as another page may soon cover this one and act for another number
      const number = this.callNumber.of({ phone }) ?? '';
      // A drawer closed without a pick delivers undefined and sends nothing.
      return this.choose(params).pipe(
        switchMap((role) => (role ? this.request(role, params, number) : of(undefined))),
      );
    });
  }

  /** Keeps the known role when the answer is empty, unless it belongs to another number. */
  private keepRole(record: RoleRecord | null, number: string | null): UserRole | undefined {
    // With "User" known for number A, an empty answer for A keeps it, while null for B clears it.
    // The comparison needs the previous owner, so roleOwner may change only after this line.
    if (record?.name || number !== this.roleOwner) this.userRole = record ? toUserRole(record) : undefined;
    this.roleOwner = number;
    return this.userRole;
  }

  private offerCall(phone: string | undefined): Observable<undefined> {
    const card = {
      icon: 'support_hi_light',
      title: 'personal-account.call-center.title',
      description: 'personal-account.call-center.description',
      linkButton: 'buttons.call-center',
      product: { title: this.formatPhone.inText(phone ?? this.session.getSession()) },
    };
    // Whatever the card answers, no role was chosen, so the caller gets undefined.
    return this.questions
      .ask({ confirmationProperties: [card], isDismissible: true })
      .pipe(map(() => undefined));
  }

  private choose(params: RoleDrawerParams): Observable<RoleEntry | undefined> {
    // The kept list is read once the component has loaded, and it takes precedence over a roles
    // field in the params. Only a submit counts as a pick; closing the drawer in another way gives
    // undefined.
    return this.drawer$.pipe(
      switchMap(({ RolesComponent }) =>
        this.drawers.init<RoleEntry>(RolesComponent, {
          title: this.translate.instant('profile.role-description'),
          isDismissible: true,
          bindings: { ...params, roles: this.roles },
        }),
      ),
      map((result) => (result?.event === ModalRole.SUBMIT ? result.data : undefined)),
    );
  }

  private request(
    role: RoleEntry,
    { type, offset }: RoleDrawerParams,
    number: string,
  ): Observable<ChosenRole> {
    // The offset is not used here. It goes back to the caller together with the role.
    const chosen = { ...role, offset };
    if (type === AccessLevel.NO_ACCESS) {
      // The e-mail names both the present role and the wanted one. The present one is undefined
      // unless getRoleByMSISDN() has read it before.
      return this.email.createRoleRequest(this.userRole?.name, role.name).pipe(map(() => chosen));
    }
    // A change delivers the role only after the PATCH has succeeded. For the remaining types the
    // pick itself is the answer, and nothing is sent.
    return type === AccessLevel.CHANGE ? this.change(role, number).pipe(map(() => chosen)) : of(chosen);
  }

  private change(role: RoleEntry, phone: string): Observable<unknown> {
    // The server is given the id of the entry, not its code or its readable name.
    const value = { name: 'accessRole', value: role.id };
    const request = {
      url: `${HTTP_PATHS.CUSTOMER}/self`,
      headers: {
        profile: MwProfile.USER_ROLE,
        accept: ContentType.JSON,
        'Content-Type': ContentType.JSON_PATCH,
        'X-Dev-Mode': 'true',
      },
      body: [{ op: PatchOp.REPLACE, path: '/accessRole', value }],
      phone,
    };
    return this.transporter.of(HttpMethod.PATCH, request).pipe(
      map((answer) => {
        // Null means that the request did not go out. It has to become an error before the storing
        // step, or the phone would show a role that the server never heard of.
        if (answer === null) throw new Error('The role was not sent');
        return answer;
      }),
      afterDone(() => this.store(phone, role)),
    );
  }

  /** Stores the new role on the phone, as the operator may take minutes to show it. */
  private store(number: string, { id, role, name, description, order }: RoleEntry): Observable<unknown> {
    // The keys are the names of characteristics. The order becomes text, as the values of
    // characteristics are strings.
    const shown: Readonly<Record<string, string>> = { value: name, description, order: String(order) };
    // Only the id, the name and the matching characteristics change. For role 5, the item called
    // value becomes "Name 5", while an item whose name is not in shown keeps its value. A row
    // without characteristics stays without them.
    return this.rows.change<RoleRecord>(
      `${number}.${MwProfile.USER_ROLE}`,
      ({ characteristic, ...record }) => ({
        ...record,
        id,
        name: role,
        characteristic: characteristic?.map((item) => ({ ...item, value: shown[item.name] ?? item.value })),
      }),
      this.freshness.minutes(),
    );
  }

  private cache(key: MwProfile): { key: MwProfile; expired: number } {
    return { key, expired: this.freshness.minutes(RefreshKey.REFRESH_GLOBAL) };
  }
}

/**
 * Two names swap places here: the name of the record becomes the role, and the characteristic
 * called value becomes the name. A record without characteristics gives a role whose name,
 * description and order are undefined.
 */
function toUserRole({ id, name: role, characteristic }: RoleRecord): UserRole {
  const { value: name, description, order } = characteristicToObject(characteristic);
  return { id, role, name, description, order };
}
