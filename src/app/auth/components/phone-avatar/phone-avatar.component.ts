/*
 * Lets the subscriber take a photo, pick one or go without, and reports the outcome through a
 * single output. The camera service does the work and also says when a picture is being loaded,
 * during which a spinner replaces the buttons. The output fires only when the step is finished; a
 * cancelled or failed attempt leaves the buttons for another try.
 */
import { Component, inject, input, output } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ErrorToasterService } from '../../../core/middleware/error-toaster.service';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { ModalRole } from '../../../core/tables/modal-role';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { AddNumberEvent } from '../../../device/analytics/tables/auth-event';
import { CameraService } from '../../../device/camera/camera.service';
import { RkSpinnerComponent } from '../../../kit/spinner/rk-spinner.component';
import { ActionButtonsComponent } from '../../../shell/action-sheet/action-buttons.component';

/** Offers to give a number a photo. */
@Component({
  selector: 'app-phone-avatar',
  imports: [ActionButtonsComponent, RkSpinnerComponent],
  template: `
    @if (isUploading()) {
      <rk-spinner />
    } @else {
      <app-action-buttons isSkip [buttons]="buttons" (chooseAction)="onChoose($event)" />
    }
  `,
})
export class PhoneAvatarComponent {
  readonly phone = input.required<string>();
  /** The picture. An empty text means that the phone allows none, null that the subscriber wants none. */
  readonly closePanel = output<string | null>();

  private readonly errors = inject(ErrorToasterService);
  private readonly analytics = inject(AnalyticsService);
  private readonly camera = inject(CameraService);
  private readonly wording = inject(WordingService);

  /**
   * Undefined until the service first answers, which the template treats like false, so the
   * buttons show at once.
   */
  protected readonly isUploading = toSignal(this.camera.loadingPictureProcess());
  protected readonly buttons = [
    { icon: 'camera', name: 'buttons.take-photo', type: ModalRole.CAMERA },
    { icon: 'gallery', name: 'buttons.gallery-photo', type: ModalRole.PHOTOS },
    { icon: 'close', name: 'buttons.skip', type: ModalRole.SKIP },
  ];

  /**
   * Anything but the camera and the gallery counts as skipping, so an unexpected action still lets
   * the subscriber go on.
   */
  protected onChoose(action: ModalRole): void {
    if (action !== ModalRole.CAMERA && action !== ModalRole.PHOTOS) {
      this.analytics.logEvent(AddNumberEvent.PHOTO_STEP_SKIP);
      return this.closePanel.emit(null);
    }
    // Two events for one choice: that a photo is wanted, and where it comes from.
    this.analytics.logEvent(AddNumberEvent.PHOTO_STEP_ADD);
    this.analytics.logEvent(
      action === ModalRole.CAMERA ? AddNumberEvent.FROM_PHOTO : AddNumberEvent.FROM_GALLERY,
    );
    // Only null is held back. An empty text is passed on, since it is an outcome of its own and
    // not a cancelled attempt.
    this.camera.handleCamera(action, this.phone()).subscribe({
      // the subscriber came back without a picture, and can choose again
      next: (picture) => picture !== null && this.closePanel.emit(picture),
      // Shows a message and emits nothing, so the parent stays on this step.
      error: () => this.explainFailure(),
    });
  }

  private explainFailure(): void {
    this.errors.show(this.wording.getWording(LinkKey.MW_SERVER_ERROR).link);
  }
}
