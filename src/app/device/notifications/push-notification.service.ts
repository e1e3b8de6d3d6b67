import { Service, inject } from '@angular/core';
import type { PushNotificationSchema } from '@capacitor/push-notifications';
import { BehaviorSubject, Observable, Subject, defer, map, tap } from 'rxjs';
import { PushIdOperationService } from '../../core/account/push-id-operation.service';
import { ChatStoreService } from '../../core/bus/chat-store.service';
import { SharedService } from '../../core/bus/shared.service';
import { SessionService } from '../../core/session/session.service';
import { TokenService } from '../../core/session/token.service';
import { StorageService } from '../../core/storage/storage.service';
import { ChatConnectionState } from '../../core/tables/chat';
import { PatchOp } from '../../core/tables/customer';
import { ProcessStatus } from '../../core/tables/process';
import { ToasterType } from '../../kit/toaster/toaster-options';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { AnalyticsService } from '../analytics/analytics.service';
import { NavigatorService } from '../links/navigator.service';
import { PushAction } from '../links/target';
import { MarketService } from '../market.service';
import { PUSH_NOTIFICATIONS } from '../plugins/push-notifications';
import { cleanText, readPayload } from './push-payload';
import { pushTarget } from './push-target';
import { PushActionCode } from './tables/push-action-code';
import { PushOpenKind, PushSubscriptionOp } from './tables/push-state';

/** What shall become of the phone's push token. */
export interface PushState {
  readonly operation: PatchOp;
  /** Empty when pushes end. */
  readonly token: string;
  readonly system: 'middleware';
}

/** Under this name the phone's push token is stored. */
export const PUSH_ID = 'pushId';
/** The token that the operator has taken, kept under the owner's number. */
const ACCEPTED_PUSH_ID = 'acceptedPushId';
const REDIRECTED_TO_SETTINGS = 'redirectedToPushSettings';

/** Milliseconds after which a push that arrives in the open app is shown. */
const TOASTER_DELAY = 4000;

const updateCodes: readonly string[] = [PushActionCode.UPDATE_APP, PushActionCode.UPDATE_APP_NY];

/** Pushes: the permission for them, the phone's token, and what a tap on one opens. */
@Service()
export class PushNotificationService {
  private readonly push = inject(PUSH_NOTIFICATIONS);
  private readonly analytics = inject(AnalyticsService);
  private readonly chat = inject(ChatStoreService);
  private readonly market = inject(MarketService);
  private readonly navigator = inject(NavigatorService);
  private readonly pushIdOperation = inject(PushIdOperationService);
  private readonly session = inject(SessionService);
  private readonly shared = inject(SharedService);
  private readonly storage = inject(StorageService);
  private readonly toaster = inject(ToasterService);
  private readonly tokens = inject(TokenService);

  readonly pushState$ = new BehaviorSubject<PushState | null>(null);
  /** Fires when the phone's question for the permission has ended, whatever the answer. */
  readonly permissionSettled$ = new Subject<void>();
  /** The push that was tapped last. It is carried out after the sign-in and the PIN. */
  lastPushNotification: PushNotificationSchema | null = null;

  private turns = 0;

  get isChatOffline(): boolean {
    return this.chat.get('operatorStatus') !== ChatConnectionState.ONLINE;
  }

  /** Whether the operator has taken this phone's push token for the owner. */
  get isRegistered(): boolean {
    const token = this.storage.get<string>(PUSH_ID);
    return !!token && !this.storage.get(REDIRECTED_TO_SETTINGS) && this.isAccepted(token);
  }

  /** Asks for the permission, and registers the phone when it is given. Never fails. */
  getPushNotificationPermissions(): Observable<void> {
    return defer(async () => {
      try {
        const { receive } = await this.push.requestPermissions();
        if (receive === 'granted') await this.follow();
        else this.handleUnregisterPush();
      } catch (error) {
        console.warn('Pushes are not followed', error);
      }
      this.permissionSettled$.next();
    });
  }

  checkPushNotificationPermissions(): Observable<string> {
    return defer(() => this.push.checkPermissions()).pipe(map(({ receive }) => receive));
  }

  requestPushNotificationPermissions(): Observable<string> {
    return defer(() => this.push.requestPermissions()).pipe(map(({ receive }) => receive));
  }

  register(): Observable<void> {
    return defer(() => this.push.register());
  }

  /** Whether the permission was never asked for. */
  checkPermissionsPushNotification(): Observable<boolean> {
    return this.checkPushNotificationPermissions().pipe(map((permission) => permission === 'prompt'));
  }

  handleUnregisterPush(): void {
    if (!this.storage.get(PUSH_ID)) return;
    this.storage.remove(PUSH_ID);
    this.removeAllListeners();
  }

  /** Ends the phone's token at a sign-out, or the phone's next user would read the owner's pushes. */
  unregister(): void {
    if (!this.storage.get(PUSH_ID)) return;
    this.listen(this.push.unregister());
  }

  /** Sends the token again after a change of the language, as pushes come in that language. */
  updatePushId(): void {
    const token = this.storage.get<string>(PUSH_ID);
    if (token) this.publishToken(PushSubscriptionOp.REPLACE, token);
  }

  removeAllListeners(): void {
    this.publishToken(PushSubscriptionOp.REMOVE, '');
    this.push
      .removeAllListeners()
      .catch((error: unknown) => console.warn('Pushes are still followed', error));
  }

  /** The subscriber goes to the phone's settings: pushes allowed there need a new registration. */
  markRedirectedToPushSettings(): void {
    this.storage.set(REDIRECTED_TO_SETTINGS, true);
  }

  savePushIdMW(operation: PatchOp, token: string): Observable<unknown> {
    this.storage.remove(REDIRECTED_TO_SETTINGS);
    const key = this.acceptedKey;
    return this.pushIdOperation
      .patch(operation, token)
      .pipe(tap((answer) => answer && this.storage.set(key, token)));
  }

  setActionsSubject(action: PushAction): void {
    this.navigator.homeAction$.next(action);
  }

  /** Follows pushes from the very start, so that the tap that opened the app counts. */
  handlePushNotificationActionPerformed(): void {
    this.listen(
      this.push.addListener('pushNotificationActionPerformed', ({ notification }) => this.tap(notification)),
    );
    this.listen(
      this.push.addListener('pushNotificationReceived', (notification) => this.receive(notification)),
    );
  }

  /** Carries out the last tap, once. */
  handleLastPushAction(): void {
    const notification = this.lastPushNotification;
    this.lastPushNotification = null;
    if (notification) this.getPushActions(notification, PushOpenKind.APP_OPEN_WITH_PUSH);
  }

  /** Opens what the push is about. */
  getPushActions(notification: PushNotificationSchema, pushResponseType: PushOpenKind): void {
    const payload = readPayload(notification.data);
    if (payload.contactId && this.tokens.isParentTokenExist) {
      this.pushIdOperation
        .sendPushResponse(pushResponseType, payload.contactId)
        .subscribe({ error: (error: unknown) => console.warn('The tap was not reported', error) });
    }
    const target = pushTarget(payload.code, { ...payload, activeNumber: this.session.getSession() ?? '' });
    const done = target ? this.navigator.open(target) : this.clearTray(notification.title);
    done.catch((error: unknown) => console.warn('The push was not followed', error));
  }

  private async follow(): Promise<void> {
    const turn = ++this.turns;
    await this.push.removeAllListeners();
    // a second request has ended at the same moment: if both listened, each push would count twice
    if (turn !== this.turns) return;
    this.handlePushNotificationActionPerformed();
    const known = this.storage.get<string>(PUSH_ID);
    if (known && !this.storage.get(REDIRECTED_TO_SETTINGS)) {
      if (this.tokens.isParentTokenExist && !this.isAccepted(known)) {
        this.publishToken(PushSubscriptionOp.ADD, known);
      }
      this.clearWholeTray();
      return;
    }
    this.listen(this.push.addListener('registration', ({ value }) => this.keepToken(value)));
    this.listen(
      this.push.addListener('registrationError', (error) =>
        console.warn(`Error on registration: ${JSON.stringify(error)}`),
      ),
    );
    // phones without the store's services may never answer this, so nothing waits for it
    this.listen(this.push.register());
  }

  private keepToken(token: string): void {
    if (token) {
      this.storage.set(PUSH_ID, token);
      if (this.tokens.isParentTokenExist) this.publishToken(PushSubscriptionOp.ADD, token);
    }
    this.clearWholeTray();
  }

  private get acceptedKey(): string {
    return `${this.session.getParentSession()}.${ACCEPTED_PUSH_ID}`;
  }

  private isAccepted(token: string): boolean {
    return this.storage.get(this.acceptedKey) === token;
  }

  private publishToken(operation: PatchOp, token: string): void {
    this.pushState$.next({ operation, token, system: 'middleware' });
  }

  private tap(notification: PushNotificationSchema): void {
    this.lastPushNotification = notification;
    if (!this.tokens.isParentTokenExist && updateCodes.includes(readPayload(notification.data).code)) {
      this.market.handleMarketOpening();
    }
    void this.navigator.whenReady().then(() => this.handleLastPushAction());
    this.log('pushOpened', notification);
  }

  /** Shows a push that arrives while the app is open. An open chat shows its own messages. */
  private receive(notification: PushNotificationSchema): void {
    const { code } = readPayload(notification.data);
    if (code === PushActionCode.AVAILABLE_TARIFFS) this.shared.handleChangePlanStatus(ProcessStatus.FINISHED);
    const title = cleanText(notification.title);
    const body = cleanText(notification.body);
    const isChatSeen = !this.isChatOffline && !this.chat.get('isChatHidden') && !this.chat.isCovered();
    if (!body || isChatSeen) return;

    this.log('pushReceived', notification);
    const content = title ? `${title}<br>${body}` : body;
    setTimeout(() => void this.show(content), TOASTER_DELAY);
    if (code === PushActionCode.AVAILABLE_SERVICES) this.shared.addonPush$.next(true);
  }

  /** Waits for sign-in and PIN: until then, whoever holds the phone must not read the owner's messages. */
  private async show(content: string): Promise<void> {
    await this.navigator.whenReady();
    this.toaster.init({ type: ToasterType.INFO, isAnimated: true, content });
  }

  private log(event: string, { title, body }: PushNotificationSchema): void {
    this.analytics.logEvent(event, { push_title: title, push_body: body });
  }

  private clearWholeTray(): void {
    this.push.removeAllDeliveredNotifications().catch(() => {});
  }

  /** Takes the notifications of a push that leads nowhere from the phone's tray. */
  private async clearTray(title?: string): Promise<void> {
    const { notifications } = await this.push.getDeliveredNotifications();
    await this.push.removeDeliveredNotifications({
      notifications: notifications.filter((notification) => notification.title === title),
    });
  }

  private listen(listening: Promise<unknown>): void {
    listening.catch((error: unknown) => console.warn('Pushes are not followed', error));
  }
}
