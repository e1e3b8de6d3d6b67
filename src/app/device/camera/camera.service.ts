import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import {
  BehaviorSubject,
  Observable,
  catchError,
  defer,
  finalize,
  map,
  of,
  switchMap,
  take,
  tap,
  throwError,
} from 'rxjs';
import { PictureService } from '../../core/account/picture.service';
import { fetchOnce } from '../../core/common/fetch-once';
import { sameNumber } from '../../core/common/phone-number';
import { QuestionDrawerService } from '../../core/common/question-drawer.service';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { ModalRole } from '../../core/tables/modal-role';
import { DrawerDismissEvent } from '../../kit/drawer/drawer-options';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { GalleryIcon } from '../../kit/icons/app-icons';
import { IconRegistry } from '../../kit/icons/icon-registry';
import { CameraIcon, CloseIcon, DeleteIcon } from '../../kit/icons/kit-icons';
import { AnalyticsService } from '../analytics/analytics.service';
import { SupportEvent } from '../analytics/tables/chat-event';
import { CameraEvent } from '../analytics/tables/common-event';
import { PermissionService } from '../permissions/permission.service';
import { BRIDGE } from '../plugins/bridge';
import { CAMERA, PhotoSource } from '../plugins/camera';
import { PermissionStatus } from '../tables/permission';

/** Whose picture is taken: a number's, or one for the support chat. */
type Subject = { readonly number: string } | 'chat';

const QUALITY = { avatar: 70, chat: 90 } as const;

const granted = new Set<PermissionStatus | null>([
  PermissionStatus.GRANTED,
  PermissionStatus.AUTHORIZED,
  PermissionStatus.GRANTED_WHEN_IN_USE,
  PermissionStatus.GRANTED_PUSH,
]);

const avatarEvents: Readonly<Record<string, CameraEvent | undefined>> = {
  [ModalRole.CAMERA]: CameraEvent.MAKE_A_PHOTO,
  [ModalRole.PHOTOS]: CameraEvent.CHOOSE_FROM_GALLERY,
  [ModalRole.DELETE]: CameraEvent.REMOVE_PHOTO,
  [ModalRole.CLOSE]: CameraEvent.CANCEL,
};

const chatEvents: Readonly<Record<string, SupportEvent | undefined>> = {
  [ModalRole.CAMERA]: SupportEvent.CHAT_PHOTO,
  [ModalRole.PHOTOS]: SupportEvent.CHAT_GALLERY,
  [ModalRole.CLOSE]: SupportEvent.CHAT_MEDIA_CANCEL,
};

/** Takes or chooses photos: for the numbers of the account and for the support chat. */
@Service()
export class CameraService {
  private readonly analytics = inject(AnalyticsService);
  private readonly callNumber = inject(CallNumberService);
  private readonly camera = inject(CAMERA);
  private readonly drawers = inject(DrawerService);
  private readonly permissions = inject(PermissionService);
  private readonly pictures = inject(PictureService);
  private readonly platform = inject(BRIDGE).platform;
  private readonly question = inject(QuestionDrawerService);
  private readonly session = inject(SessionService);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);

  private readonly isUploading$ = new BehaviorSubject(false);
  private readonly sheet$ = fetchOnce(() => import('../../shell/action-sheet/action-sheet.component'));

  constructor() {
    inject(IconRegistry).registerIcon([CameraIcon, CloseIcon, DeleteIcon, GalleryIcon]);
  }

  /** Whether a picture is on its way to the operator. */
  loadingPictureProcess(): Observable<boolean> {
    return this.isUploading$.asObservable();
  }

  /**
   * Offers the camera, the gallery and, by `cancelKind`, to delete the picture, to skip it or to leave. Answers with the
   * picture as a data address: empty when there is none now or the phone did not allow it, null when nothing was chosen.
   */
  handleActionSheet(cancelKind: ModalRole, isChat = false): Observable<string | null> {
    const subject: Subject = isChat ? 'chat' : { number: this.callNumber.of() ?? '' };
    const opening = cancelKind === ModalRole.DELETE ? CameraEvent.EDIT_PHOTO : CameraEvent.ADD_PHOTO;
    if (!isChat) this.logAvatar(opening);
    return this.choose(cancelKind).pipe(
      tap((choice) => {
        if (isChat) this.logChat(choice);
        else this.logAvatar(avatarEvents[choice] ?? opening);
      }),
      switchMap((choice) => this.carryOut(choice, subject)),
    );
  }

  /** Like `handleActionSheet`, for a source that was chosen already. */
  handleCamera(source: PhotoSource, number: string): Observable<string | null> {
    return this.takePhoto(source, { number });
  }

  private choose(cancelKind: ModalRole): Observable<string> {
    const title = cancelKind === ModalRole.DELETE ? 'profile.change-avatar' : 'profile.add-avatar';
    return this.sheet$.pipe(
      switchMap(({ ActionSheetComponent }) =>
        this.drawers.init(ActionSheetComponent, {
          title: this.translate.instant(title),
          isDismissible: true,
          bindings: { buttons: [...photoButtons, lastButton(cancelKind)] },
        }),
      ),
      map((result) =>
        result?.event === DrawerDismissEvent.CLOSE_DISMISS ? ModalRole.CLOSE : String(result?.event),
      ),
    );
  }

  private carryOut(choice: string, subject: Subject): Observable<string | null> {
    if (choice === ModalRole.CAMERA || choice === ModalRole.PHOTOS) return this.takePhoto(choice, subject);
    if (choice === ModalRole.DELETE && subject !== 'chat') return this.deleteAvatar(subject.number);
    return of(null);
  }

  private takePhoto(source: PhotoSource, subject: Subject): Observable<string | null> {
    const isGallery = source === ModalRole.PHOTOS;
    const permission =
      isGallery && this.platform === 'ios'
        ? this.permissions.getCameraRollAuthorizationStatus()
        : this.permissions.getCameraAuthorizationStatus(isGallery);
    return permission.pipe(
      take(1),
      switchMap((status) => (granted.has(status) ? this.getPicture(source, subject) : of(''))),
    );
  }

  private getPicture(source: PhotoSource, subject: Subject): Observable<string | null> {
    return defer(() => this.camera.getPhoto(source, subject === 'chat' ? QUALITY.chat : QUALITY.avatar)).pipe(
      catchError((failure: unknown) => (isCancelled(failure) ? of(undefined) : throwError(() => failure))),
      switchMap((photo) => {
        const content = photo?.split(',')[1];
        if (!content) return of(null);
        return subject === 'chat' ? of(this.pictures.base64(content)) : this.upload(content, subject.number);
      }),
    );
  }

  private upload(content: string, number: string): Observable<string | null> {
    const isOwner = sameNumber(number, this.session.getParentSession());
    this.isUploading$.next(true);
    return this.pictures
      .post(content, isOwner ? undefined : number)
      .pipe(finalize(() => this.isUploading$.next(false)));
  }

  private deleteAvatar(number: string): Observable<string | null> {
    const { name: title, link: description } = this.wording.getWording(LinkKey.CAMERA_DELETE_PHOTO);
    const step = {
      icon: 'warning_hi_light',
      title,
      description,
      primaryBtn: 'buttons.delete',
      secondaryBtn: 'buttons.cancel',
    };
    return this.question
      .ask({ confirmationProperties: [step] })
      .pipe(
        switchMap((result) => (result?.event === ModalRole.SUBMIT ? this.pictures.delete(number) : of(null))),
      );
  }

  private logAvatar(event: CameraEvent): void {
    this.analytics.logEvent(CameraEvent.CAMERA_EVENT + event);
  }

  private logChat(choice: string): void {
    const event = chatEvents[choice];
    if (event) this.analytics.logEvent(event);
  }
}

const photoButtons = [
  { icon: 'camera', name: 'buttons.take-photo', type: ModalRole.CAMERA },
  { icon: 'gallery', name: 'buttons.gallery-photo', type: ModalRole.PHOTOS },
];

/** Whoever goes back without a picture gets no error message, though the phone reports it as an error. */
function isCancelled(failure: unknown): boolean {
  return failure instanceof Error && /cancell?ed/i.test(failure.message);
}

function lastButton(kind: ModalRole): { icon: string; name: string; type: ModalRole } {
  switch (kind) {
    case ModalRole.DELETE:
      return { icon: 'delete', name: 'buttons.delete', type: kind };
    case ModalRole.SKIP:
      return { icon: 'close', name: 'buttons.skip', type: kind };
    default:
      return { icon: 'close', name: 'buttons.cancel', type: ModalRole.CLOSE };
  }
}
