import { Service, inject, signal } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import {
  MonoTypeOperatorFunction,
  catchError,
  defer,
  filter,
  finalize,
  first,
  map,
  of,
  retry,
  switchMap,
  takeUntil,
  tap,
  throwError,
  timer,
} from 'rxjs';
import { Environment } from '../../core/common/environment';
import { MINUTE_MS } from '../../core/common/times';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { WordingService } from '../../core/settings/wording.service';
import { ContentType, HttpMethod } from '../../core/tables/http';
import { LinkKey } from '../../core/tables/link-key';
import { ModalRole } from '../../core/tables/modal-role';
import { CameraService } from '../../device/camera/camera.service';
import { NetworkService } from '../../device/network.service';
import { ChatBayeuxService } from './chat-bayeux.service';
import { ChatPartiesService } from './chat-parties.service';

/** For how long a photo is sent again when the network fails. */
const PATIENCE = MINUTE_MS;
const PAUSE = 2000;
const MOST_REPEATS = 3;
const THIS_MACHINE = /^http:\/\/(?:localhost|127\.0\.0\.1|\[::1\])(?:[:/]|$)/;

/** Sends photos: they go to the operator's web site, and their addresses into the chat. */
@Service()
export class ChatPhotoService {
  private readonly camera = inject(CameraService);
  private readonly chat = inject(ChatBayeuxService);
  private readonly errors = inject(ErrorToasterService);
  private readonly network = inject(NetworkService);
  private readonly parties = inject(ChatPartiesService);
  private readonly wording = inject(WordingService);

  private readonly phone$ = toObservable(this.parties.phone);

  /** A photo is being sent. */
  readonly isImageSelected = signal(false);

  handleSendingPhoto(): void {
    if (this.isImageSelected()) return;
    const phone = this.parties.phone();
    this.camera
      .handleActionSheet(ModalRole.CLOSE, true)
      .pipe(
        filter((photo) => !!photo),
        tap(() => this.isImageSelected.set(true)),
        switchMap((photo) => defer(() => upload(photo ?? '')).pipe(this.tryAgain())),
        map(toSafeAddress),
        catchError(() => of(null)),
        // the subscriber has left this chat, and may be in another one
        takeUntil(this.phone$.pipe(filter((other) => other !== phone))),
        finalize(() => this.isImageSelected.set(false)),
      )
      .subscribe((url) => {
        // the chat may have ended while the photo was being sent
        if (url && this.chat.takesTexts()) this.chat.handleSendingMessage(url);
        else this.errors.show(this.wording.getWording(LinkKey.MW_SERVER_ERROR).link);
      });
  }

  /** Sends a photo again that a bad network has lost, but not one that was refused. */
  private tryAgain(): MonoTypeOperatorFunction<string> {
    return retry({
      count: MOST_REPEATS,
      delay: (failure: unknown) =>
        failure instanceof TypeError
          ? timer(PAUSE).pipe(
              switchMap(() => this.network.isNetworkConnected$),
              first(Boolean),
            )
          : throwError(() => failure),
    });
  }
}

async function upload(basefile: string): Promise<string> {
  const answer = await fetch(Environment.sendFileUrl, {
    method: HttpMethod.POST,
    headers: { 'Content-Type': ContentType.JSON },
    body: JSON.stringify({ basefile }),
    signal: AbortSignal.timeout(PATIENCE),
  });
  if (!answer.ok) throw new Error(`The photo was refused: ${answer.status}`);
  const { url }: { url?: string } = await answer.json();
  if (!url) throw new Error('The photo has no address');
  return url;
}

/** The chat shows pictures from safe addresses only, except for those of this computer. */
function toSafeAddress(url: string): string {
  return THIS_MACHINE.test(url) ? url : url.replace('http://', 'https://');
}
